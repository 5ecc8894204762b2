#pragma once

#include "platform/system/variant.h"

#include <optional>

namespace rado {

// What a lookup's sub-select shows for the row with this key; nothing when it doesn't look for a key. Many
// new rows in a transaction ask the same dictionaries, which then answer once.
std::optional<Variant> shownByLookup(const QString &subSelect, int key, bool Bin);

} // namespace rado
