#pragma once

#include "documents/tag_categories.h"

class RADOTable;

// What documents say of a record beyond its fields: forms of address, addresses in one line, the firm's logo.
// For each record of a loop, or of the current one alone.
void SetAdditionalCommonTags(ctOps mode, RADOTable &Table, bool OnlyCurrentRecord);
