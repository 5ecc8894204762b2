#pragma once

#include "personnel/civil_contracts/document_numbers.h"
#include "personnel/personnel_components.h"

// The numbers of employment contracts, mandates and contracts for a specific work. Each of the three tables
// has its own series in each register (RejestrUZT).
class ContractNumbers : public virtual PersonnelComponents {
public:
    ContractNumbers();

    void FirstAndLastNr(RADOTable &DataSet) { numbersOf(DataSet).FirstAndLastNr(); }
    void rememberNumber(RADOTable &DataSet) { numbersOf(DataSet).rememberNumber(); }
    void replaceTakenNumber(RADOTable &DataSet) { numbersOf(DataSet).replaceTakenNumber(); }

private:
    DocumentNumbers &numbersOf(const RADOTable &contracts);
    DocumentNumbers employment, mandates, specificWork;
};
