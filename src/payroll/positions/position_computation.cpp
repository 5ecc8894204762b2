#include "payroll/positions/position_computation.h"

#include "payroll/positions/list_recalculation.h"

// Not built yet: nothing is computed.
void PositionComputation::lstCompile() {}
void PositionComputation::pzlstPrzelicz(pwzlOps) {}
void PositionComputation::ClearBuffers() {}
void ListRecalculation::pzlstPrzeliczWszystkichZListy(pwzlOps, bool, bool, bool) {}
void ListRecalculation::SrvPrzeliczWszystkichZListy(int) {}
void ListRecalculation::pzlstUsunWszystkichZListy() {}
