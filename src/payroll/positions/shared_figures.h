#pragma once

#include "platform/system/date_time.h"

#include <utility>
#include <vector>

// What somebody's positions on a list share: the limits of contributions, the tax with its relief, costs and
// exemptions, the health insurance, and what a bailiff must leave. A position may be computed again because
// another has changed, but then nothing else of it may come out differently.

// Whether the values just computed for the current position differ from the stored ones in such figures only.
bool differsInSharedFiguresOnly();
// Whether the position would be stored as it is.
bool isStoredAsComputed();

// For a host who is editing the position. Another program may have computed it again meanwhile, because it
// has changed another one: what is typed in here goes on from there. Any other change stays a conflict, of
// which the post tells. Given are the employee's positions with their last changes.
void followSharedFigures(const std::vector<std::pair<int, TDateTime>> &lastChanges);
