#pragma once

#include "personnel/contracts/contract_state.h"

// The contracts and the formula interpreter.
class ContractCompilation : public virtual ContractState {
public:
    ContractCompilation();

    // Computes the items of the contract being edited, for it alone, and writes both their values back.
    void CompileAngaz();

    // In pairs around the computation of a pay list: it sees the approved employment contracts and all
    // others, and no window follows its moves. An earlier position may be computed in the middle of another.
    void DisableBeforeCompile();
    void EnableAfterCompile();

private:
    int compilationsUnderWay = 0;

    std::vector<int> InitiateCompilerAngaz(); // the numbers of the items that were loaded, in their order
};
