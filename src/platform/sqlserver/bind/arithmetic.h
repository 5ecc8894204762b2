#pragma once

#include "platform/sqlserver/bind/bound.h"
#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/syntax/ast.h"

// The operators on values, with the server's result types and errors.
#include <span>

namespace sqlserver {

bound::ExpressionPtr operate(syntax::UnaryOperator op, const bound::ExpressionPtr &operand);
bound::ExpressionPtr operate(syntax::BinaryOperator op, const bound::ExpressionPtr &left,
                             const bound::ExpressionPtr &right, const Settings &settings);

// What SQLite computed, brought back into its type: a whole number, an amount or a moment is checked for its
// range, a numeric rounded to its scale.
bound::ExpressionPtr finished(const bound::ExpressionPtr &computed);
// Without that last step, which a longer chain takes once at its end.
const bound::ExpressionPtr &unfinished(const bound::ExpressionPtr &value);

struct ChainLink {
    syntax::BinaryOperator op;
    bound::ExpressionPtr operand;
};

// "a + b - c ...", from left to right. Adds the levels of the result to `depth`, and refuses more than SQLite
// takes.
bound::ExpressionPtr operate(bound::ExpressionPtr first, std::span<const ChainLink> links, int &depth,
                             const Settings &settings);

} // namespace sqlserver
