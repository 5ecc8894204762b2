#include "main/user_definitions/workflow_definitions.h"

WorkflowDefinitions::WorkflowDefinitions() = default;
