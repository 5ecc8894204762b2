#pragma once

#include "foundation/pictures/bitmap.h"

// How a copied pixel meets the one that it falls on. Inverting leaves 0 where both are equal.
enum class CopyMode { source, sourceAnd, sourceOr, sourceInvert };

// Copies a rectangle of the source to (xp, yp), as far as it lies in both bitmaps. Their pixels are of the
// same size.
void BitmapCopyEx(Bitmap &bitmap, const Bitmap &source, int xp, int yp, int w, int h, int xsrc, int ysrc,
                  CopyMode mode);
