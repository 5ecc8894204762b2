#pragma once

#include "personnel/contracts/working_time_text.h"
#include "personnel/personnel_components.h"

// How people read the working time and the pay of the current contract, and how they type its pay.
class ContractTexts : public virtual PersonnelComponents {
public:
    ContractTexts();

    // A certificate gives its own numerator and denominator. Empty while the contract has no denominator.
    QString WymiarCzasuPracy(double _L, double _M, etoOps _EtatOkres, wcpOps mode, bool UpraszczajEtat) const;

private:
    bool hidesPay() const;
};
