#pragma once

#include "tables/table_module.h"

// WOd and WDo: the first and last day on which somebody is employed or under a civil contract. Only where the
// server doesn't compute them.
void showEffectiveDates(RADOTable &people, QStringView start, QStringView end);

void describeSickNotes(const ModuleTable &notes);
void nameMissingDepartment(const ModuleTable &plannedEmployees);
