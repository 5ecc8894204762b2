#pragma once

#include "hr/plans/grid_rows.h"

// For GridRows::arrOkrDniNom. A holiday on a Saturday takes a working day off the month's minutes where
// holidaysShorten.
decltype(GridRows::arrOkrDniNom) statutoryDays(CardMonth month, int minutesOfWorkingDay,
                                               bool holidaysShorten);
