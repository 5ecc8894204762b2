#pragma once

#include "main/user_definitions/definition_rules.h"

// The fields and triggers that users add to the tables of the system.
class FieldDefinitions : public virtual DefinitionRules {
public:
    FieldDefinitions();

private:
    void UserFieldsTBeforeOpen();
    void UserFieldsTFIELDNAMEChange();
    void UserFieldsTBeforePost();
    void UserTriggersTBeforeOpen();
};
