#pragma once

#include "documents/trips/expense_columns.h"
#include "documents/trips/journey_rows.h"
#include "platform/system/variant.h"

#include <functional>

// The trip on which "DELEGACJE" stands, for its papers.

// Puts the tables on whoever travels: a host may go through the employees while their trips don't follow.
void withTraveller(const std::function<void()> &setValues);

Journeys journeysOfTrip();
std::vector<BilledExpense> expensesOfTrip();

// Asked of the server: while the trip is being edited its lookup still shows the country from before.
Variant valueOfCountry(QStringView column);

// A row that names a currency also keeps its place in the list of codes. None without one.
QString codeOfCurrency(const Variant &currency, const Variant &place);
QString currencyOfAdvance();
