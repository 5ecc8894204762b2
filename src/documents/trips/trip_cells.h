#pragma once

#include "documents/engine/tags.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

// Values in the cells of a trip's papers. What is empty there is a blank cell, or dots that the employee
// writes on. Templates ask for the blank one by "&nbsp;".
enum WhenEmpty { blankCell = 0, dottedCell = 1 };

TagText FormatKwotaCell(Money Amount, WhenEmpty Mode = blankCell); // "1 234,50"
TagText FormatCurrCell(Money Amount, WhenEmpty Mode = blankCell);  // a count, which may be half a day: "2,5"
// A text, an amount in words, or a date as a text. A number 0 is empty only where dots may take its place.
TagText FormatTextCell(const QString &Text, WhenEmpty Mode = blankCell);

TagText dateCell(TDateTime date);
TagText wordsCell(Money amount, WhenEmpty mode); // "*dwa*pię*50/100", as on transfer forms

// A text of several lines, each but the first indented.
TagText indentedLines(const QString &text);
