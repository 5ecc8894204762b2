/*
 * Binds a SELECT or a union of them to a Query, which holds the bound selects and the columns that
 * the outside sees. bindSingle opens a scope and goes through FROM, WHERE, grouping, items, ORDER
 * BY and TOP in that order, since later steps look at what earlier ones left in the scope or the
 * select. Items and columns run side by side, but ORDER BY and GROUP BY may append items without a
 * column; such a query is wrapped in another that shows only the columns. A union binds its
 * SELECTs the same way and then brings each column to one type.
 */
#include "platform/sqlserver/bind/binder.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

using namespace bound;
using ado::Type;

namespace {

// Columns and items grow together here, which keeps them at the same places. Code that needs an
// item nobody should see pushes to the items alone.
void addItem(Query &query, ExpressionPtr value, Output output) {
    output.type = value->type;
    output.nullable = value->nullable;
    query.columns.push_back(std::move(output));
    query.selects.front().items.push_back(std::move(value));
}

void addColumn(Query &query, const Source &source, int column, bool hidden = false) {
    addItem(query, source.column(column),
            {.name = source.columnName(column), .origin = source.origin(column), .hidden = hidden});
}

// DISTINCT and UNION compare the items themselves, so the collation has to be part of each item.
void collateItems(Select &select) {
    for (ExpressionPtr &item : select.items)
        item = collated(item);
}

} // namespace

// The options reach a single SELECT only; a union is bound without them.
Query Binder::bindQuery(const syntax::Query &query, const QueryOptions &options) {
    return query.selects.size() == 1 ? bindSingle(query.selects.front(), query.orderBy, options)
                                     : bindUnion(query);
}

Query Binder::bindSingle(const syntax::Select &written, const std::vector<syntax::OrderItem> &orderBy,
                         const QueryOptions &options) {
    Scope own{.outer = scope, .id = newNumber()};
    // Declared after own, so the pointer is put back before the scope it points to is gone.
    const QScopedValueRollback<Scope *> inside(scope, &own);
    Query query{.selects = {Select{.distinct = written.distinct, .from = bindFrom(written.from)}}};
    Select &select = query.selects.front();
    if (written.where)
        select.where = bind(*written.where);
    bindGrouping(written, select);

    own.clause = Scope::Clause::Items;
    for (const syntax::SelectItem &item : written.items)
        bindItem(item, query);
    // The items must be bound first, because a term may point at one by position or name. Where
    // the query assigns, terms are sorted by value and not by position.
    bindOrder(orderBy, query, !options.assigns);
    // This has to follow ORDER BY: an aggregate may stand there alone, and its terms are checked
    // against the groups too.
    finishGrouping(query);
    if (select.distinct)
        collateItems(select);
    // Hidden key columns would also change what DISTINCT and GROUP BY tell apart, so such a query
    // gets none.
    if (select.distinct || select.grouped) // such a row is no row of a table
        std::ranges::for_each(query.columns, [](Output &column) { column.origin = {}; });
    else if (options.keyColumns)
        addKeyColumns(query);
    // TOP with PERCENT counts the rows of a copy of the select, so everything but the limit has to
    // be in place by now.
    select.limit = bindTop(written.top, select);
    // With TOP the order decides which rows are returned, not just how they are arranged, so it
    // counts even if the caller doesn't ask for it.
    if (orderBy.empty() && (options.orderShows || select.limit))
        orderAsStored(query);

    // ORDER BY and GROUP BY may have added items for their own use.
    return select.items.size() > query.columns.size() ? wrapped(std::move(query), newNumber()) : query;
}

