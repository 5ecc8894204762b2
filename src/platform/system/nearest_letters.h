#pragma once

#include <QString>

// What code page 1250 lacks, by the nearest letters that it has: "Muñoz" becomes "Munoz", "½" "1/2" and
// "Шевченко" "Shevchenko". A character without such letters stays, so that a search for it finds nothing.
QString nearestLetters(const QString &text);

// The same as a column holds it, with "?" for what stays.
QString nearestInCodePage1250(const QString &text);
