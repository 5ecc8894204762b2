#pragma once

#include "platform/ado/session.h"
#include "platform/sqlserver/bind/bound.h"

namespace sqlserver {

// What a client is told about the columns of a query's rows.
ado::Columns resultColumns(const bound::Query &query);

// The columns of a table that would hold these rows.
std::vector<Column> tableColumns(const bound::Query &query);

} // namespace sqlserver
