#pragma once

#include "payroll/components/component_definition.h"
#include "personnel/pay_answers/component_answer.h"
#include "personnel/pay_answers/contract_snapshot.h"

class DetailRows;
class TDataSet;

std::vector<ContractSnapshot> snapshotsOf(const DetailRows &contracts);
ContractSnapshot snapshotOf(const TDataSet &contract); // its current row, as it is being edited

// Whether a sum by code takes the component. Fails for a pair of code and condition that contracts aren't
// asked about.
bool SkladnikSpelniaWarunek(const ComponentDefinition &component, const ComponentQuestion &question);

// Answers one question for one contract after another.
class ContractValue {
public:
    explicit ContractValue(const ComponentQuestion &question);

    QString name() const; // of what is asked for; most attributes and sums by code have none
    // Of a stored contract, which also notes the components that it grants; one that is being edited has
    // none.
    double in(const CoveredDays &days, std::vector<int> *granted = nullptr) const;

private:
    double amountOf(const ContractSnapshot::PayItem &item, const CoveredDays &days, bool stored) const;

    const ComponentQuestion question;
    const ComponentDefinitions definitions;
    std::vector<int> onList;
};
