#pragma once

#include "personnel/contracts/contract_state.h"

enum clmdOps { clmdInsert, clmdEdit };

// A new row of the chain. Its kind is chosen before the insert, and it begins as a copy of the last row.
class NewContracts : public virtual ContractState {
public:
    NewContracts();

    // Both prepare the next insert of UmPracaT for a row of that kind (tuOps). The first refuses one that
    // doesn't fit the approved rows, and has the new row's dates follow theirs; the second checks nothing.
    void UmPracaBeforeInsert(int Kind);
    void PrepareUmowa(int TypUmowy);

    // Whether the last approved row is a termination; where there is one, also its kind of contract.
    bool umpracaAlreadyFinished(ruOps &RodzajUmowy) const;
    void umpracaCheckLastMinMaxDate(clmdOps mode);
    // Before the post of a new row: another program may have changed the chain since it was prepared.
    void followRowsAddedMeanwhile();

private:
    void refuseUnlessFits(tuOps kind, const ContractChain &chain) const;
    void forgetPreparedInsert();
    void prepareCopyOf(const ContractRow &last, tuOps kind);

    void UmPracaTBeforeInsert();
    void UmPracaTNewRecord();
    void setUsualTerms();
    void setUsualDates();
    void setUsualEnding(TDateTime notice, TDateTime dayOfService);
};
