#pragma once

#include "interface/api_guard.h"
#include "worktime/worktime_module.h"

// How the exports reach the work-time module. Both throw when something that they need is missing.
namespace RApi {

TdtmTabele &workTime();             // with the card table open, so that the buffers have their rows
TdtmTabele &workTimeOfEmployment(); // and with an employment on which the host stands

// Pay counts cards and leave that are hidden from the user; a host shows him neither.
void requireShown(const RADOTable &table);

// By the number that a host gives; none when there is no such element.
qint32 *elementOf(NominalDay &day, int number);
qint32 *elementOf(DayRecord &day, int number);

} // namespace RApi
