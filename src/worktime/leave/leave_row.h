#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"
#include "worktime/tables/card_codes.h"

// Days and minutes are counted side by side: leave by the hour takes minutes and no day.
struct LeaveAmount {
    int days = 0, minutes = 0;

    friend bool operator==(const LeaveAmount &, const LeaveAmount &) = default;
};

// A row of the leave card: a limit that holds from a day on, or a leave.
struct LeaveRow {
    int key = 0, kind = 0; // a LeaveKind
    TDateTime from = 0, to = 0;
    bool isLimit = false, rejected = false;
    bool givenMinutes = false; // EKWIWALENT: cash for leave or leave by the hour, so its days are not counted
    LeaveAmount limit, taken, left;
    bool corrected = false;
    int correction = 0;  // minutes, added to what is left
    double dayHours = 0; // MOD
    Money hourlyRate, pay;

    int year() const { return decodeDate(from).year; }
    friend bool operator==(const LeaveRow &, const LeaveRow &) = default;
};

constexpr bool isCashEquivalent(int kind) { return kind == rdEkwiwUrl || kind == rdEkwiwUrlDod; }

// At the rate of cash for leave.
constexpr bool isPaidAsEquivalent(int kind) { return isCashEquivalent(kind) || kind == rdNieobPlatnaEkwiw; }

// The kind whose balance a row changes.
constexpr int poolOf(int kind) {
    return kind == rdUrlopWypChor || kind == rdEkwiwUrl ? rdUrlopWypoczynkowy
           : kind == rdEkwiwUrlDod                      ? rdUrlopDodatkowy
                                                        : kind;
}

// Occasional leave and paid absences are granted as they come.
constexpr bool hasBalance(int kind) {
    const int pool = poolOf(kind);
    return pool == rdUrlopWypoczynkowy || pool == rdUrlopOpNadDzieck || pool == rdUrlopDodatkowy ||
           pool == rdUrlopSzkoleniowy || pool == rdUrlopRehabil;
}

// What makes somebody want the limit of a year.
enum class LimitNeed {
    card,    // he looks at a card, which may have limits of earlier years
    balance, // he asks how much leave is left
    leave,   // it is being taken
};

inline constexpr int mostDaysOnDemand = 4; // in a year, at all employers together
inline constexpr int standardDayMinutes = 480;

// What an earlier employer's certificate says.
struct EarlierJob {
    TDateTime from = 0, to = 0;
    bool isWork = false; // not unemployment or a traineeship
    bool throughAgency = false;
    double annualDays = 0, daysOnDemand = 0, additionalDays = 0, childcareDays = 0, overtime = 0;
};
