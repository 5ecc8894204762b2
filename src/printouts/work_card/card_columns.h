#pragma once

#include <QStringView>

#include <array>
#include <span>

// The columns of a printed work card behind the day and its codes, in their order. A mask of "1" and "0"
// names them by these numbers.
enum CardColumn : int {
    plannedEntry = 1,
    plannedExit,
    nominalTime,
    plannedOvertime,
    registerColumn,
    originColumn,
    actualEntry,
    actualExit,
    actualTime,
    countedEntry,
    lateness,
    countedExit,
    earlyExit,
    timeWithinNorm,
    overtimeAt50,
    overtimeAt100,
    nightTime,
    paidAbsence,
    unpaidAbsence,
    unexcusedAbsence,
    timeTakenOff,
    dutyTime,
    orderColumn,
};
inline constexpr int lastCardColumn = orderColumn;

struct CardColumnRow {
    enum Content { text, clock, length }; // only a length is added up
    QStringView heading;
    Content content = length;
    int width = 30;
};
const CardColumnRow &cardColumn(int number);

// Minutes by CardColumn.
struct CardMinutes : std::array<int, lastCardColumn + 1> {
    CardMinutes() : array() {}
    CardMinutes &operator+=(const CardMinutes &other);
};
