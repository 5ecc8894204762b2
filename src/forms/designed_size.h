#pragma once

#include "foundation/main_var.h"

#include <cmath>

// Databases keep places and sizes of controls for a screen of 96 dots per inch.

inline constexpr double designedPixelsPerInch = 96;

// Where the database's hidden controls lie. A program may show them, but not bring them back.
inline constexpr int outOfSight = 10'000;

inline int onScreen(int designed) {
    return int(std::nearbyint(designed * MainVar::mainPixelsPerInch / designedPixelsPerInch));
}
inline int asDesigned(int pixels) {
    return int(std::nearbyint(pixels * designedPixelsPerInch / MainVar::mainPixelsPerInch));
}
