#pragma once

#include "personnel/contracts/contract_state.h"

// What the labour code and the other rows of the chain ask of a row before it is stored. A refused row stays
// in edit, with what earlier checks wrote into it.
class ContractChecks : public virtual ContractState {
public:
    ContractChecks();

    // Whether the fixed-term contracts of all the employee's employments last too long, and whether they are
    // too many. A row that is being edited counts as it stands.
    bool GetOkresUmowyOkr(bool &Over3) const;
    // He has had a contract in this employment before, or this position within the last three years.
    bool SprawdzOkresProbny() const;

private:
    void bindValidators();
    void UmPracaTBeforePost();
    void stampDecision();
    void checkMoveOfFirstContract() const;
    void checkEarlierContract();
    void checkRepeatedTrial() const;
    void checkOrderInChain();
    void refuseGapBehind(const ContractRow &row) const;
    bool keepsFixedTermLimits();
    void checkModeOfEnding() const;
};
