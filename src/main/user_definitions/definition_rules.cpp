#include "main/user_definitions/definition_rules.h"

DefinitionRules::DefinitionRules() = default;
