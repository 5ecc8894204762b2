#pragma once

#include "documents/tag_categories.h"
#include "documents/values/template_use.h"

#include <span>

// Tags of what a position of a pay list pays and charges.

// The current position as the cells of a table with a column for each thing that its list holds. The cells of
// the sums add up the positions since the last call of forgetPositionSums.
void SetPositionTags(bool OnlyCurrentRecord);
void forgetPositionSums();

// "#SKL_Premia#" and "#SYS_Do_wypłaty#" of the current position; empty without one.
void SetPositionSumTags(ctOps Category, const UsedTags &tags);
// The same added up over any positions, by their ids: 0,00 over none.
void SetComponentSumTags(ctOps Category, std::span<const int> positions, const UsedTags &tags);
void SetSystemFieldSumTags(ctOps Category, std::span<const int> positions, const UsedTags &tags);
