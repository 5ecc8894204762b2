#pragma once

#include "personnel/personnel_components.h"

// Storing and deleting mandates (UmZlecT) and contracts for a specific work (UmDzieloT): the guards of what
// has been paid, and what follows for the employment, the costs and the insurer. Both tables share the
// handlers.
class CivilContracts : public virtual PersonnelComponents {
public:
    CivilContracts();

    bool CheckAneksUmZlec() const; // another mandate is an annex to the current one

private:
    enum class Change { edit, remove };

    void bindTable(RADOTable &contract);
    void UmZlecTBeforeOpen();
    void UmZlecTBeforeEdit(RADOTable &contract);
    void umzlecdzieloCheckIfCanEdit(RADOTable &contract, Change change);
    void UmZlecTBeforePost(RADOTable &contract);
    void UmZlecTAfterPost(RADOTable &contract);
    void UmZlecTBeforeCancel(RADOTable &contract);
    void UmZlecTAfterCancel(RADOTable &contract);
    void UmZlecTBeforeDelete(RADOTable &contract);
    void deleteDetails(RADOTable &contract);

    bool umzlecConditionalEdit =
        false; // the user insisted on changing a paid contract: it is stored unchecked
};
