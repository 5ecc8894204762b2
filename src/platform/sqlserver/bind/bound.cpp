/*
 * Builds the nodes of a bound statement and looks through them. The small makers fill an
 * Expression and hand it to make(), which freezes it behind a shared pointer to const, so nodes
 * may be shared between trees and a change means a new node. The walk functions call one another
 * through expressions, sub-selects and joins, and contains() rests on them; same() compares two
 * trees.
 */
#include "platform/sqlserver/bind/bound.h"

#include <algorithm>

namespace sqlserver::bound {

namespace {

void walk(const Query &query, const Visitor &visit);

void walk(const Expressions &expressions, const Visitor &visit) {
    for (const ExpressionPtr &expression : expressions)
        bound::walk(expression, visit);
}

void walk(const From &from, const Visitor &visit) {
    if (from.query)
        walk(*from.query, visit);
    if (!from.join)
        return;
    walk(*from.left, visit);
    walk(*from.right, visit);
    bound::walk(from.on, visit);
}

void walk(const Query &query, const Visitor &visit) {
    for (const Select &select : query.selects) {
        walk(select.items, visit);
        for (const From &from : select.from)
            walk(from, visit);
        walk(Expressions{select.where, select.having, select.limit}, visit);
        walk(select.groupBy, visit);
    }
    walk(query.orderBy, visit);
}

// Sameness of the written value and not SQL's equality: two NULLs are the same, the integer 1 and
// the real 1.0 are not.
bool same(const Value &a, const Value &b) {
    return a.kind == b.kind && a.integer == b.integer && a.real == b.real && a.bytes == b.bytes;
}

} // namespace

// False means not known: TOP 1 and TOP 0 are constants up to 1 and give true, but TOP (@n) is no
// constant and gives false, if the query has a FROM and isn't aggregated as a whole.
bool Select::givesOneRow() const {
    return from.empty() || (grouped && groupBy.empty()) ||
           (limit && limit->kind == Kind::Constant && limit->constant.integer <= 1);
}

ExpressionPtr make(Expression expression) {
    return std::make_shared<const Expression>(std::move(expression));
}

ExpressionPtr constant(Value value, const SqlType &type) {
    const bool null = value.isNull();
    return make({.type = type, .constant = std::move(value), .nullable = null});
}

ExpressionPtr integer(qint64 value) { return constant(Value::ofInteger(value), {ado::Type::Int}); }

ExpressionPtr text(const QString &value) {
    return constant(Value::ofText(value.toUtf8()), {ado::Type::NVarChar, int(value.size())});
}

ExpressionPtr call(const char *function, const SqlType &type, Expressions arguments) {
    return make({.kind = Kind::Call, .type = type, .word = function, .operands = std::move(arguments)});
}

ExpressionPtr infix(const char *word, const SqlType &type, Expressions operands) {
    return make({.kind = Kind::Infix, .type = type, .word = word, .operands = std::move(operands)});
}

ExpressionPtr prefix(const char *word, const SqlType &type, ExpressionPtr operand) {
    return make({.kind = Kind::Prefix, .type = type, .word = word, .operands = {std::move(operand)}});
}

ExpressionPtr directed(ExpressionPtr term, bool descending) {
    if (!descending)
        return term;
    return make({.kind = Kind::Descending, .operands = {std::move(term)}});
}

ExpressionPtr subquery(Query query) {
    // Read before the move empties the query. There must be a SELECT with at least one item.
    const SqlType type = query.selects.front().items.front()->type;
    return make({.kind = Kind::Subquery, .type = type, .query = std::make_shared<Query>(std::move(query))});
}

// Changes the label and not the value, so the value must already be right for the new type; cast()
// makes sure of that first. The copy shares its operands with the original.
ExpressionPtr retyped(const ExpressionPtr &value, const SqlType &type) {
    if (value->type == type)
        return value;
    Expression copy = *value;
    copy.type = type;
    return make(std::move(copy));
}

ExpressionPtr columnOf(int source, int column, const Output &output) {
    return make({.kind = Kind::Column,
                 .type = output.type,
                 .word = 'c' + QByteArray::number(column),
                 .number = source,
                 .column = column,
                 .nullable = output.nullable});
}

// The columns are copied before the query is moved into FROM. The items point to c0, c1 and so on
// by position, and `hidden` and `origin` come along unchanged.
Query wrapped(Query query, int source) {
    Query outer{.selects = {Select()}, .columns = query.columns};
    Select &select = outer.selects.front();
    for (const Output &output : outer.columns)
        select.items.push_back(columnOf(source, int(select.items.size()), output));
    select.from.push_back({.source = source, .query = std::make_shared<Query>(std::move(query))});
    return outer;
}

// Types aren't compared. Sub-selects are the same only when they are one object, so two that are
// written alike count as different.
bool same(const Expression &a, const Expression &b) {
    if (a.kind != b.kind || a.number != b.number || a.word != b.word || a.distinct != b.distinct ||
        a.query != b.query || !same(a.constant, b.constant))
        return false;
    return std::ranges::equal(a.operands, b.operands,
                              [](const ExpressionPtr &x, const ExpressionPtr &y) { return same(*x, *y); });
}

void walk(const ExpressionPtr &expression, const Visitor &visit) {
    if (!expression || !visit(*expression))
        return;
    walk(expression->operands, visit);
    if (expression->query)
        walk(*expression->query, visit);
}

bool contains(const ExpressionPtr &expression, const std::function<bool(const Expression &)> &matches) {
    bool found = false;
    walk(expression, [&](const Expression &node) {
        // A false from the visitor skips what is below a node but not its neighbours, so `found`
        // also keeps `matches` from being called again.
        found = found || matches(node);
        return !found;
    });
    return found;
}

} // namespace sqlserver::bound
