#pragma once

#include "personnel/seniority/seniority_count.h"

// The rows of an employee's history that have a start, as they are stored: no table component moves, and no
// host's filter hides one. Contracts or absences that can't be read are reported and left out.
std::vector<ServicePeriod> readServicePeriods(int employee, const QString &employeeName, bool withAbsences);
