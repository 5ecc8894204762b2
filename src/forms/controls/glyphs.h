#pragma once

#include <QImage>

class QToolButton;

// Pictures on speed buttons. One may be a strip of two: as it usually looks, and beside it how it looks on a
// disabled button. Where a picture has no transparency of its own, the colour of its lower left pixel is
// transparent.

// Fits it to the screen and the chosen zoom. A greater factor leaves it smaller; 0: the usual one.
void ScaleGlyph(QImage &glyph, double factor = 0);
QImage ImageListToBitmap(const QList<QImage> &list, int index); // on the colour of windows
void CreateDisabledGlyph(QImage &strip, const QImage &glyph);   // draws the second half of the strip

void showGlyph(QToolButton &button, const QImage &glyph); // scaled; a square one gets its disabled look too
void fitGlyph(QToolButton &button);                       // the one that it has
