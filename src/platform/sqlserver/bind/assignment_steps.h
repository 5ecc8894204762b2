#pragma once

#include "platform/sqlserver/bind/bound.h"

namespace sqlserver {

// "SELECT @list = @list + name FROM ..." sees in each row what the row before left, which SQLite's parameters
// can't show. Where that matters, this leaves to the query only what needs its rows, and gives for each
// variable the value over them: see Plan::steps. Otherwise it gives nothing and the query stays as it is.
bound::Expressions takeAssignmentSteps(bound::Query &query, const std::vector<int> &assigned);

} // namespace sqlserver
