#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/leave/leave_pools.h"

#include <span>
#include <vector>

struct TPracownik;

// A row of the leave card of the kinds that leave plans know, and not cancelled.
struct CardLeave {
    int key = 0, kind = 0; // a LeaveKind
    TDateTime from = 0, to = 0;
    bool isLimit = false, byTheHour = false, isPaid = false;
    int status = 0;
    int limit = 0, left = 0, taken = 0; // minutes

    bool liesIn(CardMonth month) const;
    bool takesDays() const;                  // it is a leave, and not a rejected one
    bool mayChangeIn(CardMonth month) const; // the month's plan may take it back
    WholeDays daysIn(CardMonth month) const;
};

// Of the year, by their first day. Leaves that run on from the year before are among them.
std::vector<CardLeave> readCardLeaves(int employment, int year);
int annualLeaveLeftBefore(int employment, int year); // minutes
// Minutes that may still be taken in the month: what is due by its end, less all leave that the card has from
// the month's new year on. Later leave is taken from the same limit, next year's from what is carried over.
int leaveLeftIn(CardMonth month, std::span<const LeaveRow> sinceNewYear, LeaveKind pool, int carriedOver,
                const LeaveRules &rules);

// The balance up to the month's end, and what was used before the month.
void showBalance(TPracownik &employee, std::span<const CardLeave> leaves, CardMonth month);
// The leaves that lie in the month: as requests, or as days that are fixed. Others only fix their days.
void showLeaves(TPracownik &employee, std::span<const CardLeave> leaves, CardMonth month);
