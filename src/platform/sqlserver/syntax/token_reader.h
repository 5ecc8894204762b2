#pragma once

#include "platform/sqlserver/syntax/lexer.h"
#include "platform/sqlserver/syntax/source_range.h"

#include <initializer_list>

namespace sqlserver::syntax {

// The parser's place among the tokens, and the small steps that every rule takes. Words are given in upper
// case.
class TokenReader {
public:
    TokenReader(QStringView text, bool quotedIdentifiers);

    const Token &peek(int ahead = 0) const; // End beyond the last
    const Token &take();
    int here() const { return peek().begin; }
    SourceRange since(int begin) const; // up to the end of the token taken last
    bool atEnd() const { return peek().kind == Token::Kind::End; }

    bool sees(std::string_view word) const { return tokens[at].is(word); }
    bool sees(Token::Kind kind) const { return tokens[at].kind == kind; }
    bool seesAny(std::initializer_list<std::string_view> words) const;
    bool seesName(int ahead = 0) const;
    bool seesText(int ahead = 0) const;
    // SELECT, also within brackets, unless these are only the first operand of something.
    bool seesQuery(int ahead = 0) const;

    bool accept(std::string_view word);
    bool accept(std::string_view first, std::string_view second); // both or none
    bool acceptAny(std::initializer_list<std::string_view> words);
    void expect(std::string_view word);
    QString expect(Token::Kind kind);
    QString name();
    qint64 wholeNumber(); // with its sign
    void skipBracketed(); // "(" and all up to its ")"

    [[noreturn]] void unexpected() const;
    [[noreturn]] void unsupported(const char *what) const; // sound T-SQL, but beyond this server
    QString nearestText() const;

    // One level of the tree, for as long as it lives. The parser and all who walk the tree recurse, so the
    // number of levels is limited.
    class Level {
    public:
        explicit Level(TokenReader &reader);
        ~Level() { reader.depth = outerDepth; }
        Level(const Level &) = delete;
        void deepen();

    private:
        TokenReader &reader;
        int outerDepth;
    };

protected:
    QStringView text;
    bool quotedIdentifiers;

private:
    std::vector<Token> tokens;
    size_t at = 0;
    int depth = 0;
};

} // namespace sqlserver::syntax
