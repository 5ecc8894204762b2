/*
 * Binds UPDATE and DELETE to a Change of one table. bindChange binds the sources, finds or adds
 * the table to change, and binds the condition. Where the rows have to be chosen before the first
 * one is changed, rowsToChange moves the sources, condition and new values into a query that
 * starts with the row number, and the change then finds its rows by that number. Otherwise the
 * condition and values apply to the table directly and no FROM is left.
 */
#include "platform/sqlserver/bind/binder.h"

#include <QScopedValueRollback>

#include <algorithm>

namespace sqlserver {

using namespace bound;

namespace {

constexpr SqlType rowNumber{ado::Type::BigInt}, bitType{ado::Type::Bit};

// The quotes belong to the name: without them SQLite would read the dollar sign as the start of a
// parameter.
constexpr char rowColumn[] = "\"$row\"";

// By default this is SQLite's own row number; rowColumn is the name it gets from
// showingRowNumbers.
ExpressionPtr rowOf(int source, const char *name = "_rowid_") {
    return make({.kind = Kind::Column, .type = rowNumber, .word = name, .number = source});
}

// SQLite hides the row numbers of the tables in a parenthesised join, so the changed one shows them as a
// column.
From showingRowNumbers(From from, int source) {
    // The walk goes down both sides and replaces just the leaf with the wanted number, so another
    // mention of the same table stays as it is.
    if (from.join) {
        from.left = std::make_shared<From>(showingRowNumbers(*from.left, source));
        from.right = std::make_shared<From>(showingRowNumbers(*from.right, source));
    } else if (from.source == source) {
        from.table = "(SELECT _rowid_ AS " + QByteArray(rowColumn) + ", * FROM " + from.table + ')';
    }
    return from;
}

int assignedColumn(const syntax::ColumnName &name, const Change &update) {
    const int column = update.table->columnAt(name.name);
    if (column < 0)
        fail(Error::InvalidColumn, {name.name});
    // The checks run before the new value is bound, and the last one compares with the assignments
    // made so far, so a repeated column fails at its second mention.
    if (update.table->columns[size_t(column)].identity)
        fail(Error::ColumnNotUpdatable, {name.name});
    if (std::ranges::count(update.assignments, column, &std::pair<int, ExpressionPtr>::first))
        fail(Error::ColumnSpecifiedTwice, {name.name});
    return column;
}

} // namespace

// By its alias, else as the only mention of the table, else as its mention without an alias.
const Source *Binder::targetAmongSources(const syntax::ObjectName &target) const {
    const ObjectName name = resolve(target);
    std::vector<const Source *> mentions;
    for (const Source &source : scope->sources) {
        // Only a target written without database and schema can be an alias, and such a match ends
        // the search at once, ahead of the mentions collected so far.
        if (target.database.isEmpty() && target.schema.isEmpty() &&
            sameName(source.exposedName(), target.name))
            return &source;
        if (sameName(source.name.name, name.name) && sameName(source.name.database, name.database))
            mentions.push_back(&source);
    }
    // Null tells bindChange that the table isn't in FROM and has to be added.
    if (mentions.size() <= 1)
        return mentions.empty() ? nullptr : mentions.front();
    const auto plain =
        std::ranges::find_if(mentions, [](const Source *source) { return source->alias.isEmpty(); });
    // "UPDATE t ... FROM t AS a JOIN t AS b" ends here: neither mention can be preferred.
    if (plain == mentions.end())
        fail(Error::AmbiguousTable, {target.name});
    return *plain;
}

// "from" of the result holds all tables, the changed one among them.
Change Binder::bindChange(const syntax::ObjectName &target, const syntax::TableSources &from,
                          const syntax::ExpressionPtr &where) {
    Change change{.from = bindFrom(from)};
    const Source *source = targetAmongSources(target);
    if (!source) {
        // Joined to the others by no condition but WHERE, which is bound further down so that it
        // can name this table too.
        change.from.push_back(bindSource(syntax::NamedTable{.name = target}));
        source = &scope->sources.back();
    }
    change.table = writableTable(*source);
    change.source = source->id;
    if (where)
        change.where = bind(*where);
    return change;
}

// SQLite changes row after row, so a sub-select or function that reads the table would see it half changed.
// Nor has it a place for joins with the changed table, or for TOP.
bool Binder::needsRowsFirst(const Change &change, const std::optional<syntax::Top> &top) const {
    // The target itself accounts for one entry in tablesNamed, so a second one means that
    // something else reads the table. The answer is complete only once the condition and new
    // values are bound.
    return top || scope->sources.size() > 1 || plan.callsFunctions ||
           std::ranges::count(tablesNamed, change.table->source) > 1;
}

// Moves the tables, the condition and the new values into a query, whose first column tells the row.
Query Binder::rowsToChange(Change &change, const std::optional<syntax::Top> &top) {
    // This takes the number the table had in FROM, so it must come before change.source is
    // replaced below.
    Select select{.items = {rowOf(change.source, rowColumn)}, .where = change.where};
    for (From &from : std::exchange(change.from, {}))
        select.from.push_back(showingRowNumbers(std::move(from), change.source));
    // The row number is item 0, so the value of assignment i is item i + 1.
    for (const auto &assignment : change.assignments)
        select.items.push_back(assignment.second);
    select.limit = bindTop(top, select);
    // The old number now belongs to the table inside the query. The table being changed needs
    // another, or its row number would be mixed up with the inner one.
    change.source = newNumber();
    Query query;
    for (const ExpressionPtr &item : select.items)
        query.columns.push_back({.type = item->type, .nullable = item->nullable});
    query.selects.push_back(std::move(select));
    return query;
}

Change Binder::bindUpdate(const syntax::Update &update) {
    Scope own{.id = newNumber()};
    const QScopedValueRollback<Scope *> inside(scope, &own);
    Change change = bindChange(update.target, update.from, update.where);
    obey(update.hints, change.table->database);
    const Table &table = *change.table;
    own.clause = Scope::Clause::Set;
    for (const syntax::Assignment &assignment : update.assignments) {
        const syntax::ColumnName &name = assignment.column;
        // The column may be prefixed with the table's name or its alias, but with nothing else.
        if (!name.table.isEmpty() && !sameName(name.table, table.name) &&
            !sameName(name.table, own.source(change.source)->alias))
            fail(Error::UnboundIdentifier, {dotted({name.database, name.schema, name.table, name.name})});
        const int column = assignedColumn(name, change);
        change.assignments.emplace_back(column,
                                        bindForColumn(*assignment.value, table.columns[size_t(column)]));
    }

    // With two assignments the wrapped select has the items row, first value, second value. The
    // assignments then read the last two, and the condition compares the row number with the
    // first.
    if (needsRowsFirst(change, update.top)) {
        Select rows = std::move(wrapped(rowsToChange(change, update.top), newNumber()).selects.front());
        for (size_t i = 0; i < change.assignments.size(); ++i)
            change.assignments[i].second = rows.items[i + 1];
        change.from = std::move(rows.from);
        change.where = infix("=", bitType, {rowOf(change.source), rows.items.front()});
    } else {
        change.from.clear();
    }
    // Fitting comes last so that it covers both ways: the values as bound and those read back from
    // the query.
    for (auto &[column, value] : change.assignments)
        value = fitted(value, table.columns[size_t(column)].type, settings);
    return change;
}

Change Binder::bindDelete(const syntax::Delete &remove) {
    Scope own{.id = newNumber()};
    const QScopedValueRollback<Scope *> inside(scope, &own);
    Change change = bindChange(remove.target, remove.from, remove.where);
    obey(remove.hints, change.table->database);
    if (needsRowsFirst(change, remove.top)) {
        // Without assignments the query has the row number as its only column, as IN requires. A
        // row that a join finds twice is still deleted once.
        const QueryPtr rows = std::make_shared<Query>(rowsToChange(change, remove.top));
        change.where =
            make({.kind = Kind::InQuery, .type = bitType, .operands = {rowOf(change.source)}, .query = rows});
    }
    // Either the query has taken the sources already, or the target was the only one.
    change.from.clear();
    return change;
}

} // namespace sqlserver
