#pragma once

#include "foundation/main_var.h"

#include <cmath>

// Databases keep places and sizes of controls for a screen of 96 dots per inch.

inline constexpr double designedPixelsPerInch = 96;

inline int onScreen(int designed) {
    return int(std::nearbyint(designed * MainVar::mainPixelsPerInch / designedPixelsPerInch));
}
inline int asDesigned(int pixels) {
    return int(std::nearbyint(pixels * designedPixelsPerInch / MainVar::mainPixelsPerInch));
}
