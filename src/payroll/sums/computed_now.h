#pragma once

#include "payroll/sums/stored_positions.h"

// The components of a stored position, from today's data of its employee but with its own absences. The last
// one also pays the trips that are left.
std::vector<StoredValues::Component> componentsComputedNow(int position, bool isLast);
