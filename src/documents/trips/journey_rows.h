#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <span>
#include <vector>

// One leg of a trip, as its papers show it.
struct Journey {
    QString from, to;
    TDateTime departureDay = 0, departureTime = 0, arrivalDay = 0, arrivalTime = 0;
    int means = 0; // SRODEK_LOK
    QString ticketKind;
    Money kilometres, rateFor100km;
    bool isAbroad = false;
    Money ticketPrice; // abroad, in its currency
    QString currency;  // its code; none without one
    Money cost;        // in złoty
    bool isAttached = false;
};

struct Journeys {
    std::vector<Journey> legs;
    bool isSettledByAttachment = false; // then one row stands for all of them
    Money total;
};

// A bill of a trip abroad has columns for kilometres, the ticket's price and the attached ticket.
enum class JourneyColumns { ofOrder, ofForeignBill };

// Rows of a table; system tags give their colours.
QString journeyRows(std::span<const Journey> legs, JourneyColumns columns);
// The same as a form, with room for at least five journeys.
QString journeyForm(const Journeys &journeys, JourneyColumns columns);
