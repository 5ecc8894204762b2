/*
 * Evaluates expressions and conditions through compiled plans, and decides when a kept plan may be
 * used again. While a plan is compiled, variable() and parameter() give each input a slot number
 * and a type but no value; input() and start() turn the slot into the current value when the plan
 * runs. So one plan serves many runs with different values. What was fixed at compile time, such
 * as the date order or the state of the databases, is recorded by keep() and compared by holds().
 */
#include "platform/sqlserver/run/interpreter.h"

#include "platform/sqlserver/run/system_variables.h"

#include <algorithm>

namespace sqlserver {

namespace {

// The slots of a plan's inputs: variables from 0, then these.
constexpr int firstSystemSlot = 1 << 24;
// Slot 2 is the third variable, 16777218 (2^24 + 2) the third system variable and 33554432 the
// first marker. Slots below 0 count through the row that the caller gives.
constexpr int firstMarkerSlot = 1 << 25;

// A database that no longer exists counts as changed; any other error goes on to the caller.
bool isUnchanged(Catalog &catalog, const Plan::Database &database) {
    try {
        return catalog.version(database.name) == database.version;
    } catch (const DatabaseError &error) {
        if (error.nativeCode != int(Error::UnknownDatabase))
            throw;
        return false; // compiling again names the object that is missing
    }
}

} // namespace

bool Interpreter::holds(KeptPlan &kept, const KeptPlan::Purpose &purpose) {
    if (!kept.plan || kept.purpose != purpose || kept.dateOrder != session.settings.dateOrder)
        return false;
    // Between two runs of a batch, the current database and the types of its markers can differ,
    // and both were fixed when it was compiled. Plans of other routines are not compared by them.
    if (routine->kind == Routine::Kind::Batch &&
        (kept.database != session.settings.database || kept.markerTypes != frame.markerTypes))
        return false;
    // IDENTITY_INSERT matters only to plans that write; the others survive a change of it.
    if (kept.plan->writes && kept.identityInsert != session.options.identityInsert)
        return false;
    // The store's epoch spares the look at each database: if it is the one of the last check, the
    // versions need no comparing. Otherwise all of them are compared, and the new epoch is noted
    // only if none has changed.
    if (kept.checkedInEpoch == store.epoch())
        return true;
    for (const Plan::Database &database : kept.plan->databases)
        if (!isUnchanged(session.catalog, database))
            return false;
    kept.checkedInEpoch = store.epoch();
    return true;
}

void Interpreter::keep(KeptPlan &kept, Plan plan, const KeptPlan::Purpose &purpose) {
    kept = {.plan = std::make_shared<const Plan>(std::move(plan)),
            .purpose = purpose,
            .database = session.settings.database,
            .dateOrder = session.settings.dateOrder,
            .identityInsert = session.options.identityInsert,
            .markerTypes = frame.markerTypes,
            .checkedInEpoch = store.epoch()};
}

// row: what the plan's inputs below 0 stand for.
Statement Interpreter::start(const Plan &plan, std::span<const Value> row) {
    // Normally only the databases that the plan marks are locked. An isolation level that holds
    // reads adds the others, and the locks are taken before the statement is prepared.
    const bool locksAll = session.options.holdsReads && store.inTransaction();
    for (const Plan::Database &database : plan.databases)
        if (database.locked || locksAll)
            store.lockForWriting(database.name);
    Statement statement = store.prepare(plan.sql);
    int place = 0;
    // Places count from 1, in the order of plan.inputs. Slot -1 is row[0] and slot -3 is row[2].
    for (const int slot : plan.inputs) {
        if (slot < 0)
            statement.bind(++place, row[size_t(-1 - slot)]);
        else if (slot < firstSystemSlot)
            statement.bind(++place, frame.variables[size_t(slot)]);
        else
            statement.bind(++place, input(slot));
    }
    return statement;
}

Value Interpreter::input(int slot) const {
    // The highest range has to be tested first, because a marker's slot is also above
    // firstSystemSlot.
    if (slot >= firstMarkerSlot)
        return frame.markers[size_t(slot - firstMarkerSlot)];
    if (slot >= firstSystemSlot)
        return systemVariable(slot - firstSystemSlot).read({session, scopeIdentity});
    return frame.variables[size_t(slot)];
}

Value Interpreter::valueOf(const Plan &plan, std::span<const Value> row) {
    if (plan.constant)
        return *plan.constant;
    // A bare variable or marker is answered without a statement. A slot below 0 can't go this way,
    // since input() doesn't know the row.
    if (plan.copiesInput && plan.inputs.front() >= 0)
        return input(plan.inputs.front());
    Statement statement = start(plan, row);
    // A query without a row gives null, as a scalar subquery does.
    return statement.step() ? statement.value(0) : Value::null();
}

// With a type the expression is compiled to give that type; without one the result has the type of
// the plan's first column.
Interpreter::Typed Interpreter::evaluate(const syntax::Expression &value,
                                         const std::optional<SqlType> &type) {
    return reading([&] {
        const PlanPtr plan =
            planFor(&value, {.type = type}, [&] { return compileValue(value, type, *this); });
        return Typed{valueOf(*plan), type ? *type : plan->types.front()};
    });
}

QString Interpreter::textOf(const syntax::Expression &value) {
    return QString::fromUtf8(evaluate(value, SqlType{ado::Type::NVarCharMax}).value.bytes);
}

qint64 Interpreter::integerOf(const syntax::Expression &value) {
    return evaluate(value, SqlType{ado::Type::Int}).value.integer;
}

bool Interpreter::isTrue(const syntax::Expression &condition) {
    const bool answer = reading([&] {
        const PlanPtr plan = planFor(&condition, {}, [&] { return compileCondition(condition, *this); });
        // Only 1 is true.
        return valueOf(*plan).integer == 1;
    });
    finished(0);
    return answer;
}

// The routine's own variables come first. Nothing found gives an empty result, and the error is
// left to the caller.
std::optional<Input> Interpreter::variable(const QString &name) {
    if (const int slot = routine->slotOf(name); slot >= 0)
        return Input{slot, routine->variables[size_t(slot)].type};
    if (const int number = findSystemVariable(name); number >= 0)
        return Input{firstSystemSlot + number, systemVariable(number).type};
    return {};
}

Input Interpreter::parameter(int index) {
    if (size_t(index) >= frame.markerTypes.size())
        fail(Error::MarkerWithoutValue);
    return {firstMarkerSlot + index, frame.markerTypes[size_t(index)]};
}

// The defaults are plain pointers into the stored routine, so the result must not outlive it.
std::optional<UserFunction> Interpreter::function(const ObjectName &name) {
    const std::optional<qint64> number = session.routines.find(name, Module::Kind::ScalarFunction);
    if (!number)
        return {};
    const Routine &called = *session.routines.stored(*number);
    UserFunction found{.id = *number, .returns = called.returns};
    for (const syntax::RoutineParameter &parameter : called.parameters)
        found.parameters.push_back({parameter.type, parameter.defaultValue.get()});
    return found;
}

bool Interpreter::identityInsert(const Table &table) {
    // The id is compared as well as the name, so a table created anew under the old name with
    // another id doesn't inherit the setting.
    return session.options.identityInsert == Options::IdentityTable{table.database, table.name, table.id};
}

} // namespace sqlserver
