#pragma once

#include "printouts/printout.h"

// The current employee's business trips that departed in a month, with their kilometres and costs. Legs by
// company, private and public transport are listed when they are asked for, legs without such a mark always.
// Each vehicle is added up, unless podzial asks for one list by date.
void FillEwPrzebiegu(const QString &new_URL, int mc, int rok, int podzial, bool sluzbowy, bool prywatny,
                     bool publiczny, const PageEncoding &encoding = utf16Page);
