#pragma once

#include "platform/sqlserver/bind/bound.h"
#include "platform/sqlserver/catalog/schema.h"
#include "platform/sqlserver/syntax/ast.h"

namespace sqlserver {

// A table, view or derived table of a FROM, as names find it.
struct Source {
    int id = 0;
    ObjectName name; // empty for a derived table
    QString alias;
    std::shared_ptr<const Table> table;
    bound::QueryPtr query; // when it is no table
    bool optional = false; // on the side of an outer join that may be missing

    const QString &exposedName() const { return alias.isEmpty() ? name.name : alias; }
    bool answersTo(const QString &database, const QString &schema, const QString &table) const;
    int columnCount() const;
    int columnAt(const QString &column) const; // -1: none
    const QString &columnName(int column) const;
    bound::ExpressionPtr column(int column) const;
    bound::Origin origin(int column) const;
};

// The names that one SELECT, UPDATE or DELETE brings in, within those of the statements around it.
struct Scope {
    enum class Clause { Where, GroupBy, Set, Having, Items }; // Items: ORDER BY too

    Scope *outer = nullptr;
    int id = 0;
    std::vector<Source> sources;
    size_t firstVisible = 0; // an ON sees the tables of its own join only
    Clause clause = Clause::Where;
    bool hasAggregates = false;

    void add(Source source); // throws when its name is taken
    const Source *source(int id) const;
    bool isReadBy(const bound::ExpressionPtr &expression) const;
    bool isOuterReadBy(const bound::ExpressionPtr &expression) const;
};

// Looks from the innermost scope, which may be null, outwards. Throws when there is none, or several.
bound::ExpressionPtr findColumn(const Scope *scope, const syntax::ColumnName &name);

QString dotted(std::initializer_list<QString> parts); // as written: without the empty ones in front

} // namespace sqlserver
