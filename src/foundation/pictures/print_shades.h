#pragma once

#include <QString>

// The shades of printouts in force. Each printout of the library's interface puts them back to the standard
// ones.
namespace MainVar {

extern QString HBkTable, HBkLightCell, HBkNormalCell, HBkDarkCell;

} // namespace MainVar

void prepareShades();
