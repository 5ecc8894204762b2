#pragma once

#include "payroll/sums/charged_amounts.h"
#include "payroll/sums/position_sums.h"

#include <span>

// One of the sums that contributions, tax and deductions need of the employee's other positions.
struct WantedSum {
    enum class Positions {
        ofEmployee,      // as pzlstSumaPolaWgNumeruIDatyWyplatyIKodu
        inWagePeriod,    // as pzlstSumaPolaWgNumeruIOkresuWyn
        paid,            // by the employment, in the month of payment
        paidOnOtherLists // the same, on other lists than the position's
    };
    Positions positions;
    int IPole = 0; // a system field, or the number of a stored column
    TDateTime from = 0, to = 0;
    QString KTU;           // only under this title of insurance
    Money *into = nullptr; // the sum is added to it
};

// What the employee's other positions have charged already. The user's rights hide nothing from these sums.
class ChargedSums : public virtual PositionSums {
public:
    // Of a ChargedAmount, whatever the employment.
    Money pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(int IPole, int IPozListy, int IPracownik, Days months,
                                                 const QString &KTU);
    // Of a system field, on lists whose whole wage period lies in those days.
    Money pzlstSumaPolaWgNumeruIOkresuWyn(int IPole, int IPozListy, int IZatr, Days days);

    // All that a position needs, after one look at the server.
    void addSumsOfOtherPositions(std::span<const WantedSum> sums, const PositionIdentity &position);

private:
    Money chargedSum(int IPole, const PositionSelection &selection, const QString &KTU);
    Money amountOn(const StoredPosition &position, const ChargedAmount &amount);
    Money baseOfCapitalPlan(const Rows &positions, int employee);
    Money fieldSum(int IPole, const PositionSelection &selection);
    Money sumOf(const WantedSum &sum, const PositionIdentity &position);
};
