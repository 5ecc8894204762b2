#pragma once

#include "platform/system/variant.h"

#include <initializer_list>

// Puts arguments into a text: "%s" a text, "%d" an integer, "%n" a number with separated thousands, "%%" a
// percent sign. Between "%" and the letter may stand, in this order: "2:" for the argument to take (counted
// from 0; the next place goes on from there), "-" to align to the left, the least width, and "." with the
// precision: the least digits of an integer, the decimals of a number, the most characters of a text.
// formatText(u"%.4d.rml"_s, {36}) is "0036.rml".
QString formatText(const QString &format, std::initializer_list<Variant> arguments);
