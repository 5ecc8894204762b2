#pragma once

#include "platform/sqlserver/syntax/ast.h"

#include <QString>

#include <memory>

namespace sqlserver::syntax {

struct ParseOptions {
    bool quotedIdentifiers =
        true; // "x" is a name; otherwise a text. SET QUOTED_IDENTIFIER changes it on the way
};

// Reads a whole batch. Throws DatabaseError with the server's words and number at the first place that is
// wrong, so nothing of a batch with a fault runs.
std::shared_ptr<const Script> parseBatch(const QString &text, const ParseOptions &options = {});

// Reads a single value, such as the stored text of a column's default.
ExpressionPtr parseExpression(const QString &text, const ParseOptions &options = {});

} // namespace sqlserver::syntax
