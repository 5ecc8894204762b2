#pragma once

#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

#include <optional>

namespace rado {

// What a stored value becomes when its field gets another type. None when something of it would be lost: a
// fraction, the hour of a moment, the first 0 of a telephone number. Size is that of texts.
std::optional<Variant> convertedValue(TFieldType from, const Variant &value, TFieldType to, int size);

} // namespace rado
