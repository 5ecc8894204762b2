#pragma once

#include "payroll/pay_definition_components.h"

struct ComponentDefinition;

// Definitions of summaries, pay cards and cost statements. Which components enter them is held twice: in
// bits of each component, and in the items of each report.
class PayReports : public virtual PayDefinitionComponents {
public:
    PayReports();

    void listInReports(const ComponentDefinition &component); // the items follow its bits

private:
    void bindSummaries();
    void bindPayCards();
    void bindCostStatements();
};
