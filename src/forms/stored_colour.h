#pragma once

#include <QColor>

// As databases and hosts write it: the low byte is red.
inline QColor storedColour(int value) { return {value & 0xFF, value >> 8 & 0xFF, value >> 16 & 0xFF}; }
