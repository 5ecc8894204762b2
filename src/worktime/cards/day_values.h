#pragma once

#include <QByteArray>

#include <array>
#include <cassert>

// An array numbered from 1, as days and months are.
template <typename T, int Count>
struct NumberedFromOne {
    std::array<T, Count> items{};

    T &operator[](int number) {
        assert(has(number));
        return items[size_t(number - 1)];
    }
    const T &operator[](int number) const {
        assert(has(number));
        return items[size_t(number - 1)];
    }
    static constexpr bool has(int number) { return number >= 1 && number <= Count; }
    friend bool operator==(const NumberedFromOne &, const NumberedFromOne &) = default;
};

inline constexpr int mostDaysOfMonth = 31;

// Days that a card marks with a bit each, the first with bit 0.
constexpr bool isMarked(quint32 days, int day) { return (days >> (day - 1) & 1) != 0; }

// A value for each day of a month, as cards and calendars store it: 16 bits each, the low byte first.
using TMs = NumberedFromOne<qint16, mostDaysOfMonth>;

TMs dayValuesFrom(const QByteArray &stored); // days that are missing, so all of a null column, are 0
QByteArray storedDayValues(const TMs &values, int days = mostDaysOfMonth);

// The values of the first so many days, cut to 16 bits; the rest are 0.
template <typename ValueOfDay>
TMs dayValues(int days, ValueOfDay valueOfDay) {
    TMs values;
    for (int day = 1; day <= days; ++day)
        values[day] = qint16(valueOfDay(day));
    return values;
}
