#pragma once

#include "printouts/printout.h"

// The month of the work card that was read last, with every registration and the hours by day code. Each
// character of Kolumny switches a column (card_columns.h) on by "1"; what a shorter text lacks is off.
void FillKartaECP(const QString &new_URL, const QString &Kolumny, const PageEncoding &encoding = utf16Page);
