#include "payroll/positions/position_links.h"

#include "foundation/main_var.h"

// Not built yet: cards keep their figures, and what was paid stays paid.
void PositionLinks::CountKarty() {}
void PositionLinks::ClearPozListConnections() {}

void PositionLinks::SetAngazForUrl(int IAng) {
    IAngazForUrl = MainVar::mainUrlZmAng || MainVar::mainSklZmAng ? IAng : 0;
}