void Binder::bindItem(const syntax::SelectItem &item, Query &query) {
    if (item.kind != syntax::SelectItem::Kind::AllColumns) {
        const ExpressionPtr value = bind(*item.value);
        Output output;
        // Only a bare column passes on its name and origin; "a + 1" has neither unless it is given
        // a name. A column that belongs to an outer query keeps its name but gets no origin here.
        if (const auto *column = item.value->as<syntax::ColumnName>()) {
            output.name = column->name;
            if (const Source *source = scope->source(value->number))
                output.origin = source->origin(value->column);
        }
        if (!item.name.isEmpty())
            output.name = item.name;
        return addItem(query, value, std::move(output));
    }
    const syntax::ObjectName &table = item.table;
    // If the count is unchanged after the loop, no source matched: either there is no FROM at all,
    // or the prefix before the star is unknown.
    const size_t before = query.columns.size();
    for (const Source &source : scope->sources)
        if (table.name.isEmpty() || source.answersTo(table.database, table.schema, table.name))
            for (int column = 0; column < source.columnCount(); ++column)
                addColumn(query, source, column);
    if (query.columns.size() == before)
        fail(table.name.isEmpty() ? Error::NoTableToSelectFrom : Error::UnknownPrefix,
             {dotted({table.database, table.schema, table.name})});
}

void Binder::bindGrouping(const syntax::Select &written, Select &select) {
    scope->clause = Scope::Clause::GroupBy;
    for (const syntax::ExpressionPtr &term : written.groupBy) {
        const ExpressionPtr value = bind(*term);
        // A term that reads nothing of this query, such as a constant, is refused.
        if (!scope->isReadBy(value))
            fail(Error::GroupByExpression);
        select.groupBy.push_back(collated(value));
    }
    scope->clause = Scope::Clause::Having;
    if (written.having)
        select.having = bind(*written.having);
}

void Binder::finishGrouping(Query &query) {
    Select &select = query.selects.front();
    // Aggregates in the items, HAVING and ORDER BY all count, so this is only known once they are
    // bound. HAVING alone also makes one group.
    select.grouped = scope->hasAggregates || select.having || !select.groupBy.empty();
    if (!select.grouped)
        return;
    checkGrouped(select, select.having, Error::HavingNotGrouped);
    for (const ExpressionPtr &item : select.items)
        checkGrouped(select, item, Error::ColumnNotGrouped);
    for (const ExpressionPtr &term : query.orderBy)
        checkGrouped(select, term, Error::OrderNotGrouped);

    // SQLite's GROUP BY doesn't see the queries around it; its select list does.
    for (ExpressionPtr &term : select.groupBy) {
        if (!scope->isOuterReadBy(term))
            continue;
        // The item added below would take part in telling rows apart.
        if (select.distinct)
            fail(Error::NotSupported, {u"DISTINCT with a GROUP BY on a column of an outer query"_s});
        select.items.push_back(term);
        // The term becomes the position of the new item: after two items it is the third, and
        // GROUP BY says 3. bindSingle later hides that item by wrapping the query.
        term = integer(std::ssize(select.items));
    }

    // Without GROUP BY, SQLite makes one group of all rows only if the select list has an aggregate.
    const auto isOwn = [&](const Expression &node) {
        // An aggregate carries the number of the scope it belongs to, so one that belongs to
        // another query doesn't count.
        return node.kind == Kind::Aggregate && node.number == scope->id;
    };
    if (!select.groupBy.empty() ||
        std::ranges::any_of(select.items, [&](auto &item) { return contains(item, isOwn); }))
        return;
    ExpressionPtr &first = select.items.front();
    const ExpressionPtr count = make({.kind = Kind::Aggregate, .word = "count", .number = scope->id});
    // Both results of the CASE are the old item, so its value stays the same whatever the count
    // is. The count is there only to make SQLite form the group, as in "SELECT 1 FROM t HAVING
    // COUNT(*) > 0".
    first = make({.kind = Kind::Case, .type = first->type, .operands = {count, first, first}});
}

void Binder::addKeyColumns(Query &query) const {
    // With several sources the key of one doesn't identify a row of the result.
    if (scope->sources.size() != 1)
        return;
    const Source &source = scope->sources.front();
    const Index *key = source.table && source.table->writable ? source.table->key() : nullptr;
    if (!key)
        return;
    for (const IndexColumn &part : key->columns) {
        const auto shows = [&](const Output &output) {
            return output.origin.table && output.origin.column == part.column;
        };
        // For a key of a and b, "SELECT a" gets b as a hidden column; a isn't repeated.
        if (std::ranges::none_of(query.columns, shows))
            addColumn(query, source, part.column, true);
    }
}

