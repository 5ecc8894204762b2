#pragma once

#include "payroll/components/component_definition.h"
#include "payroll/interpreter/position_slots.h"
#include "payroll/interpreter/source_data.h"

#include <optional>

// How absences reduce a monthly component, and by how many hours an hourly one is multiplied.

// By which measure each kind of absence reduces it; 0: not at all.
struct ReductionCodes {
    int POC = 0, POU = 0, POP = 0, PON = 0, POZ = 0,
        POS = 0; // sickness, leave, paid, other, unpaid absence, standstill
};

namespace BySickness { // Kod_POC
enum { benefitDays = 1, unpaidAndMaternityDays, calendarDays, workingDays };
}
namespace LeaveReduction { // Kod_POU
enum { byPaidLeave = 2, byCard = 4 };
}
enum AbsenceMeasure { byThirtieths = 1, byHours, byDaysOfMonth = 5, byCalendarHours }; // Kod_POP, _PON, _POZ

// What the system fields have counted.
struct CountedAbsences {
    double benefitDays = 0, unpaidAndMaternityDays = 0, leaveHours = 0;
    std::optional<double> agencyLeaveDays; // an agency worker's leave goes by days
    // The given value on the first day of sickness against the present one: sickness takes off the rate of
    // then.
    std::optional<double> rateThenToNow;
};

// Parts of the month.
struct AbsenceParts {
    double sickness = 0, leave = 0, paid = 0, other = 0, unpaid = 0, standstill = 0;
    double left() const { return 1 - sickness - leave - paid - other - unpaid - standstill; }
};

AbsenceParts absenceParts(const ReductionCodes &codes, const TSourceData &Source,
                          const CountedAbsences &counted);
// What they leave. Thirtieths can use up a month of 31 days in which somebody has worked: then that goes by
// working time. Days of benefits from before the month came too late for the pay of then, and lower this one.
double partLeft(const ReductionCodes &codes, const TSourceData &Source, const CountedAbsences &counted,
                const AbsenceParts &parts);

// Whether those days lower what such a component pays. Who is paid for his work loses its pay by himself.
bool isLoweredBySickness(const SlotCodes &codes, bool isMaternityOrUnpaid);

// Thirtieths of sickness and hours of other absence don't add up, so they can leave some pay of a month in
// which nobody was there ("ZerujChor").
bool wasAwayAllMonth(const TSourceData &Source);

// The part of a month that those days of sickness take. Months count as thirty days.
double sickPartOfMonth(const TSourceData &Source, double days);

// Which overtime a component pays, its name says: "50", "100", "(-)" for hours short, else those above the
// plan.
enum class OvertimeKind { at50, at100, hoursShort, abovePlan };
OvertimeKind overtimeNamedBy(const QString &component);
bool paysHoursAbovePlan(const ComponentDefinition &component);

// withoutOvertime: the firm's hourly pay leaves overtime to components of its own ("PlacagodzBezNadg").
double hoursOfHourlyPay(const TSourceData &Source, bool withoutOvertime);
inline double hoursOfLeave(const TSourceData &Source) { return Source.GU + Source.partDayLeave; }
double hoursOfOvertime(OvertimeKind kind, const TSourceData &Source, bool withoutOvertime);
// Those of them that the card says are to be paid.
double overtimeMarkedOnCard(OvertimeKind kind, const TSourceData &Source, bool withoutOvertime);
