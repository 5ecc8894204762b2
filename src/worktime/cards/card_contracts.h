#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

// The contracts of the current employment on its card month.
class CardContracts : public virtual WorktimeComponents {
public:
    CardContracts();

    // Empties the nominal days of the range and sets their fractions. With Mode it also empties the days and
    // marks those outside the employment; with Nieob the days of parental leave have no fraction.
    void CzytajUmowy(int Rok, int Miesiac, bool Mode, bool Nieob, int _DzienOd = 1, int _DzienDo = 31);
    // The same as one step of reading or loading a month.
    void markContracts(CardMonth month, bool withCodes, int firstDay, int lastDay);

    // The mean fraction of the months worked in the year, and what rounding adds to 20 and to 26 days of
    // leave. With Hist the months at earlier employers count as well.
    double GetAvrEtat(int Rok, double &k20, double &k26, bool Hist);

    std::vector<ContractTerms> contractsOf(int employment); // in the order of their signing
    // The days of the current employment that previous months and years count: all when it has no contract.
    WholeDays employedDays(std::span<const ContractTerms> contracts) const;
};
