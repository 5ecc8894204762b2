#pragma once

#include "foundation/dates/okres.h"
#include "worktime/cards/card_month.h"
#include "worktime/cards/contract_days.h"

// Pay for a quarter, half a year or a year enters the base by the months of the year before in which the
// employee was employed.

// The year that ends with the last whole period of so many months.
WholeDays yearOfPeriodPay(CardMonth month, int periodMonths);
int countedMonths(TOkres employed, bool countsOddDays);
TOkres periodOfDays(int days);

// Of the current employment, for the pay of that month of the base; 0 to 12.
int IlMiesZatr(int RP, int MP, int Mode);
