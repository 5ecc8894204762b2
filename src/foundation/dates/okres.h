#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <compare>

// A length of time: seniority, the term of a contract, the service life of equipment.
struct TOkres {
    static constexpr int endless = 9999; // years of an indefinite period, written "W"

    quint16 Year = 0;
    quint8 Month = 0;
    quint8 Day = 0;

    // As columns keep it: years in the low 16 bits, then months, then days.
    static constexpr TOkres fromColumn(int value) {
        return {quint16(value), quint8(value >> 16), quint8(value >> 24)};
    }
    constexpr int toColumn() const { return int(Year | quint32(Month) << 16 | quint32(Day) << 24); }
    constexpr bool isEmpty() const { return *this == TOkres(); }

    friend constexpr auto operator<=>(const TOkres &, const TOkres &) = default;
};

inline constexpr double _SredniaIloscDniWMiesiacu = 365.25 / 12; // days of the mean month

// Reads "2L5M10D", "12L", "W": years, months and days in this order, each may be missing. More than 11 months
// or 30 days, or what is no number, is reported to the user, and the period is given all the same.
TOkres StringToOkres(const QString &text);

// "02L05M10D", for display " 2L 5M10D". Parts that are 0 are left out in front, but keep their place.
QString OkresToString(TOkres period, bool full);

// Adds (sign 1) or subtracts (-1). A result below zero is none: the period stays as it was.
void IncOkres(TOkres &period, TOkres other, int sign);
TOkres MultiplyOkres(TOkres period, double factor);
int MaxOkres(TOkres period1, TOkres period2); // the number of the longer one, 1 when they are equal

// The date a period later. An endless one gives 0 when maxToZero is set, else 1 January 3000.
TDateTime DodajOkresDoDaty(TOkres period, bool maxToZero, TDateTime date);
