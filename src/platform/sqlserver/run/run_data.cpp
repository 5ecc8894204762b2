// SELECT, INSERT, UPDATE and DELETE. The store may run work several times, so nothing outside the databases
// changes before it has returned.
#include "platform/sqlserver/run/interpreter.h"

#include "platform/ado/write_log.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/run/results.h"

#include <QScopedValueRollback>

namespace sqlserver {

// keyColumns is part of the plan's purpose as well as of the compilation, so a plan made without
// key columns is not taken for a run that wants them.
Interpreter::PlanPtr Interpreter::queryPlan(const syntax::Query &query, bool keyColumns) {
    return planFor(&query, {.keyColumns = keyColumns},
                   [&] { return compileQuery(query, *this, keyColumns); });
}

// The first SELECT and its first item decide which of the three forms the query has.
void Interpreter::perform(const syntax::Query &query) {
    const syntax::Select &first = query.selects.front();
    if (first.into)
        return selectIntoTable(query);
    if (first.items.front().kind == syntax::SelectItem::Kind::Assignment)
        return selectIntoVariables(query);
    // The result is built afresh inside the read and joins the answer after it, so a repeated read
    // leaves no second result.
    giveRows(store.read([&] {
        const PlanPtr plan = queryPlan(query, session.answer.keyColumns);
        Statement statement = start(*plan);
        return readResult(statement, plan->columns);
    }));
}

// The last row counts; without rows the variables stay as they are.
void Interpreter::selectIntoVariables(const syntax::Query &query) {
    PlanPtr plan;
    std::vector<Value> taken;
    const qint64 rowCount = reading([&] {
        plan = queryPlan(query);
        for (const int slot : plan->assigned)
            if (size_t(slot) >= frame.variables.size()) // one of the server's own
                fail(Error::SyntaxNear, {QStringLiteral("=")});
        // A plan with steps has values that depend on earlier assignments, so its rows must be
        // worked through one at a time.
        if (!plan->steps.empty())
            return assignRowByRow(*plan, taken);
        qint64 count = 0;
        for (Statement statement = start(*plan); statement.step(); ++count)
            taken = currentRow(statement);
        return count;
    });
    // The count decides, not `taken`, which is empty when a plain assignment finds no row.
    if (rowCount > 0)
        for (size_t i = 0; i < plan->assigned.size(); ++i)
            frame.variables[size_t(plan->assigned[i])] = std::move(taken[i]);
    giveCount(rowCount);
}

// "@sum = @sum + x": each value sees what was assigned before it.
qint64 Interpreter::assignRowByRow(const Plan &plan, std::vector<Value> &taken) {
    // Puts the variables back at the end of each attempt, so a repeated one starts from the same
    // values. With @sum = 10 and rows 1 and 2, the steps give 11 and 13, `taken` gets 13, and @sum
    // is 10 again until the caller stores the 13.
    const QScopedValueRollback asBefore(frame.variables);
    qint64 count = 0;
    for (Statement statement = start(plan); statement.step(); ++count) {
        const std::vector<Value> row = currentRow(statement);
        // The steps must run in order, because a later one may read what an earlier one has just
        // assigned.
        for (size_t i = 0; i < plan.steps.size(); ++i)
            frame.variables[size_t(plan.assigned[i])] = valueOf(plan.steps[i], row);
    }
    taken.clear();
    for (const int slot : plan.assigned)
        taken.push_back(frame.variables[size_t(slot)]);
    return count;
}

void Interpreter::selectIntoTable(const syntax::Query &query) {
    const ObjectName table = resolved(*query.selects.front().into);
    Plan plan;
    // The table must exist before compileInto() can compile the insertion into it. Both belong to
    // the same write as the rows.
    const qint64 rowCount = store.write([&] {
        session.catalog.createTable(table, columnsForInto(query, *this), {});
        plan = compileInto(query, *this);
        return insertRows(plan);
    });
    noteCreated(table);
    noteIdentity(plan, rowCount);
    giveCount(rowCount);
}

void Interpreter::perform(const syntax::Insert &insert) {
    PlanPtr plan;
    const qint64 rowCount = store.write([&] {
        plan = planFor(&insert, {}, [&] { return compileInsert(insert, *this); });
        return insertRows(*plan);
    });
    noteIdentity(*plan, rowCount);
    giveCount(rowCount);
}

void Interpreter::perform(const syntax::Update &update) {
    // The work sets the count and does not add to it, so a repeated run leaves the count of the
    // last one.
    qint64 rowCount = 0;
    session.catalog.updateRows(
        [&] { rowCount = change(*planFor(&update, {}, [&] { return compileUpdate(update, *this); })); });
    giveCount(rowCount);
}

void Interpreter::perform(const syntax::Delete &remove) {
    giveCount(store.write(
        [&] { return change(*planFor(&remove, {}, [&] { return compileDelete(remove, *this); }), true); }));
}

qint64 Interpreter::insertRows(const Plan &plan) {
    qint64 rowCount = 0;
    session.catalog.insertRows([&] { rowCount = change(plan); });
    return rowCount;
}

// Runs a changing plan and tells the write log, if there is one, what it touched. Single rows are
// noted when the store lists them and the table's key is the row number; otherwise the whole table
// is noted. An empty list notes nothing, whatever the key.
qint64 Interpreter::change(const Plan &plan, bool deletes) {
    constexpr size_t mostListed = 100;
    ado::WriteLog *log = session.answer.writes;
    Statement statement = start(plan);
    const auto rows = store.runListingRows(statement, mostListed);
    if (log && rows && (rows->empty() || keyIsRowNumber(*plan.written))) {
        for (const qint64 row : *rows)
            log->noteRow(plan.written->name, row, deletes);
    } else if (log) {
        log->noteTable(plan.written->name, deletes);
    }
    return store.rowsChanged();
}

// A statement that inserts no row leaves the last identity alone. One that inserts rows into a
// table without an identity sets it to null.
void Interpreter::noteIdentity(const Plan &plan, qint64 rowCount) {
    if (rowCount > 0)
        session.last.identity = scopeIdentity =
            plan.givesIdentity ? session.catalog.lastIdentity() : std::nullopt;
}

void Interpreter::giveRows(ado::Result result) {
    // The count must be read before the result is moved into the answer. With noCount the rows are
    // still given, without the number of rows affected.
    finished(result.rows->rowCount());
    if (!session.options.noCount)
        result.rowsAffected = result.rows->rowCount();
    session.answer.results.push_back(std::move(result));
}

void Interpreter::giveCount(qint64 rowCount) {
    finished(rowCount);
    // A function shares the session's answer with the statement that calls it, so its counts would
    // turn up among that statement's results.
    if (!session.options.noCount && routine->kind != Routine::Kind::Function)
        session.answer.results.push_back({.rowsAffected = rowCount});
}

} // namespace sqlserver
