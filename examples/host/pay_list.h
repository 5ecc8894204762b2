#pragma once

#include "staff.h"

// Pays everybody for October 2025 and prints the list.
void payOctober(const PayComponents &components);

// Prints how the figures of a position came about.
void explainPayOf(const char16_t *surname);
