#pragma once

#include "platform/system/date_time.h"

#include <functional>

struct BufferedDay;
struct ComponentDefinition;
struct TSklBuffer;

// Kod_USR of a component: the time on the cards by which its values are averaged over a period.
enum Averaging {
    byHoursWorked = 1,
    byNominalHours,
    byOvertime50,
    byOvertime100,
    byNominalDays,
    byThirtyDays,
    byHoursBeyondNominal,
    byNominalHoursAndFraction,
};
using CardTime = std::function<double(TDateTime from, TDateTime to)>;
CardTime cardTimeFor(int averaging); // up to byThirtyDays; the others are no plain count

// No system field has this number. Who wants the fraction of full time averaged by hours sets it as
// CurrentISystemowe for the time of the question.
inline constexpr int fieldByHoursAndFraction = 888;

// The average of an answer that has values. They are weighted by the days or hours of the current
// employment's cards, in the way of the component or system field that is being computed, not of the one that
// was asked for.
double AveSklBufferValues(const TSklBuffer &answer);

// That of pay by the hour, and of a salary by byNominalDays. What is paid is the average times the hours
// worked, or times the part of the month that absences leave. So each value counts for the days that are paid
// by it, or a raise would change what days before it are worth.
using CodeOfDay = std::function<int(const BufferedDay &)>; // how it was spent
double averageOfPaidTime(const TSklBuffer &answer, const ComponentDefinition &component,
                         const CodeOfDay &codeOf);
