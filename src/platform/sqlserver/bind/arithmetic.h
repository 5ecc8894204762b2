#pragma once

#include "platform/sqlserver/bind/bound.h"
#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/syntax/ast.h"

// The operators on values, with the server's result types and errors.
namespace sqlserver {

bound::ExpressionPtr operate(syntax::UnaryOperator op, const bound::ExpressionPtr &operand);
bound::ExpressionPtr operate(syntax::BinaryOperator op, const bound::ExpressionPtr &left,
                             const bound::ExpressionPtr &right, const Settings &settings);

// What SQLite computed, brought back into its type: a whole number, an amount or a moment is checked for its
// range, a numeric rounded to its scale.
bound::ExpressionPtr finished(const bound::ExpressionPtr &computed);
// Without that last step, which a longer chain takes once at its end.
const bound::ExpressionPtr &unfinished(const bound::ExpressionPtr &value);

} // namespace sqlserver
