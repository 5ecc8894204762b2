#include "payroll/positions/list_positions.h"

ListPositions::ListPositions() {}

// Not built yet: the positions keep their values and numbers.
void ListPositions::ClearPozLSklAndSys() {}
void ListPositions::pzlstUpdateLp() {}
