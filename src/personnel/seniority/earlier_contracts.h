#pragma once

#include "personnel/personnel_components.h"

// The contracts held in an earlier employment: the position, the working time, and the days that don't count
// to the seniority in the position.
class EarlierContracts : public virtual PersonnelComponents {
public:
    EarlierContracts();

    // For every view of these contracts.
    static void UmPracaCreateFields(RADOTable &Sender);
    void UmPracaHisTNewRecord(TDataSet &contract) const;
    static void UmPracaHisTCalcFields(TDataSet &contract);
};

// The calculated fields of every view of contracts: the length of the row's period, and "occupation /
// position" or the one of them that it has.
void fillContractSummary(TDataSet &contract);
