/*
 * Compiles a statement into a Plan: a Binder turns the syntax tree into a bound one and notes
 * dependencies in the plan, then a generator writes the SQLite text from it. The writing
 * statements share compileWriting(), while queries also get their columns and, for SELECT @a = x,
 * the slots and steps of the assignment. Values and conditions end in setValue(). The two
 * functions that give a list of columns bind for the result's shape alone and drop the plan.
 */
#include "platform/sqlserver/bind/compile.h"

#include "platform/sqlserver/bind/assignment_steps.h"
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/bind/result_columns.h"
#include "platform/sqlserver/generate/generate.h"

#include <algorithm>

namespace sqlserver {

namespace {

void setText(Plan &plan, SqliteText text) {
    plan.sql = std::move(text.sql);
    plan.inputs = std::move(text.inputs);
}

void setColumns(Plan &plan, const bound::Query &query) {
    plan.columns = resultColumns(query);
    // Types are appended, so call this once for a plan. A bare NULL has the type Unknown and is
    // announced as INT by definite().
    for (const bound::Output &output : query.columns)
        plan.types.push_back(definite(output.type));
}

void setValue(Plan &plan, const bound::ExpressionPtr &value) {
    setText(plan, generateValue(value));
    setColumns(plan, {.columns = {{.type = value->type}}});
    if (value->kind == bound::Kind::Constant)
        plan.constant = value->constant;
    plan.copiesInput = value->kind == bound::Kind::Input;
}

void prepareAssignments(const syntax::Select &written, bound::Query &query, Binder &binder, Plan &plan) {
    std::vector<SqlType> types;
    for (const syntax::SelectItem &item : written.items) {
        const Input variable = binder.variable(item.name);
        plan.assigned.push_back(variable.slot);
        types.push_back(variable.type);
    }
    // Comes before the steps are taken, so that they already work with values of the variables'
    // types, and before generateQuery(), which must see the changed query.
    binder.convertColumns(query, types);
    // With a UNION no steps are made, and Plan::steps stays empty.
    if (query.selects.size() > 1)
        return;
    // A step is a plan of its own, so it gets the databases and the flag for user functions that
    // the binder noted for the whole query.
    for (const bound::ExpressionPtr &value : takeAssignmentSteps(query, plan.assigned))
        setValue(
            plan.steps.emplace_back(Plan{.databases = plan.databases, .callsFunctions = plan.callsFunctions}),
            value);
}

template <typename Statement, typename Bound>
Plan compileWriting(const Statement &statement, Surroundings &surroundings,
                    Bound (Binder::*bind)(const Statement &), SqliteText (*generate)(const Bound &)) {
    Plan plan{.writes = true};
    Binder binder(surroundings, plan);
    const Bound bound = (binder.*bind)(statement);
    setText(plan, generate(bound));
    plan.written = bound.table;
    return plan;
}

} // namespace

Plan compileQuery(const syntax::Query &query, Surroundings &surroundings, bool keyColumns) {
    const syntax::Select &first = query.selects.front();
    // The first item decides for the whole list.
    const bool assigns = first.items.front().kind == syntax::SelectItem::Kind::Assignment;
    Plan plan;
    Binder binder(surroundings, plan);
    bound::Query bound = binder.bindQuery(
        query, {.keyColumns = keyColumns && !assigns, .orderShows = true, .assigns = assigns});
    if (assigns)
        prepareAssignments(first, bound, binder, plan);
    setText(plan, generateQuery(bound));
    setColumns(plan, bound);
    return plan;
}

Plan compileInsert(const syntax::Insert &insert, Surroundings &surroundings) {
    return compileWriting(insert, surroundings, &Binder::bindInsert, generateInsert);
}

Plan compileInto(const syntax::Query &query, Surroundings &surroundings) {
    return compileWriting(query, surroundings, &Binder::bindInto, generateInsert);
}

Plan compileUpdate(const syntax::Update &update, Surroundings &surroundings) {
    return compileWriting(update, surroundings, &Binder::bindUpdate, generateUpdate);
}

Plan compileDelete(const syntax::Delete &remove, Surroundings &surroundings) {
    return compileWriting(remove, surroundings, &Binder::bindDelete, generateDelete);
}

std::vector<Column> columnsForInto(const syntax::Query &query, Surroundings &surroundings) {
    Plan unused;
    // The plan is dropped, but binding still throws the query's errors. An item that is left
    // without a name, such as a + 1, ends in NameMissing.
    std::vector<Column> columns = tableColumns(Binder(surroundings, unused).bindQuery(query));
    if (std::ranges::any_of(columns, [](const Column &column) { return column.name.isEmpty(); }))
        fail(Error::NameMissing);
    return columns;
}

std::vector<Column> columnsOfView(const syntax::CreateView &view, Surroundings &surroundings) {
    Plan unused;
    return tableColumns(Binder(surroundings, unused).bindView(view));
}

Plan compileValue(const syntax::Expression &value, const std::optional<SqlType> &type,
                  Surroundings &surroundings) {
    Plan plan;
    const bound::ExpressionPtr bound = Binder(surroundings, plan).bind(value);
    // converted() refuses what needs an explicit CAST; without a type, the value keeps its own.
    setValue(plan, type ? converted(bound, *type, surroundings.settings()) : bound);
    return plan;
}

Plan compileCondition(const syntax::Expression &condition, Surroundings &surroundings) {
    Plan plan;
    bound::ExpressionPtr test = Binder(surroundings, plan).bind(condition);
    // As a value SQLite computes both sides of AND and OR; "IF @b <> 0 AND @a / @b > 1" needs it to stop
    // early.
    if (test->kind != bound::Kind::Constant)
        test = bound::make({.kind = bound::Kind::Case,
                            .type = test->type,
                            .operands = {test, bound::integer(1), bound::integer(0)}});
    // A constant test stays a Constant, so that setValue() can fill Plan::constant, and it may be
    // NULL. Any other test has become a CASE, whose ELSE turns NULL into 0: @a > 1 gives 0 when @a
    // is NULL.
    setValue(plan, test);
    return plan;
}

} // namespace sqlserver
