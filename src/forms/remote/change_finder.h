#pragma once

#include "foundation/pictures/bitmap.h"

#include <QRect>

#include <optional>

// The smallest rectangle that holds all pixels which aren't 0. Its columns count in pairs, at 1 bit in
// eights, at 24 bits singly, as hosts of the remote view are used to.
std::optional<QRect> changeIn(const Bitmap &bitmap);

// Both of one size and depth. A pixel is 0 where they are alike.
Bitmap difference(const Bitmap &before, const Bitmap &now);
