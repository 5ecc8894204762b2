/*
 * Runs the procedures that the server has built in. callSystemProcedure() compares names without
 * regard to case: sp_executesql goes its own way through executeSql(), which runs a text as a
 * batch, and the others are rows of a table with a parameter list and a function. The list is
 * compiled as the parameters of an empty batch, so that passArguments() can match the call's
 * arguments to them, and the function gets the values as texts.
 */
#include "platform/sqlserver/run/interpreter.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// The arguments stand in the order of the parameter list in the table below: 2 is @objtype. A
// change to one needs a change to the other.
void rename(SessionState &session, const QString &database, const QStringList &arguments) {
    session.catalog.rename(database, arguments[0], arguments[1], arguments[2].toUpper());
}

// A file is neither closed nor shrunk by itself, so these options change nothing.
void setDatabaseOption(SessionState &session, const QString &, const QStringList &arguments) {
    // The database is checked first, so an unknown one is reported even if the option isn't
    // supported either. The value of the option is not looked at.
    if (!session.store.hasDatabase(arguments[0]))
        fail(Error::UnknownDatabase, {arguments[0]});
    static const QStringList withoutEffect{u"autoclose"_s, u"autoshrink"_s, u"trunc. log on chkpt."_s};
    if (!withoutEffect.contains(arguments[1], Qt::CaseInsensitive))
        fail(Error::NotSupported, {u"the database option '%1'"_s.arg(arguments[1])});
}

struct SystemProcedure {
    QStringView name;
    QStringView parameters; // all of them texts
    void (*run)(SessionState &session, const QString &database, const QStringList &arguments);
};

// New procedure: a row here.
constexpr SystemProcedure systemProcedures[] = {
    {u"sp_rename", u"@objname nvarchar(1035), @newname nvarchar(128), @objtype varchar(13) = NULL", rename},
    {u"sp_dboption", u"@dbname nvarchar(128), @optname varchar(35), @optvalue varchar(10)",
     setDatabaseOption},
};

} // namespace

// False: it is none of the server's own.
bool Interpreter::callSystemProcedure(const syntax::Execute &execute) {
    const QString &name = execute.procedure.name;
    if (name.compare(u"sp_executesql", Qt::CaseInsensitive) == 0) {
        executeSql(execute);
        return true;
    }
    for (const SystemProcedure &procedure : systemProcedures) {
        if (name.compare(procedure.name, Qt::CaseInsensitive) != 0)
            continue;
        // This interpreter runs nothing; its frame only receives the arguments.
        Interpreter callee(session, session.routines.batch({}, true, procedure.parameters.toString()));
        passArguments(callee, name, execute.arguments);
        QStringList arguments;
        for (const Value &value : callee.frame.variables)
            arguments << QString::fromUtf8(value.bytes);
        // The function works in the database that the procedure's name resolves to, which need not
        // be the current one.
        procedure.run(session, resolved(execute.procedure).database, arguments);
        finished(0);
        return true;
    }
    return false;
}

// sp_executesql text [, declarations, arguments...]
void Interpreter::executeSql(const syntax::Execute &execute) {
    const Arguments arguments = execute.arguments;
    if (arguments.empty())
        fail(Error::ParameterMissing, {execute.procedure.name, u"@statement"_s});
    // With 'SELECT @a', '@a int', 5 the first two are text and declarations, and subspan(2) passes
    // on the 5. With the text alone subspan(1) is empty.
    const bool declares = arguments.size() > 1;
    // The text and the declarations are evaluated here, with the caller's variables; the callee
    // sees only what is passed to it.
    Interpreter callee(session,
                       session.routines.batch(textOf(*arguments[0].value), session.options.quotedIdentifiers,
                                              declares ? textOf(*arguments[1].value) : QString()));
    // The text runs in the database of the procedure's name. The caller's own comes back at the
    // end, also after an error, so a USE inside the text doesn't outlast it.
    const QScopedValueRollback database(session.settings.database,
                                        store.databaseName(resolved(execute.procedure).database));
    call(callee, execute.procedure.name, arguments.subspan(declares ? 2 : 1));
}

} // namespace sqlserver
