#pragma once

#include <QString>

// What code page 1250 lacks, as the nearest letter that it has: "Muñoz" becomes "Munoz" and "m²" "m2". The
// text keeps its length. A character without such a letter becomes "?".
QString nearestInCodePage1250(const QString &text);
