#pragma once

#include "printouts/printout.h"

// The work schedule that TBDM was last filled with: a row for each employee, with the month's days as
// patterns and absences. Both are swatches, numbers or pictures: drukKolorowy, DontUseImages, neither.
void FillGrafik(const QString &new_URL, bool drukKolorowy, bool DontUseImages, bool cbNieobecnosci,
                const PageEncoding &encoding = utf16Page);
