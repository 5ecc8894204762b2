#pragma once

#include "foundation/sql_helpers.h"

#include <span>

class RADOTable;

// Papers read what they declare past the user's rights. One that shows a row that is hidden from him would
// tell too much, and one that leaves it out something wrong: such a paper isn't made.

// Throws when the register hides one of its rows for which the condition holds.
void requireVisible(const RADOTable &table, const QString &condition, const SqlParameters &values = {});
void requireVisible(const RADOTable &table, std::span<const int> keys);
bool isVisible(const RADOTable &table, const QString &condition, const SqlParameters &values = {});
