#pragma once

#include "platform/system/date_time.h"
#include "printouts/work_card/card_columns.h"
#include "worktime/registrations/day_analysis.h"

#include <QString>

#include <optional>
#include <vector>

// A month of a work card as it is printed, and what is counted on it.

struct CardRegistration {
    QString kind, note, origin, order;
    std::optional<TDateTime> entry, exit, countedEntry, countedExit;
    CardMinutes minutes; // as registered; countDay adds what it finds
};

// The times at which work should have begun and ended; those that no schedule sets are only the usual ones.
struct PlannedShift {
    Stay stay;
    bool hasEntry = false, hasExit = false;
    int lateTolerance = 0, earlyTolerance = 0;
};

struct PrintedCardDay {
    TDateTime date = 0;
    int kind = 0, code = 0; // a NominalDayKind and a DayCode
    int nominalMinutes = 0, workedMinutes = 0;
    QString description, codeText;
    PlannedShift shift;
    int plannedOvertime = 0;
    std::vector<CardRegistration> registrations;
};

// Puts the registrations in order, and gives each its actual time, lateness and early exit: only the first
// may be late, and only the last leave early. The answer is the day's total.
CardMinutes countDay(PrintedCardDay &day);

// The month's minutes by day code, and in place 0 the nominal ones, for each kind of day.
enum PrintedDayKind { printedHoliday, printedDayOff, printedWorkingDay, printedDayKinds };
inline constexpr int lastCountedCode = 27;
using MinutesByCode = std::array<std::array<int, lastCountedCode + 1>, printedDayKinds>;
MinutesByCode minutesByCode(const std::vector<PrintedCardDay> &days);
