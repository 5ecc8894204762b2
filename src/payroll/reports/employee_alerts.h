#pragma once

#include "payroll/pay_definition_components.h"

// Definitions of alerts about employees, and what they found for each user. Other programs run them.
class EmployeeAlerts : public virtual PayDefinitionComponents {
public:
    EmployeeAlerts();

    bool FromAlertResults = false; // no result can be added
};
