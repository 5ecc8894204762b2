#pragma once

#include <cstdint>

// Pays everybody for October 2025 and prints the list.
void payOctober(int basicPay);

// Prints how the figures of a position came about.
void explainPayOf(const char16_t *surname);
