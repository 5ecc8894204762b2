#pragma once

#include "tables/rows_by_sql.h"

// What stands in one row. The select comes without a condition:
//
//     const QString name = valueByKey(u"SELECT [Nazwa] FROM STANOW"_s, position).toString();
std::unique_ptr<TADOQuery> rowByKey(const QString &select, const Variant &key);
std::unique_ptr<TADOQuery> rowByKey(WhichDatabase database, const QString &select, const Variant &key);
Variant valueByKey(const QString &select, const Variant &key); // null without such a row
Variant valueByKey(WhichDatabase database, const QString &select, const Variant &key);