// Null means that there is no limit.
ExpressionPtr Binder::bindTop(const std::optional<syntax::Top> &top, const Select &select) {
    if (!top)
        return nullptr;
    // The count is worked out once for the query, so it may not name columns.
    const QScopedValueRollback<Scope *> withoutColumns(scope, nullptr);
    const SqlType rows{Type::BigInt};
    const ExpressionPtr count =
        converted(bind(*top->count), top->percent ? SqlType{Type::Float} : rows, settings);
    const bool known = count->kind == Kind::Constant && !count->nullable;
    // TOP (10) is used as it stands. A variable, a NULL or a negative number is left to top_rows
    // when the statement runs.
    if (!top->percent)
        return known && count->constant.integer >= 0 ? count : call("top_rows", rows, {count});
    if (known && count->constant.real == 100)
        return nullptr;
    // The copy keeps its conditions, groups and DISTINCT, and wrapping it makes the count one of
    // result rows, not of table rows.
    Query all = wrapped({.selects = {select}}, newNumber());
    all.selects.front().items = {make({.kind = Kind::Aggregate, .type = rows, .word = "count"})};
    return call("top_percent", rows, {count, subquery(std::move(all))});
}

Query Binder::bindUnion(const syntax::Query &written) {
    Query query;
    for (const syntax::Select &select : written.selects) {
        Query part = bindSingle(select, {}, {});
        // The first SELECT names the columns of the union; the others only have to have as many.
        if (query.selects.empty())
            query.columns = std::move(part.columns);
        else if (part.columns.size() != query.columns.size())
            fail(Error::UnionColumnCount);
        query.selects.push_back(std::move(part.selects.front()));
        query.selects.back().unionAll = select.joined == syntax::SetOperator::UnionAll;
    }
    for (size_t column = 0; column < query.columns.size(); ++column) {
        Expressions values;
        for (const Select &select : query.selects)
            values.push_back(select.items[column]);
        values = unified(std::move(values));
        for (size_t i = 0; i < values.size(); ++i)
            query.selects[i].items[column] = values[i];
        Output &output = query.columns[column];
        // Only the name survives from the first SELECT. The origin is dropped, as a value may come
        // from any of the tables, and one nullable part makes the column nullable.
        output = {output.name, values.front()->type, std::ranges::any_of(values, &Expression::nullable)};
    }
    // This waits until the types are unified, so the collation goes on the values that are
    // compared.
    std::ranges::for_each(query.selects, collateItems);
    bindUnionOrder(written, query);
    return query;
}

// There must be no more types than columns, as each one is used as a place among the items.
void Binder::convertColumns(Query &query, const std::vector<SqlType> &types) {
    if (std::ranges::equal(query.columns, types, {}, &Output::type))
        return;
    // Sorting and telling rows apart go by the values as they were.
    const auto pointsAtItem = [&](const ExpressionPtr &term) {
        const Expression *node = term.get();
        while (node->kind == Kind::Descending || node->kind == Kind::Collated)
            node = node->operands[0].get();
        // bindOrder leaves out terms that are constants, so a constant found under the wrappers is
        // the position of an item.
        return node->kind == Kind::Constant;
    };
    // Converted in place, 1.2 and 1.4 would both be 1 as integers and DISTINCT would merge them.
    // Wrapped, the inner query still tells them apart and only the outer items are converted.
    if (query.selects.size() > 1 || query.selects.front().distinct ||
        std::ranges::any_of(query.orderBy, pointsAtItem))
        query = wrapped(std::move(query), newNumber());
    for (size_t i = 0; i < types.size(); ++i) {
        ExpressionPtr &item = query.selects.front().items[i];
        item = converted(item, types[i], settings);
        // Name and type are kept; origin and the other properties fall back to their defaults.
        query.columns[i] = {query.columns[i].name, types[i]};
    }
}

} // namespace sqlserver
