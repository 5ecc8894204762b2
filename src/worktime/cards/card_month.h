#pragma once

#include "platform/system/date_time.h"

#include <compare>

// A month of the calendar, as a work card covers it.
struct CardMonth {
    int year = 0, month = 0;

    static CardMonth of(TDateTime date) {
        const DateParts parts = decodeDate(date);
        return {parts.year, parts.month};
    }
    static CardMonth checked(int year, int month); // throws when there is no such month

    void checkDay(int number) const; // and when the month has no such day
    bool exists() const { return year >= 1 && year <= 9999 && month >= 1 && month <= 12; }
    int days() const { return exists() ? daysInMonth(year, month) : 0; }
    TDateTime day(int number) const { return encodeDate(year, month, number); }
    TDateTime first() const { return day(1); }
    TDateTime last() const { return day(days()); }

    int serial() const { return year * 12 + month - 1; } // neighbours differ by 1
    CardMonth plus(int months) const;

    friend auto operator<=>(const CardMonth &, const CardMonth &) = default;
};
