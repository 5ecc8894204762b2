#include "main/user_definitions/field_definitions.h"

FieldDefinitions::FieldDefinitions() = default;
