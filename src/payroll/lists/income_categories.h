#pragma once

#include <bitset>

// What an amount counts as in the gross income of the tax forms: Kod_WPO of pay components, and further codes
// that only system fields have. 0: nothing.
using IncomeCategories = std::bitset<16>; // by code

// All items of a list have one category. Pay with author's costs may stand beside any, so it is 0 here.
int incomeCategoryOfComponent(int Kod_WPO);
int incomeCategoryOfField(int id);

// As users are shown it, which differs for some fields.
int markedCategoryOfField(int id);
