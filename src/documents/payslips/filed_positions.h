#pragma once

#include "payroll/lists/column_index.h"
#include "payroll/sums/position_selection.h"

#include <optional>

// A position of a pay list in the employee's file, with what its list says.
struct FiledPosition {
    int position = 0, employment = 0, list = 0;
    QString insuranceTitle;
    QString listRegister, listNumber;
    TDateTime paid = 0, card = 0; // the card's month
    int cardMonth = 0;            // as the list names it
    DayRange wages;
    int definition = 0;
    ListLayout layout;
};

// Asked of the server, as other programs may have changed the list. None when one has deleted the position.
std::optional<FiledPosition> filedPosition(int position);

// Those of the current employee whose list was paid in the one period or has its card in the other, as far as
// the user may see them. In the order of payment.
std::vector<FiledPosition> filedPositions(const DayRange &payments, const DayRange &cards);
