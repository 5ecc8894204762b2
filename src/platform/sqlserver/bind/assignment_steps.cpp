/*
 * Splits a SELECT that assigns variables into the columns its rows must supply and the steps that
 * compute the variables over them. takeAssignmentSteps() first asks readsAssigned() whether an
 * item reads a variable changed before it, and leaves the query alone if not. Otherwise overRow()
 * rebuilds the items as steps, and the row parts it collects replace the query's items and
 * columns.
 */
#include "platform/sqlserver/bind/assignment_steps.h"

#include "platform/sqlserver/bind/conversions.h"

#include <algorithm>
#include <span>

namespace sqlserver {

using namespace bound;

namespace {

bool readsAssigned(const Select &select, std::span<const int> assigned) {
    // With one row, item i can only see the changes of items 0 to i - 1. With more rows it also
    // sees what the row before left in its own variable and in later ones.
    for (size_t i = 0; i < select.items.size(); ++i) {
        const std::span<const int> changed = select.givesOneRow() ? assigned.first(i) : assigned;
        const auto isChanged = [&](const Expression &node) {
            return node.kind == Kind::Input && std::ranges::count(changed, node.number);
        };
        if (contains(select.items[i], isChanged))
            return true;
    }
    return false;
}

bool hasSource(const From &from, int source) {
    return from.join ? hasSource(*from.left, source) || hasSource(*from.right, source)
                     : from.source == source;
}

bool needsRows(const ExpressionPtr &value, const Select &select) {
    if (value->kind == Kind::Column || value->kind == Kind::Aggregate || value->kind == Kind::Window)
        return true;
    // A subquery moves as a whole, and only if it reads a column of this select's own sources.
    return value->query && contains(value, [&](const Expression &node) {
               return node.kind == Kind::Column && std::ranges::any_of(select.from, [&](const From &from) {
                          return hasSource(from, node.number);
                      });
           });
}

// What needs the rows goes to `row` and leaves an input numbered by its place, from -1 down: in @n
// + price * 2, price becomes input -1 and the rest stays in the step.
ExpressionPtr overRow(const ExpressionPtr &value, const Select &select, Expressions &row) {
    if (needsRows(value, select)) {
        row.push_back(collated(value));
        return collated(make({.kind = Kind::Input, .type = value->type, .number = -int(row.size())}));
    }
    Expression copy = *value;
    for (ExpressionPtr &operand : copy.operands)
        operand = overRow(operand, select, row);
    return make(std::move(copy));
}

} // namespace

Expressions takeAssignmentSteps(Query &query, const std::vector<int> &assigned) {
    Select &select = query.selects.front();
    if (!readsAssigned(select, assigned))
        return {};
    Expressions steps, row;
    for (const ExpressionPtr &item : select.items)
        steps.push_back(overRow(item, select, row));
    // A select needs at least one column, and its rows still count even if no step reads from
    // them.
    if (row.empty())
        row.push_back(integer(0));
    query.columns.clear();
    for (const ExpressionPtr &item : row)
        query.columns.push_back({.type = item->type});
    select.items = std::move(row);
    return steps;
}

} // namespace sqlserver
