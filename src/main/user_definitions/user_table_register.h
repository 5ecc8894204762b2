#pragma once

#include "main/user_definitions/definition_rules.h"

// The list of the tables that users define for data of their own.
class UserTableRegister : public virtual DefinitionRules {
public:
    UserTableRegister();

    bool UserTablesChanged = false; // who may use them: a host builds its menus anew

private:
    void UserTablesTBeforePost();
    void UserTablesTBeforeDelete();
};
