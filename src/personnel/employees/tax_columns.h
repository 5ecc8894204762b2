#pragma once

class RADOTable;
class TDataSet;

// The tax columns that an employment (ZatrT) has in common with the settings for all employments of an
// employee (POdliczT).

inline constexpr int noEarningCosts = 0, usualEarningCosts = 1; // Koszty_uzyskania
inline constexpr int noTaxRelief = 0, singleTaxRelief = 1;      // Ulga_podatkowa

void setUsualReliefs(TDataSet &row);

// For before-open handlers
void addMissingColumns(RADOTable &table);
void keepHistoryOfTaxColumns(RADOTable &table); // pay is computed with the values of its month
