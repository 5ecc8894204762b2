/*
 * Binds INSERT and SELECT INTO to rows that hold one value for every column of the table, in the
 * table's order. The values come from a query or from VALUES lists; insertedColumns says which
 * columns they are for, and wholeRow fills the other places with identity calls and defaults.
 * Plain VALUES become rows directly, while a query, or several rows that call user functions, goes
 * through insertFrom and is read as a source.
 */
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/syntax/parser.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <numeric>

namespace sqlserver {

using namespace bound;

namespace {

std::vector<int> allColumns(const Table &table) {
    std::vector<int> columns(table.columns.size());
    std::iota(columns.begin(), columns.end(), 0);
    return columns;
}

// The places come back in the order written, not in table order, so the values can be matched to
// them one by one.
std::vector<int> namedColumns(const Table &table, const std::vector<QString> &names) {
    std::vector<int> columns;
    for (const QString &name : names) {
        const int column = table.columnAt(name);
        if (column < 0)
            fail(Error::InvalidColumn, {name});
        if (std::ranges::count(columns, column))
            fail(Error::ColumnSpecifiedTwice, {name});
        columns.push_back(column);
    }
    return columns;
}

} // namespace

Insert Binder::bindInsert(const syntax::Insert &insert) {
    const std::shared_ptr<const Table> table = writableTable(findSource(insert.table));
    if (insert.query) {
        // Without an ORDER BY the rows should still arrive in clustered key order, as identity
        // values are handed out in the order of arrival.
        Query query = bindQuery(*insert.query, {.orderShows = true});
        const std::vector<int> columns = insertedColumns(insert, *table, query.columns.size());
        return insertFrom(std::move(query), table, columns);
    }
    // The first row sets the number of values; the loop below holds the other rows to it.
    const std::vector<int> columns =
        insertedColumns(insert, *table, insert.rows.empty() ? 0 : insert.rows.front().size());
    Query rows{.columns = std::vector<Output>(columns.size())};
    for (const syntax::Expressions &row : insert.rows) {
        if (row.size() != columns.size())
            fail(Error::RowsDiffer);
        // Each row is a SELECT without FROM. UNION ALL keeps rows that are equal, which a plain
        // UNION would merge.
        Select &select = rows.selects.emplace_back(Select{.unionAll = true});
        for (size_t i = 0; i < row.size(); ++i) {
            // For "(c, a)" with c at place 2 and a at place 0, columns is {2, 0}, so the first
            // value is fitted to the type of column 2.
            const Column &column = table->columns[size_t(columns[i])];
            select.items.push_back(fitted(bindForColumn(*row[i], column), column.type, settings));
            rows.columns[i].type = column.type;
        }
    }
    // Whether a function is called is known only now that the values are bound. A function in the
    // second row could otherwise see the first one already inserted; a single row has no such
    // predecessor.
    if (rows.selects.size() > 1 && plan.callsFunctions)
        return insertFrom(std::move(rows), table, columns);
    // No row was written, but one has to be inserted: an empty SELECT makes wholeRow fill every
    // column by itself.
    if (rows.selects.empty()) // DEFAULT VALUES
        rows.selects.emplace_back();
    Insert result{.table = table};
    for (const Select &row : rows.selects)
        result.rows.push_back(wholeRow(*table, columns, row.items));
    return result;
}

Insert Binder::bindInto(const syntax::Query &query) {
    // The table must be in the catalog by the time this is bound, or findSource fails.
    const std::shared_ptr<const Table> table = writableTable(findSource(query.selects.front().into.value()));
    return insertFrom(bindQuery(query, {.orderShows = true}), table, allColumns(*table));
}

// The places of the columns that get the values, in the order of the values.
std::vector<int> Binder::insertedColumns(const syntax::Insert &insert, const Table &table,
                                         size_t valueCount) {
    const int identity = table.identityColumn();
    std::vector<int> columns = namedColumns(table, insert.columns);
    // Without a column list the identity column is left out. A table of three columns, one of them
    // identity, takes two values; three give the error that asks for a list. Zero values skip this
    // block, so DEFAULT VALUES keeps an empty list and passes the checks below.
    if (insert.columns.empty() && valueCount > 0) {
        columns = allColumns(table);
        std::erase(columns, identity);
        if (identity >= 0 && valueCount == table.columns.size())
            fail(Error::IdentityExplicitNeedsList, {table.name});
        if (valueCount != columns.size())
            fail(Error::ValuesDontMatchTable);
    }
    if (valueCount < columns.size())
        fail(insert.query ? Error::SelectListFewer : Error::InsertFewerValues);
    if (valueCount > columns.size())
        fail(insert.query ? Error::SelectListMore : Error::InsertMoreValues);
    const bool given = std::ranges::count(columns, identity);
    // An identity value must be given exactly when IDENTITY_INSERT is on for the table; either one
    // without the other is an error.
    if (identity >= 0 && given != surroundings.identityInsert(table))
        fail(given ? Error::IdentityInsertOff : Error::IdentityInsertMissing, {table.name});
    return columns;
}

Insert Binder::insertFrom(Query query, std::shared_ptr<const Table> table, const std::vector<int> &columns) {
    // Identity values are drawn after sorting, and a user function must not see the rows that arrive.
    const bool rowsFirst = !query.orderBy.empty() || plan.callsFunctions;
    Select select = std::move(wrapped(std::move(query), newNumber()).selects.front());
    // Materialized, the query is read to its end before the first row is inserted.
    select.from.front().materialized = rowsFirst;
    for (size_t i = 0; i < columns.size(); ++i)
        select.items[i] = fitted(select.items[i], table->columns[size_t(columns[i])].type, settings);
    // The row has to be built before the return statement moves the table away.
    Expressions row = wholeRow(*table, columns, select.items);
    return {.table = std::move(table), .rows = {std::move(row)}, .from = std::move(select.from)};
}

// The values fit their columns already; the others get their identity or default.
Expressions Binder::wholeRow(const Table &table, const std::vector<int> &columns, const Expressions &values) {
    Expressions row(table.columns.size());
    for (size_t i = 0; i < columns.size(); ++i)
        row[size_t(columns[i])] = values[i];
    for (size_t i = 0; i < row.size(); ++i) {
        const Column &column = table.columns[i];
        // Once set, the flag stays set, so a later insert into a table without an identity column
        // doesn't clear it.
        plan.givesIdentity = plan.givesIdentity || column.identity;
        // An empty place means that no value was given. The call is then complete, and the
        // continue keeps it from being wrapped in keep_identity, which is for given values.
        if (column.identity && !row[i]) {
            row[i] = call("next_identity", column.type, {integer(table.id)});
            continue;
        }
        if (!row[i])
            row[i] = fitted(defaultOf(column), column.type, settings);
        if (column.identity)
            row[i] = call("keep_identity", column.type, {integer(table.id), row[i]});
    }
    return row;
}

// DEFAULT counts only as the whole value; anything else is bound as an ordinary expression.
ExpressionPtr Binder::bindForColumn(const syntax::Expression &value, const Column &column) {
    return value.as<syntax::DefaultKeyword>() ? defaultOf(column) : bind(value);
}

ExpressionPtr Binder::defaultOf(const Column &column) {
    if (column.defaultText.isEmpty())
        return constant({}, column.type);
    // A default's text is independent of the statement that uses it. An UPDATE has its tables in
    // scope at this point, and names in the default must not be found there.
    const QScopedValueRollback<Scope *> withoutColumns(scope, nullptr);
    return bind(*syntax::parseExpression(column.defaultText));
}

} // namespace sqlserver
