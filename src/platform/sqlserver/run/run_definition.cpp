// Databases, views, procedures and functions, and DROP.
#include "platform/sqlserver/run/interpreter.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// They steer the files and the log of a real server. SINGLE_USER needs no work either: it is set in order to
// drop a database, and the store does that while others have it open.
const QStringList optionsWithoutEffect{u"AUTO_CLOSE"_s,  u"AUTO_SHRINK"_s, u"RECOVERY"_s,
                                       u"SINGLE_USER"_s, u"MULTI_USER"_s,  u"COMPATIBILITY_LEVEL"_s,
                                       u"READ_WRITE"_s,  u"ONLINE"_s,      u"READ_COMMITTED_SNAPSHOT"_s};

// What is neither a view nor a procedure counts as a scalar function, so tables and databases must
// be sorted out before the call.
Module::Kind moduleKindOf(syntax::ObjectKind kind) {
    if (kind == syntax::ObjectKind::View)
        return Module::Kind::View;
    return kind == syntax::ObjectKind::Procedure ? Module::Kind::Procedure : Module::Kind::ScalarFunction;
}

} // namespace

void Interpreter::perform(const syntax::CreateDatabase &create) {
    session.catalog.createDatabase(create.name, create.collation);
    finished(0);
}

void Interpreter::perform(const syntax::AlterDatabase &alter) {
    // The database is looked up first, so an unknown name is reported even when the option is
    // unsupported too. An accepted option changes nothing.
    if (!store.hasDatabase(alter.name))
        fail(Error::UnknownDatabase, {alter.name});
    if (!optionsWithoutEffect.contains(alter.option))
        fail(Error::NotSupported, {u"the database option '%1'"_s.arg(alter.option)});
    finished(0);
}

void Interpreter::dropDatabase(const QString &name, bool ifExists) {
    if (ifExists && !store.hasDatabase(name))
        return;
    // The session's current database cannot be dropped. For master this check steps aside and
    // leaves the decision to the catalog.
    if (name.compare(session.settings.database, Qt::CaseInsensitive) == 0 && name.toLower() != u"master")
        fail(Error::DatabaseInUse, {name});
    session.catalog.dropDatabase(name);
}

void Interpreter::perform(const syntax::Drop &drop) {
    for (const syntax::ObjectName &written : drop.names) {
        if (drop.kind == syntax::ObjectKind::Database) {
            dropDatabase(written.name, drop.ifExists);
            continue;
        }
        const ObjectName name = resolved(written);
        // The names are dropped one by one, each in a write of its own: in DROP TABLE a, b the
        // work for a is done before b can fail. The IF EXISTS test shares the write with the drop,
        // so both see the same state.
        store.write([&] {
            if (drop.ifExists && !session.catalog.table(name) && !session.catalog.module(name))
                return;
            if (drop.kind == syntax::ObjectKind::Table)
                session.catalog.dropTable(name);
            else
                session.catalog.dropModule(name, moduleKindOf(drop.kind));
        });
    }
    finished(0);
}

// The temporary Routine is made for the checks of its constructor alone. It takes the running
// batch's script, so the CREATE must be the first statement there. A view is left out, since that
// constructor accepts procedures and functions only. What is stored is the text, which
// RoutineCache::find() parses when the routine is called.
template <typename Definition>
void Interpreter::define(const Definition &definition, Module::Kind kind,
                         const std::vector<Column> &columns) {
    // Variables are checked now; the names in a routine only when it runs.
    if (kind != Module::Kind::View)
        Routine(routine->script, session.settings.database, definition.name.name);
    if (definition.alter)
        session.catalog.alterModule(resolved(definition.name), kind, definition.definition, columns);
    else
        session.catalog.createModule(resolved(definition.name), kind, definition.definition, columns);
    finished(0);
}

void Interpreter::perform(const syntax::CreateView &create) {
    // The columns are worked out in a read that has ended before define() changes the catalog.
    define(create, Module::Kind::View, store.read([&] { return columnsOfView(create, *this); }));
}

void Interpreter::perform(const syntax::CreateProcedure &create) { define(create, Module::Kind::Procedure); }
void Interpreter::perform(const syntax::CreateFunction &create) {
    define(create, Module::Kind::ScalarFunction);
}

} // namespace sqlserver
