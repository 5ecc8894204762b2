#pragma once

#include "personnel/personnel_components.h"

// What follows from the fields of a mandate or a contract for a specific work while it is entered: defaults,
// dates, the instalments of its amount, a mandate's working time, and what an annex takes from its contract.
class CivilContractTerms : public virtual PersonnelComponents {
public:
    CivilContractTerms();

    bool isCopyingBaseContract() const { return copyingBaseContract; } // no change handler may run

    // Instalments and hours are stored while their contract is still being edited. After a cancel they are
    // made to fit it again.
    void beginEditOf(const RADOTable &contract);
    void followCancelledEdit(RADOTable &contract);
    // After a post: a host may have set the amount before he said whether the contract is paid by it.
    void followWayOfPay(RADOTable &contract);

private:
    void bindFields(RADOTable &contract);
    void changing(const std::function<void()> &change);
    void wantWorkingTime(const RADOTable &contract);
    bool mayRefillWorkingTime() const;

    void UmZlecTNewRecord(RADOTable &contract);
    void setDefaults(RADOTable &contract);
    void conclusionChanged(RADOTable &contract);
    void startChanged(RADOTable &contract);
    void endChanged(RADOTable &contract);
    void amountChanged(RADOTable &contract);
    void annexChanged(RADOTable &mandate);
    void copyBaseContract(RADOTable &base);

    bool copyingBaseContract = false;
    bool withinChange = false, workingTimeIsDue = false;
};
