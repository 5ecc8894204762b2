#pragma once

#include "payroll/sums/stored_positions.h"

// The components of a stored position, from today's data of its employee but with its own absences.
std::vector<StoredValues::Component> componentsComputedNow(int position);
