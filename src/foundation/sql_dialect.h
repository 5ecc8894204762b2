#pragma once

#include <QString>

// Statements are written once, for SQL Server. A dialect turns them into another server's text.
class SqlDialect {
public:
    virtual ~SqlDialect() = default;
    virtual QString translate(const QString &sql) const { return sql; }
};

// The dialect of the connected server: SQL Server's until another one is set. It must outlive its use.
const SqlDialect &sqlDialect();
void setSqlDialect(const SqlDialect &dialect);
