#pragma once

#include "platform/system/regional_formats.h"

// The formats for a single call that writes numbers for others than the people here.
inline RegionalFormats withDecimalPoint(QChar point = u'.') {
    RegionalFormats formats = regionalFormats();
    formats.decimalSeparator = point;
    return formats;
}
