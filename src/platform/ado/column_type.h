#pragma once

#include "platform/ado/session.h"
#include "platform/dataset/field_def.h"

// What a server's column is as a field, and the column that holds a field's values.
TFieldType fieldTypeOf(const ado::Column &column);
ado::Type columnTypeOf(TFieldType type);
