// Calls of procedures, texts and functions.
#include "platform/sqlserver/run/interpreter.h"

#include "platform/sqlserver/functions/convert.h"

#include <QScopedValueRollback>

namespace sqlserver {

namespace {

// Level 32 may still run; a call that would reach 33 fails.
constexpr int deepestNesting = 32;

// While a routine runs it counts as a level, and its names are looked up in its own database.
class Entered {
public:
    // A routine without a database, such as a text, stays in the current one. If the constructor
    // throws, the members already made are still destroyed, so level and database go back to what
    // they were.
    Entered(SessionState &session, const Routine &routine)
        : nesting(session.nesting, session.nesting + 1),
          database(session.settings.database,
                   routine.database.isEmpty() ? session.settings.database : routine.database) {
        if (session.nesting > deepestNesting)
            fail(Error::NestingTooDeep);
    }

private:
    QScopedValueRollback<int> nesting;
    QScopedValueRollback<QString> database;
};

// The position is checked for a named argument too, so surplus arguments are reported as too many
// before their names are looked at.
size_t placeOf(const syntax::Execute::Argument &argument, size_t position, const Routine &called,
               const QString &name) {
    if (position >= called.parameters.size())
        fail(Error::TooManyArguments, {name});
    if (argument.name.isEmpty())
        return position;
    const int slot = called.slotOf(argument.name);
    // slotOf() finds local variables as well. With two parameters and a local @t, naming @t gives
    // slot 2, which is no parameter.
    if (slot < 0 || size_t(slot) >= called.parameters.size())
        fail(Error::UnknownParameter, {argument.name, name});
    return size_t(slot);
}

} // namespace

void Interpreter::callFunction(SessionState &session, FunctionCall &call) {
    // Argument 0 is the number that RoutineCache::find() gave, and the function's own arguments
    // follow: argument 1 goes to slot 0.
    Interpreter callee(session, session.routines.stored(call.integer(0)));
    for (int argument = 1; argument < call.argumentCount(); ++argument)
        callee.frame.variables.at(size_t(argument - 1)) = call.value(argument);
    const Entered entered(session, *callee.routine);
    // The function's statements set the row count and the like, which the calling statement must
    // not see changed.
    const QScopedValueRollback callersOutcome(session.last);
    session.store.checkDeadline();
    callee.run();
    call.give(callee.returned);
}

void Interpreter::perform(const syntax::Execute &execute) {
    // This status of 0 stands after a system procedure, and after a procedure that returns null. A
    // function's null is passed on as it is.
    Typed result{Value::ofInteger(0), {ado::Type::Int}};
    if (!callSystemProcedure(execute)) {
        // A procedure is looked for before a scalar function. Both lookups need the read, the call
        // itself comes after it.
        const std::optional<qint64> number = store.read([&] {
            const ObjectName name = resolved(execute.procedure);
            const std::optional<qint64> procedure = session.routines.find(name, Module::Kind::Procedure);
            return procedure ? procedure : session.routines.find(name, Module::Kind::ScalarFunction);
        });
        if (!number) {
            QStringList parts{execute.procedure.database, execute.procedure.schema, execute.procedure.name};
            // Parts that were not written are dropped, so the message says "dbo.p" and not
            // ".dbo.p".
            parts.removeAll(QString());
            fail(Error::UnknownProcedure, {parts.join(u'.')});
        }
        Interpreter callee(session, session.routines.stored(*number));
        // A procedure's status is never null.
        if (Value given = call(callee, callee.routine->name, execute.arguments);
            !given.isNull() || callee.routine->kind == Routine::Kind::Function)
            result = {std::move(given), callee.routine->returns};
    }
    if (!execute.resultVariable.isEmpty())
        assign(execute.resultVariable, result);
}

// The text runs as a batch of its own and does not see the caller's variables: one that it uses
// without declaring fails when the batch is built.
void Interpreter::perform(const syntax::ExecuteText &execute) {
    Interpreter(session, session.routines.batch(textOf(*execute.text), session.options.quotedIdentifiers))
        .runNested();
}

// Gives what the callee returns.
Value Interpreter::call(Interpreter &callee, const QString &name, Arguments arguments) {
    const std::vector<size_t> places = passArguments(callee, name, arguments);
    const int transactions = session.transaction.count();
    callee.runNested();
    // Outputs are taken after the callee has ended without an error; if it throws, the caller's
    // variables keep their values.
    for (size_t i = 0; i < arguments.size(); ++i)
        if (arguments[i].output)
            takeOutput(*arguments[i].value,
                       {callee.frame.variables[places[i]], callee.routine->parameters[places[i]].type});
    // The outputs have already reached the caller when this fails.
    if (session.transaction.count() != transactions)
        fail(Error::TransactionCountChanged,
             {QString::number(transactions), QString::number(session.transaction.count())});
    return callee.returned;
}

// Gives the place of each argument among the parameters.
std::vector<size_t> Interpreter::passArguments(Interpreter &callee, const QString &name,
                                               Arguments arguments) {
    const auto parameters = callee.routine->parameters;
    std::vector<const syntax::Execute::Argument *> given(parameters.size());
    std::vector<size_t> places;
    for (const syntax::Execute::Argument &argument : arguments) {
        const size_t position = places.size();
        // Looking at the argument just before is enough, since the earlier ones have passed the
        // same test. In "1, @b = 2, 3" the third follows a named one and is reported as number 3.
        if (position > 0 && argument.name.isEmpty() && !arguments[position - 1].name.isEmpty())
            fail(Error::ArgumentNeedsName, {QString::number(position + 1)});
        const size_t place = places.emplace_back(placeOf(argument, position, *callee.routine, name));
        // exchange() enters the argument and at once tells whether the place was already taken, by
        // position or by name.
        if (std::exchange(given[place], &argument))
            fail(Error::ArgumentGivenTwice, {parameters[place].name});
        if (argument.output && !parameters[place].output)
            fail(Error::NotAnOutput, {parameters[place].name});
    }
    // The second pass fills the callee's variables. An argument is evaluated by the caller, whose
    // variables it may name, but a default value by the callee. The keyword DEFAULT counts as no
    // argument, so it fails where the parameter has no default.
    for (size_t place = 0; place < parameters.size(); ++place) {
        const syntax::RoutineParameter &parameter = parameters[place];
        if (given[place] && !given[place]->value->as<syntax::DefaultKeyword>())
            callee.frame.variables[place] = evaluate(*given[place]->value, parameter.type).value;
        else if (parameter.defaultValue)
            callee.frame.variables[place] = callee.evaluate(*parameter.defaultValue, parameter.type).value;
        else
            fail(Error::ParameterMissing, {name, parameter.name});
    }
    return places;
}

// The target must be a variable or a parameter marker. A marker of unknown type takes on the type
// of the value; for others the value is converted to the marker's type.
void Interpreter::takeOutput(const syntax::Expression &target, const Typed &value) {
    if (const auto *named = target.as<syntax::VariableName>())
        return assign(named->name, value);
    const auto index = size_t(target.as<syntax::ParameterMarker>()->index);
    SqlType &type = frame.markerTypes.at(index);
    if (type.type == ado::Type::Unknown)
        type = value.type;
    frame.markers[index] = convert(value.value, value.type, type, 0, session.settings);
}

// What a procedure or a text sets, and the temporary tables that it makes, end with it.
void Interpreter::runNested() {
    const Entered entered(session, *routine);
    const QScopedValueRollback options(session.options);
    const QScopedValueRollback dateOrder(session.settings.dateOrder);
    const QScopedValueRollback firstWeekday(session.settings.firstWeekday);
    store.checkDeadline();
    // The tables go on both ways out, and after a database error the same error travels on to the
    // caller.
    try {
        run();
    } catch (const DatabaseError &) {
        dropTemporaryTables();
        throw;
    }
    dropTemporaryTables();
}

void Interpreter::dropTemporaryTables() {
    for (const ObjectName &table : temporaryTables)
        store.write([&] {
            // The routine may have dropped the table itself, which must not count as an error
            // here.
            if (session.catalog.table(table))
                session.catalog.dropTable(table);
        });
}

} // namespace sqlserver
