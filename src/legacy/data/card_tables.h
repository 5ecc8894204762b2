#pragma once

#include "tables/table_module.h"

// "PARAM_KA": a firm with definitions of its own has its own rows here, and the three that every work card
// begins with are always there.
void keepCardParameters(RADOTable &parameters);

void roundToMinutes(const ModuleTable &notesOfDays); // the times of entry and exit, before a post
