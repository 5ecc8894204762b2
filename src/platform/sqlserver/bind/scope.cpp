/*
 * Finds what the names in a statement refer to. A Source stands for either a table or a query, and
 * its methods ask the one that is set. A Scope gathers sources through add(), which refuses
 * clashing names, and findColumn() searches the scopes from the inside out. The column expressions
 * it returns carry the id of their source, by which isReadBy() later tells whose columns an
 * expression uses.
 */
#include "platform/sqlserver/bind/scope.h"

#include "platform/sqlserver/errors.h"

#include <algorithm>
#include <span>

namespace sqlserver {

using namespace bound;

// An empty part in the middle keeps its dot: "db", "", "T", "C" give "db..T.C".
QString dotted(std::initializer_list<QString> parts) {
    QString text;
    for (const QString &part : parts)
        text += text.isEmpty() ? part : u'.' + part;
    return text;
}

bool Source::answersTo(const QString &database, const QString &schema, const QString &table) const {
    if (!sameName(table, exposedName()))
        return false;
    // An alias that differs from the table's name hides database and schema: after FROM dbo.T AS
    // x, x matches but dbo.x does not. With dbo.T AS T the qualifiers are still compared below.
    if (!alias.isEmpty() && !sameName(alias, name.name))
        return database.isEmpty() && schema.isEmpty();
    return (database.isEmpty() || sameName(database, name.database)) &&
           (schema.isEmpty() || sameName(schema, name.schema));
}

int Source::columnCount() const { return int(table ? table->columns.size() : query->columns.size()); }

int Source::columnAt(const QString &column) const {
    if (table)
        return table->columnAt(column);
    // If a derived table has the same name twice, the first column is found.
    for (int i = 0; i < columnCount(); ++i)
        if (sameName(columnName(i), column))
            return i;
    return -1;
}

const QString &Source::columnName(int column) const {
    return table ? table->columns[size_t(column)].name : query->columns[size_t(column)].name;
}

// In an optional source even a column declared NOT NULL may be null, since the outer join can
// leave its whole row out.
ExpressionPtr Source::column(int column) const {
    if (!table) {
        const Output &output = query->columns[size_t(column)];
        return columnOf(id, column, {.type = output.type, .nullable = output.nullable || optional});
    }
    const Column &declared = table->columns[size_t(column)];
    return make({.kind = Kind::Column,
                 .type = declared.type,
                 .word = quotedName(declared.name),
                 .number = id,
                 .column = column,
                 .nullable = declared.nullable || optional,
                 .stored = table->writable});
}

// A derived table passes on the origin of its inner query, so a column can be traced through
// several levels; the source id is then that of the inner mention. What can't be written to has no
// origin.
Origin Source::origin(int column) const {
    if (!table)
        return query->columns[size_t(column)].origin;
    return table->writable ? Origin{table, column, id} : Origin{};
}

void Scope::add(Source source) {
    for (const Source &other : sources) {
        if (!sameName(other.exposedName(), source.exposedName()))
            continue;
        // With an alias on either side the same exposed name is enough for an error. Without one,
        // dbo.T and x.T may stand side by side, because their schemas tell them apart.
        if (!source.alias.isEmpty() || !other.alias.isEmpty())
            fail(Error::AliasTwice, {source.exposedName()});
        if (sameName(other.name.database, source.name.database) &&
            sameName(other.name.schema, source.name.schema))
            fail(Error::SameExposedNames, {source.name.name, other.name.name});
    }
    sources.push_back(std::move(source));
}

// The pointer leads into the vector, so it holds only until the next add().
const Source *Scope::source(int id) const {
    const auto found = std::ranges::find(sources, id, &Source::id);
    return found == sources.end() ? nullptr : &*found;
}

bool Scope::isReadBy(const ExpressionPtr &expression) const {
    return contains(expression, [this](const Expression &node) {
        return node.kind == Kind::Column && source(node.number);
    });
}

// Leaves out this scope's own sources and climbs until there is no outer scope.
bool Scope::isOuterReadBy(const ExpressionPtr &expression) const {
    return outer && (outer->isReadBy(expression) || outer->isOuterReadBy(expression));
}

ExpressionPtr findColumn(const Scope *scope, const syntax::ColumnName &name) {
    const bool qualified = !name.table.isEmpty();
    for (; scope; scope = scope->outer) {
        ExpressionPtr found;
        bool tableFound = false;
        for (const Source &source : std::span(scope->sources).subspan(scope->firstVisible)) {
            if (qualified && !source.answersTo(name.database, name.schema, name.table))
                continue;
            tableFound = true;
            const int column = source.columnAt(name.name);
            if (column < 0)
                continue;
            // Only matches within one scope are ambiguous. A match further in hides those further
            // out, which are never looked at.
            if (found)
                fail(Error::AmbiguousColumn, {name.name});
            found = source.column(column);
        }
        if (found)
            return found;
        // A qualified name whose table is here but lacks the column ends the search, even if an
        // outer scope has a table of that name with such a column. An unqualified name goes on
        // outwards.
        if (qualified && tableFound)
            fail(Error::InvalidColumn, {name.name});
    }
    if (qualified)
        fail(Error::UnboundIdentifier, {dotted({name.database, name.schema, name.table, name.name})});
    fail(Error::InvalidColumn, {name.name});
}

} // namespace sqlserver
