#pragma once

#include "main/user_definitions/definition_rules.h"

// What happens to a document when it is stored: actions with their steps, in groups. A firm may keep its own.
class WorkflowDefinitions : public virtual DefinitionRules {
public:
    WorkflowDefinitions();

private:
    void UserActionsTBeforeOpen();
    void UserActionsTAfterDelete();
};
