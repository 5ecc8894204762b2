#pragma once

#include "tables/table_module.h"

// "PODLICZ" as this edition has it: with the positions of pay lists that have deducted some of the relief.
void keepReliefOfEmployees(const ModuleTable &settings);
