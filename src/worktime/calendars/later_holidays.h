#pragma once

#include <QStringList>

// Calendars that were made before the law of 2025 have Christmas Eve as a day of work. Frees it in those of
// the connected firm, unless somebody has given that day hours of its own. Gives their names and years:
// "Główny 2026".
QStringList freeChristmasEve();
