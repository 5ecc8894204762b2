#pragma once

#include "platform/system/date_time.h"

#include <QString>

// Relief, costs and the like that the employee has chosen. A position stores those by which it was computed
// (X_WyboryPodat), and its corrections go by them, whatever is chosen since.
void noteTaxChoices(TDateTime paid); // of the position that has just been computed
const QString &notedTaxChoices();    // as it stores them
void goByTaxChoicesOf(int position); // until formerChoices::held is put back
void takeOverFormerTaxChoices();     // that earlier versions have kept as a history by days
