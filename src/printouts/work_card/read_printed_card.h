#pragma once

#include "printouts/work_card/card_days.h"
#include "worktime/cards/card_month.h"

struct PrintedCard {
    CardMonth month;
    QString employment; // its name, when the employee has others
    QString place;      // lines of HTML
    QString cardNumber, calendar;
    std::vector<PrintedCardDay> days;
};

// The month that the card buffers hold; throws when that isn't one of the current employment.
PrintedCard readPrintedCard();
