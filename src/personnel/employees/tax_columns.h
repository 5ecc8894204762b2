#pragma once

#include <QStringView>

#include <optional>
#include <span>

class RADOTable;

inline constexpr int noEarningCosts = 0, usualEarningCosts = 1; // Koszty_uzyskania
inline constexpr int noTaxRelief = 0, singleTaxRelief = 1;      // Ulga_podatkowa

// The tables that hold choices
inline constexpr QStringView ofAllEmployments = u"PODLICZ", ofEachEmployment = u"HISTORIA",
                             ofPayingFirm = u"FIRM";

// What somebody chooses for his tax, or declares: in the settings for all his employments (POdliczT), and in
// each employment (ZatrT), as the former may leave it to them.
struct TaxChoice {
    QStringView name; // of its column
    QStringView nameInEmployment = {};
    QStringView onlyIn = {};      // one of the tables
    std::optional<int> usual = 0; // in a new row
    QStringView history = u"Nie"; // begins with that; none where it is empty
    int kept = 0;                 // for corrections: see the list

    QStringView columnIn(QStringView table) const; // empty when it has none
};
std::span<const TaxChoice> taxChoices();

void setUsualChoices(RADOTable &table); // in its new row

// For before-open handlers
void addMissingColumns(RADOTable &table);
void keepHistoryOfTaxChoices(RADOTable &table); // pay is computed with the values of its month
