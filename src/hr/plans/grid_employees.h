#pragma once

#include "hr/plans/grid_rows.h"

// The rows of a grid as the employees of a plan fill them, without their days. They are those of the table's
// employees that a host sees there, in his order.
std::vector<TPracownik> readGridEmployees(RADOTable &planned, int plan, const GridUnits &units);
