#pragma once

#include "tables/rado_table.h"

#include <optional>

// The key of the master whose rows a detail holds. The row on which it stands doesn't tell: it may be none,
// as that row was deleted. Nor does the master, which may have moved on without its details.
inline std::optional<int> masterOfRows(RADOTable &detail) {
    const TParam *link = detail.Parameters.FindParam(detail.MasterFields);
    return link ? std::optional(link->Value.toInt()) : std::nullopt;
}
