/*
 * Runs a fresh Grammar over a text and hands out the finished tree, for a whole batch or for a
 * single value.
 */
#include "platform/sqlserver/syntax/parser.h"

#include "platform/sqlserver/syntax/grammar.h"

namespace sqlserver::syntax {

std::shared_ptr<const Script> parseBatch(const QString &text, const ParseOptions &options) {
    Grammar grammar(text, options.quotedIdentifiers);
    auto script = std::make_shared<Script>();
    script->text = text;
    script->statements = grammar.batch();
    // Read after batch(), since the parameters and variables are gathered while the statements are
    // read.
    script->parameterCount = grammar.parameterCount();
    script->variables = grammar.variablesNamed();
    script->variables.removeDuplicates();
    return script;
}

ExpressionPtr parseExpression(const QString &text, const ParseOptions &options) {
    Grammar grammar(text, options.quotedIdentifiers);
    ExpressionPtr value = grammar.value();
    // A value followed by more text is refused.
    if (!grammar.atEnd())
        grammar.unexpected();
    return value;
}

} // namespace sqlserver::syntax
