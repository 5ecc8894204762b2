#pragma once

#include "foundation/pesel.h"
#include "platform/system/date_time.h"
#include "printouts/page_parts.h"

// The boxes of insurance forms (data/printouts/blocks/zus_*.html).

inline constexpr int accountLength = 26;

// One character to a box, from the left. What is too short leaves boxes empty, and what is too long would be
// another number: all stay empty.
PageValue characterBoxes(const QString &text, int count);
PageValue peselBoxes(const QString &pesel); // only a whole number is printed
PageValue dateBoxes(TDateTime date);        // day, month, year; empty for none
PageValue checkMark(bool isMarked);
QString inCapitals(const QString &text); // as the forms ask for: foreign letters too
