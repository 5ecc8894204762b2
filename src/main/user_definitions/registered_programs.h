#pragma once

#include "main/user_definitions/definition_rules.h"

// Programs beside this one: the system's own services, add-ons, and what users put into their tools menu.
class RegisteredPrograms : public virtual DefinitionRules {
public:
    RegisteredPrograms();
};
