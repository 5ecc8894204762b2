/*
 * Ties checks before the deletion of a contract row to the repairs after it.
 */
#pragma once

#include "personnel/contracts/contract_state.h"

// Rows leave the chain only at its ends.
class ContractRemoval : public virtual ContractState {
public:
    ContractRemoval();

private:
    void UmPracaTBeforeDelete();
    void checkPlaceInChain(const ContractChain &chain, const ContractRow &row) const;
    void umpracabefdelCheckConnectedTables(int ide) const;
    void UmPracaTAfterDelete();
    void registerAgain(const ContractRow &first);
    void warnOfFixedTermLimits() const;

    // Set before the delete and read after it; contractBeforeDeleted is 0 when no row came before.
    int deletedContract = 0, contractBeforeDeleted = 0;
};
