#pragma once

#include "worktime/cards/contract_days.h"

#include <vector>

// The three registers from which a card takes its absences. Only rows that count are read: none that was
// cancelled or rejected, no limit, and no equivalent paid for leave.

// A long absence, from the employment's own list.
struct TGlobalKNBuf {
    enum Kind { unpaidLeave, parentalLeave, militaryService, excused, unexcused };
    WholeDays days;
    int R_NIEOB = 0; // a Kind
    bool planned = false;
    friend bool operator==(const TGlobalKNBuf &, const TGlobalKNBuf &) = default;
};

// From the leave card.
struct TGlobalKUBuf {
    WholeDays days;
    int R_DNIA = 0;          // a LeaveKind
    bool EKWIWALENT = false; // it is taken by the hour
    int IL_GODZ = 0;         // minutes
    bool planned = false;
    friend bool operator==(const TGlobalKUBuf &, const TGlobalKUBuf &) = default;
};

// From the benefit card.
struct TGlobalKZBuf {
    WholeDays days;
    int R_NIEOB = 0, RIP_ZASILKU = 0;
    friend bool operator==(const TGlobalKZBuf &, const TGlobalKZBuf &) = default;
};

struct RemoteDays {
    WholeDays days;
    bool goesToCard = false; // its hours are entered there
};

// The rows of an employment that touch these days, in the order of their dates.
std::vector<TGlobalKNBuf> readAbsencePeriods(int employment, WholeDays days);
std::vector<TGlobalKUBuf> readLeaves(int employment, WholeDays days);
std::vector<TGlobalKZBuf> readSicknesses(int employment, WholeDays days);
std::vector<RemoteDays> readRemoteWork(int employment, WholeDays days);

struct AllAbsences {
    std::vector<TGlobalKNBuf> periods;
    std::vector<TGlobalKUBuf> leaves;
    std::vector<TGlobalKZBuf> sicknesses;
    friend bool operator==(const AllAbsences &, const AllAbsences &) = default;
};
AllAbsences readAllAbsences(int employment, WholeDays days);

template <typename Visit>
void forEachDay(WholeDays days, Visit visit) {
    for (TDateTime day = days.from; day <= days.to; ++day)
        visit(decodeDate(day));
}
