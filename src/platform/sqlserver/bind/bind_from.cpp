/*
 * Turns the sources of a FROM clause into bound From nodes and adds each table, view or derived
 * table to the current scope, where later clauses look up their columns. A written name is first
 * completed with a database and then sought in the catalog. A view is parsed and bound on the spot
 * as a query, so to its reader it looks like a derived table. Joins recurse into both sides before
 * they bind their ON condition, because that condition may name tables from either side. Each
 * table or view that is found also leaves its database in the plan.
 */
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/catalog/catalog.h"
#include "platform/sqlserver/syntax/parser.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace sqlserver {

using namespace bound;

namespace {

constexpr int deepestView = 32; // the server's limit; it also ends a view that reads itself

// A temporary name ends up in tempdb whatever database or schema was written with it. Otherwise a
// missing database is filled in and a missing schema keeps ObjectName's default: with database
// "shop", "sales.t" becomes shop, sales, t.
ObjectName resolveIn(const QString &database, const syntax::ObjectName &name) {
    ObjectName resolved{.database = name.database.isEmpty() ? database : name.database, .name = name.name};
    if (name.isTemporary())
        resolved.database = u"tempdb"_s;
    else if (!name.schema.isEmpty())
        resolved.schema = name.schema;
    return resolved;
}

// Each column of a query that stands for a table needs a name of its own.
void nameColumns(Query &query, const std::vector<QString> &names, const QString &table) {
    std::vector<Output> &columns = query.columns;
    // Names are given for all columns or for none. Two names for three columns fail with
    // MoreColumnsThanNames, three names for two columns with FewerColumnsThanNames.
    if (!names.empty() && names.size() != columns.size())
        fail(names.size() < columns.size() ? Error::MoreColumnsThanNames : Error::FewerColumnsThanNames,
             {table});
    for (size_t i = 0; i < columns.size(); ++i) {
        if (!names.empty())
            columns[i].name = names[i];
        if (columns[i].name.isEmpty())
            fail(Error::NoColumnName, {QString::number(i + 1), table});
        for (size_t before = 0; before < i; ++before)
            if (sameName(columns[before].name, columns[i].name))
                fail(Error::ColumnNameTwice, {columns[i].name, table});
    }
}

From fromOf(const Source &source) {
    return {.source = source.id,
            .table = source.table ? source.table->source : QByteArray(),
            .query = source.query};
}

} // namespace

ObjectName resolveName(const syntax::ObjectName &name, const Settings &settings) {
    return resolveIn(settings.database, name);
}

ObjectName Binder::resolve(const syntax::ObjectName &written) const { return resolveIn(database, written); }

// The version is read from the catalog only when a database is first met; later mentions get the
// same entry, so the plan holds one version for each database.
Plan::Database &Binder::dependOn(const QString &name) {
    for (Plan::Database &known : plan.databases)
        if (sameName(known.name, name))
            return known;
    return plan.databases.emplace_back(Plan::Database{name, surroundings.catalog().version(name)});
}

// Readers never wait for more than a commit, so NOLOCK has nothing to change.
void Binder::obey(const syntax::TableHints &hints, const QString &name) {
    if (hints.writeLock)
        dependOn(name).locked = true;
}

Query Binder::bindView(const syntax::CreateView &view) {
    // The body of a view must not see the tables of the statement that names it, so it is bound
    // with no scope around it.
    const QScopedValueRollback<Scope *> alone(scope, nullptr);
    // The depth is raised before it is compared, so a depth of 32 still passes and 33 fails. The
    // rollback lowers it again on every way out, so views side by side don't add up.
    const QScopedValueRollback<int> deeper(viewDepth, viewDepth + 1);
    if (viewDepth > deepestView)
        fail(Error::NestingTooDeep);
    Query query = bindQuery(*view.query);
    nameColumns(query, view.columnNames, view.name.name);
    return query;
}

