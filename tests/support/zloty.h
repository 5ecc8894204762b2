/*
 * Gives tests a short way to write an amount as Money.
 */
#pragma once

#include "platform/system/money.h"

inline Money zl(double amount) { return Money::fromDouble(amount); }
