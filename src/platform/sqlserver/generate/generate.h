#pragma once

#include "platform/sqlserver/bind/bound.h"

// Writes bound statements as SQLite text. Source n is called tn, and column n of a query in FROM cn, so no
// name of the user's can meet one of SQLite's rules.
namespace sqlserver {

struct SqliteText {
    QByteArray sql;
    std::vector<int> inputs; // the slots of ?1, ?2 ...
};

SqliteText generateQuery(const bound::Query &query);
SqliteText generateValue(const bound::ExpressionPtr &value);
SqliteText generateInsert(const bound::Insert &insert);
SqliteText generateUpdate(const bound::Change &update);
SqliteText generateDelete(const bound::Change &remove);

} // namespace sqlserver
