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

// "occupation / position", or the one that a contract has. By the keys, so also while the row is edited.
QString occupationAndPosition(const TDataSet &contract);
