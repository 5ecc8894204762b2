#pragma once

#include "platform/sqlserver/catalog/schema.h"

#include <optional>

namespace sqlserver {

// sysobjects, sys.columns, INFORMATION_SCHEMA.TABLES and their like. The source still names the catalogue's
// tables as "$objects" and so on, and the database's name as "$database".
std::optional<Table> systemView(const ObjectName &name);
std::vector<ObjectName> systemViewNames();

} // namespace sqlserver
