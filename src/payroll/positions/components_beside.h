#pragma once

#include <optional>
#include <vector>

struct TSourceData;

// An absence lowers each component of a month once, but only one position claims it. What stands on the list
// of that one tells whether the absence lowers the components of the position being computed too. None when
// that list pays another period.
std::optional<std::vector<int>> componentsBeside(int position, const TSourceData &computed);
