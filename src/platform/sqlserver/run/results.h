#pragma once

#include "platform/ado/session.h"
#include "platform/sqlserver/value.h"

namespace sqlserver {

class Statement;

// All rows of a statement, which has these columns.
ado::Result readResult(Statement &statement, const ado::Columns &columns);

ado::Result resultOf(const ado::Columns &columns, std::span<const std::vector<Value>> rows);

std::vector<Value> currentRow(const Statement &statement);

} // namespace sqlserver
