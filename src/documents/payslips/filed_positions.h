#pragma once

#include "payroll/lists/column_index.h"
#include "payroll/sums/position_selection.h"

// A position of a pay list in the employee's file, with what its list says.
struct FiledPosition {
    int position = 0, employment = 0, list = 0;
    QString insuranceTitle;
    QString listRegister, listNumber;
    TDateTime paid = 0, card = 0; // the card's month
    DayRange wages;
    ListLayout layout;
};

// Those of the current employee whose list was paid in the one period or has its card in the other, as far as
// the user may see them. In the order of payment.
std::vector<FiledPosition> filedPositions(const DayRange &payments, const DayRange &cards);
