#pragma once

#include "documents/engine/tags.h"

// A value as official forms want it: each character in a bordered cell of its own. Blanks are empty cells.
struct BoxStyle {
    int width, height; // of a cell, in pixels
    int rowWidth = 0;  // of all cells together, where a form wants one
    QStringView letter = u"<FONT SIZE=5>%1</FONT>";
};
TagText boxes(const QString &characters, const BoxStyle &style);

// The same for a form with a fixed number of cells: what is longer is cut.
TagText boxes(const QString &characters, int count, const BoxStyle &style);
