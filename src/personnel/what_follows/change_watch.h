#pragma once

#include <span>

class RADOTable;

// Has what follows from these tables (what_follows.h) worked out anew after each post and delete. For each
// table once, after its own module has bound its handlers.
void watchCauses(std::span<RADOTable *const> tables);
