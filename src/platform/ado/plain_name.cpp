#include "platform/ado/plain_name.h"

#include "platform/sqlserver/syntax/lexer.h"

namespace ado {

bool isPlainName(const QString &text) {
    using sqlserver::syntax::Token;
    const std::vector<Token> tokens = sqlserver::syntax::tokenize(text);
    return tokens.size() == 2 && tokens.front().kind == Token::Kind::Word; // behind it stands the end
}

} // namespace ado
