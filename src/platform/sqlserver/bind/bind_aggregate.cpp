/*
 * Binds aggregates, ranking functions and OVER windows, and checks the columns of grouped queries.
 * bindAggregate() picks the result type and the SQLite function, then aggregate() either passes
 * the call to overWindow() or finds the query that owns it and marks that query as having
 * aggregates. The owner's id is stored in the node's number, and both the test for nested
 * aggregates and checkGrouped() rely on it. bindRanking() goes straight to overWindow(), because a
 * ranking has no meaning without a window.
 */
#include "platform/sqlserver/bind/arithmetic.h"
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/catalog/type_facts.h"

#include <algorithm>

namespace sqlserver {

using namespace bound;
using ado::Type;

namespace {

// Unknown: values of this type can't be added up.
SqlType typeOfSum(const SqlType &type) {
    // Smaller whole types are summed as Int, and only BigInt keeps its width. Bit is left out here
    // and falls through to Unknown.
    if (isWhole(type.type) && type.type != Type::Bit)
        return {type.type == Type::BigInt ? Type::BigInt : Type::Int};
    if (isMoney(type.type))
        return {Type::Money};
    if (isFloating(type.type))
        return {Type::Float};
    // The sum of a numeric(10, 2) is a numeric(38, 2): more digits in front, the same decimals.
    if (type.type == Type::Numeric)
        return {Type::Numeric, 38, type.scale};
    return {};
}

// An aggregate takes the rows of the innermost query whose columns it reads.
Scope *ownerOf(const Expressions &arguments, Scope *innermost) {
    for (Scope *scope = innermost; scope; scope = scope->outer)
        if (std::ranges::any_of(arguments,
                                [&](const ExpressionPtr &value) { return scope->isReadBy(value); }))
            return scope;
    // Arguments without columns, as in SUM(1), belong to the query they stand in. This is null
    // when there is no query at all.
    return innermost;
}

const ExpressionPtr &uncollated(const ExpressionPtr &value) {
    return value->kind == Kind::Collated ? value->operands[0] : value;
}

} // namespace

ExpressionPtr Binder::bindAggregate(const QString &name, const syntax::FunctionCall &call) {
    const bool counts = name.startsWith(u"COUNT");
    const SqlType countType{name == u"COUNT_BIG" ? Type::BigInt : Type::Int};
    if (counts && call.allRows)
        return aggregate("count", countType, {}, call);
    checkArgumentCount(call, 1, 1);
    const ExpressionPtr value = bind(*call.arguments.front());
    // DISTINCT compares the values, so they need their collation; a plain count only asks whether
    // they are NULL.
    if (counts)
        return aggregate("count", countType, {call.distinct ? collated(value) : value}, call);

    const bool picks = name == u"MIN" || name == u"MAX";
    // MIN and MAX return one of the values and keep their type, while SUM and AVG take the type of
    // the sum. Both ways refuse Bit.
    SqlType type = picks ? definite(value->type) : typeOfSum(definite(value->type));
    if (type.type == Type::Unknown || type.type == Type::Bit)
        fail(Error::InvalidOperand, {nameOf(value->type), name.toLower()});
    if (picks)
        return aggregate(name == u"MIN" ? "min" : "max", type, {collated(value)}, call);
    if (name == u"SUM")
        return finished(aggregate("sum", type, {value}, call));
    // Other types don't use SQLite's avg(), which gives a floating result. They divide sum by
    // count, so the average of the ints 1 and 2 is 3 / 2 = 1. Both calls get the same `call`, so
    // DISTINCT and OVER apply to the two alike.
    if (isFloating(type.type))
        return aggregate("avg", type, {value}, call);
    // Without rows this is NULL / 0, which to SQLite is NULL.
    const ExpressionPtr mean = infix(
        "/", type,
        {finished(aggregate("sum", type, {value}, call)), aggregate("count", countType, {value}, call)});
    if (type.type != Type::Numeric)
        return mean;
    // An average has at least six decimals: scale 2 becomes 6, scale 8 stays 8.
    type.scale = std::max(type.scale, 6);
    return bound::call("cut_to_scale", type, {mean, integer(type.scale)});
}

ExpressionPtr Binder::aggregate(const char *function, const SqlType &type, Expressions arguments,
                                const syntax::FunctionCall &call) {
    Expression result{.kind = Kind::Aggregate,
                      .type = type,
                      .word = function,
                      .operands = arguments,
                      .distinct = call.distinct};
    // A windowed aggregate leaves before an owner is sought: it doesn't group the query, so
    // hasAggregates must not be set for it.
    if (call.over)
        return overWindow(make(std::move(result)), *call.over);

    Scope *owner = ownerOf(arguments, scope);
    if (!owner || owner->clause == Scope::Clause::Where)
        fail(Error::AggregateInWhere);
    if (owner->clause == Scope::Clause::GroupBy || owner->clause == Scope::Clause::Set)
        fail(owner->clause == Scope::Clause::Set ? Error::AggregateInSet : Error::AggregateInGroupBy);
    // Only an aggregate of the same owner is nested. One that belongs to another query is a single
    // value here and may be an argument.
    const auto isOwn = [&](const Expression &node) {
        return node.kind == Kind::Aggregate && node.number == owner->id;
    };
    if (!arguments.empty() && contains(arguments.front(), isOwn))
        fail(Error::NestedAggregate);
    owner->hasAggregates = true;
    result.number = owner->id;
    // An aggregate owned by an outer query is wrapped in a subquery without FROM, whose select
    // list is the place SQLite accepts.
    if (owner == scope)
        return make(std::move(result));
    // SQLite takes an outer query's aggregate only in a select list.
    return subquery({.selects = {{.items = {make(std::move(result))}}}});
}

ExpressionPtr Binder::bindRanking(const QString &name, const syntax::FunctionCall &call) {
    const int count = name == u"NTILE" ? 1 : 0;
    checkArgumentCount(call, count, count);
    if (!call.over)
        fail(Error::WindowMissing, {call.name.name});
    if (call.over->orderBy.empty())
        fail(Error::WindowNeedsOrder, {call.name.name});
    const SqlType type{Type::BigInt};
    Expressions arguments;
    if (count)
        arguments.push_back(converted(bind(*call.arguments.front()), type, settings));
    return overWindow(bound::call(name.toLatin1().constData(), type, std::move(arguments)), *call.over);
}

ExpressionPtr Binder::overWindow(ExpressionPtr function, const syntax::Window &window) {
    if (!scope || scope->clause != Scope::Clause::Items)
        fail(Error::WindowMisplaced);
    // The operands are the function, then the partition terms, then the order terms; `number` says
    // where the last begin. PARTITION BY a, b ORDER BY c gives number 2 and the operands function,
    // a, b, c.
    Expression result{.kind = Kind::Window, .type = function->type, .number = int(window.partitionBy.size())};
    result.operands.push_back(std::move(function));
    for (const syntax::ExpressionPtr &term : window.partitionBy)
        result.operands.push_back(collated(bind(*term)));
    for (const syntax::OrderItem &term : window.orderBy)
        result.operands.push_back(directed(collated(bind(*term.value)), term.descending));
    return make(std::move(result));
}

// SQLite would take such a column from any row of the group.
void Binder::checkGrouped(const Select &select, const ExpressionPtr &expression, Error error) const {
    // Returning false stops the walk below a node, so columns inside an own aggregate or a grouped
    // expression aren't looked at.
    walk(expression, [&](const Expression &node) {
        if (node.kind == Kind::Aggregate && node.number == scope->id)
            return false;
        // Terms are compared without collation and last step. The walk passes through such
        // wrappers in the expression too, and so reaches the bare form that matches.
        for (const ExpressionPtr &term : select.groupBy)
            if (same(node, *unfinished(uncollated(term))))
                return false;
        const Source *source = node.kind == Kind::Column ? scope->source(node.number) : nullptr;
        // Reaching a source's column here means that neither a group term nor an aggregate covers
        // it.
        if (source)
            fail(error, {dotted({source->name.name.isEmpty() ? source->alias : source->name.name,
                                 source->columnName(node.column)})});
        return true;
    });
}

} // namespace sqlserver
