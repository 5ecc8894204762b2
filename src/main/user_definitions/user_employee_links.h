#pragma once

#include "main/user_definitions/definition_rules.h"

// Which employees a user is, in each firm.
class UserEmployeeLinks : public virtual DefinitionRules {
public:
    UserEmployeeLinks();
};
