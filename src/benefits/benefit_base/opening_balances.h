#pragma once

#include "benefits/benefit_base/base_months.h"
#include "benefits/benefit_components.h"

// What an employee had earned when the firm began to use the program: sums for taxes, and one row for each
// earlier month that sick pay or leave pay will look back to. A closing balance looks alike.
class OpeningBalances : public virtual BenefitsComponents {
public:
    OpeningBalances();

    void deleteBalanceMonths(int employment);

private:
    enum Purpose { forBenefits, forLeave };

    void BoTCalcFields();
    void showMonths();
    std::function<void(TField &)> addsMonths(Purpose purpose, bool closing);
    void addMonths(CardMonth last, Purpose purpose, bool closing);
};

// The months that the balance holds for benefits, up to its date. Only month, days, pay and fraction of full
// time are given.
BaseMonths benefitOpeningBalance(int employment);
