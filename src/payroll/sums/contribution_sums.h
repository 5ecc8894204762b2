#pragma once

#include "payroll/sums/position_sums.h"

// The employee's rates for a month, in percent.
struct ContributionRates {
    double pension = 0, disability = 0, sickness = 0;
};

// What one position charged, and its rate in percent: of the limited pension base only a part may be left.
struct ChargedContributions {
    Money PodstWymER, PodstWymCW; // the bases of pension and of sickness insurance
    Money contributions;          // the employee's, together
    double rate(const ContributionRates &rates) const;
};

// The employee's contributions that fall on a part of earlier pay, by the rate of each position. Sick pay is
// counted from pay less these.
class ContributionSums : public virtual PositionSums {
public:
    Money pzlstSumaSklWgKoduIKartotekiZUSPrac(Condition, int ILista, int IZatrudnienie, Days months);
    Money pzlstSumaPolaWgNumeruIKartotekiZUSPrac(int IPole, int IZatrudnienie, Days months);
    // Each field is rounded by itself.
    Money pzlstSumaPolaWgNumeruIKartotekiZUSPracEx(const TIdeArray &ArrPole, int IZatrudnienie, Days months);

private:
    ChargedContributions chargedOn(const StoredPosition &position);
};
