#pragma once

#include "personnel/contracts/contract_state.h"

// A row of UmPracaT: opening the table, beginning an edit, and what keeps the fields in step during it.
class ContractRecord : public virtual ContractState {
public:
    ContractRecord();

    void umpracaSetOkresOdField(); // from which day the terms of the row being edited apply

    bool umpracaCheckIfLastUmowa = true; // an edit of a row that others follow is asked about

private:
    void bindFields();
    void UmPracaTBeforeOpen();
    void UmPracaTBeforeEdit();
    void PrepareToFirstDateChange(const ContractRow *next);
    void UmPracaTAfterCancel();
    static void UmPracaTCalcFields(TDataSet &contract);
    void UmPracaSDataChange(const TField *Field);
    void UmPracaTDatarozpoczciapracyChange(const TField &start);
    void UmPracaTDatazakoczeniapracyChange(const TField &end);
    void UmPracaTStatusValidate(const TField &status) const;
    void termsBeginOnAnotherDay();
};
