#pragma once

#include "payroll/system_fields/parameter_keys.h"

// What an option of a system field is until somebody stores another value.
QStringView defaultOption(ParameterKey key, int fieldId);