// Tables are tried before views, and the result has either a table or a query, not both. The
// source is not in the scope yet; a caller that wants its columns found has to add it.
Source Binder::findSource(const syntax::ObjectName &written) {
    Source source{.id = newNumber(), .name = resolve(written)};
    source.table = surroundings.catalog().table(source.name);
    if (source.table) {
        dependOn(source.name.database);
        // Each mention gets an entry of its own, also one inside a view or sub-select;
        // needsRowsFirst counts them to see whether a changed table is read elsewhere.
        tablesNamed.push_back(source.table->source);
        return source;
    }
    const std::shared_ptr<const Module> module = surroundings.catalog().module(source.name);
    if (!module || module->kind != Module::Kind::View)
        fail(Error::InvalidObject, {dotted({written.database, written.schema, written.name})});
    dependOn(source.name.database);
    // Names in the view's text that lack a database belong to the view's database, not the
    // caller's: "b.dbo.v" used from database a reads its "t" from b.
    const QScopedValueRollback<QString> itsOwn(database, source.name.database);
    const std::shared_ptr<const syntax::Script> script = syntax::parseBatch(module->text);
    // The module's text has to begin with the CREATE VIEW statement itself, since std::get throws
    // for any other kind.
    source.query =
        std::make_shared<Query>(bindView(std::get<syntax::CreateView>(script->statements.front()->node)));
    return source;
}

std::shared_ptr<const Table> Binder::writableTable(const Source &source) const {
    if (!source.table)
        fail(Error::NotSupported,
             {u"changing rows through the view or derived table '%1'"_s.arg(source.exposedName())});
    if (!source.table->writable)
        fail(Error::CatalogChanged);
    return source.table;
}

std::vector<From> Binder::bindFrom(const syntax::TableSources &sources) {
    std::vector<From> list;
    for (const syntax::TableSourcePtr &source : sources)
        list.push_back(bindSource(*source));
    return list;
}

From Binder::bindSource(const syntax::TableSource &source) {
    return std::visit([this](const auto &node) { return bindSource(node); }, source.node);
}

From Binder::bindSource(const syntax::NamedTable &named) {
    Source source = findSource(named.name);
    source.alias = named.alias;
    // The hints need the source's resolved database, so this comes before the source is moved into
    // the scope.
    obey(named.hints, source.name.database);
    scope->add(std::move(source));
    return fromOf(scope->sources.back());
}

From Binder::bindSource(const syntax::DerivedTable &derived) {
    Source source{.id = newNumber(), .alias = derived.alias};
    {
        // A derived table may not read its neighbours in the same FROM, only what lies outside the
        // whole query. The scope has to be back in place before the source is added below, hence
        // the inner block.
        const QScopedValueRollback<Scope *> withoutNeighbours(scope, scope->outer);
        Query query = bindQuery(*derived.query);
        nameColumns(query, derived.columnNames, derived.alias);
        source.query = std::make_shared<Query>(std::move(query));
    }
    scope->add(std::move(source));
    return fromOf(scope->sources.back());
}

From Binder::bindSource(const syntax::Join &join) {
    using enum syntax::JoinKind;
    // In the order of JoinKind. SQLite's own CROSS JOIN would fix the order of the tables.
    constexpr const char *words[] = {" JOIN ", " LEFT JOIN ", " RIGHT JOIN ", " FULL JOIN ", " JOIN "};
    From from{.join = words[int(join.kind)], .keepsRight = join.kind == Right || join.kind == Full};
    // Both sides append to the same list, so its size before, between and after them marks who is
    // who: for "a LEFT JOIN b" alone, first is 0 and firstRight is 1.
    const size_t first = scope->sources.size();
    from.left = std::make_shared<From>(bindSource(*join.left));
    const size_t firstRight = scope->sources.size();
    from.right = std::make_shared<From>(bindSource(*join.right));
    // A side is optional when the join can fill it with NULLs: the right one for LEFT, the left
    // one for RIGHT, both for FULL. The flag is only ever set here, so what an inner join marked
    // stays marked.
    for (size_t i = first; i < scope->sources.size(); ++i)
        if (i < firstRight ? from.keepsRight : join.kind == Left || join.kind == Full)
            scope->sources[i].optional = true;
    if (join.on) {
        // ON sees only the tables of its own join. In "FROM a, b JOIN c ON ..." first is 1, which
        // keeps a out of sight.
        const QScopedValueRollback<size_t> ownTables(scope->firstVisible, first);
        from.on = bind(*join.on);
    }
    return from;
}

} // namespace sqlserver
