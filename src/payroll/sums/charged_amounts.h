#pragma once

#include <QString>

struct StoredPosition;

// Numbers for columns of a position that no system field stands for. Where a sum over other positions is
// asked for by the number of a field, these serve too.
namespace StoredColumn {
enum {
    insuredSicknessBase = 1033, // of the positions that bear sickness insurance
    postedIncome = 9901,
    postedZusBase = 9902,
    postedUntaxedAllowance = 9903,
    deductibleZus = 9904,
    postedAllowance = 9905,
    baseOfFirstBracket = 9906,
    grantedRelief = 9907,
    reliefOf2022 = 9908,
    grantedReliefOf2022 = 9909,
    taxOf2022 = 9910,
    middleClassBase = 9911,
    taxDifference = 9912, // to the rules of 2021
    taxCorrection = 9913,
    incomeTax = 9914,
    grantedCosts = 9915,
    exemptByScale = 9916,
    authorCosts = 9999, // the costs of 50 %
};
}

// Contributions, health insurance and tax are settled by the month of payment, whatever the number of lists.
// Each amount follows its own law in what it counts.
struct ChargedAmount {
    enum class Rules {
        contributions,        // by the date for the insurer; under the title of insurance, if one is given
        insuredContributions, // the same, of the positions that bear sickness insurance
        health,            // under that title only, also the empty one; not on lists free of health insurance
        tax,               // not what was taxed at a flat rate
        taxByScale,        // not that of contracts at their own rate either
        taxWithBasicCosts, // the same, of the positions that took the basic costs
        capitalPlan,       // under the title, if one is given
        taxAdvance,        // all that was paid
    };
    int IPole = 0;                                 // a system field or a StoredColumn
    static constexpr size_t noColumn = size_t(-1); // it is summed from the values stored for the field
    size_t column = noColumn;                      // of StoredPosition::charged
    Rules rules = Rules::tax;
    // Of somebody under 26 the column tells what he would be granted if he were taxed, and this field what he
    // was granted. 0: that doesn't matter.
    int grantedAs = 0;

    static const ChargedAmount &of(int IPole); // throws for a number that has none

    bool isContribution() const { return rules <= Rules::insuredContributions; }
    bool isCountedOn(const StoredPosition &position, const QString &KTU) const; // its date aside
};
