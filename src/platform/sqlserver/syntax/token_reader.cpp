/*
 * Splits the text into tokens once and then moves a single index over them. The sees functions
 * look without moving, the accept functions move only on a match, and expect() and name() fail
 * when the wanted token is missing. Failures quote the text nearest to the current place. Level
 * counts the nesting depth that all rules using one reader share.
 */
#include "platform/sqlserver/syntax/token_reader.h"

#include "platform/sqlserver/errors.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

namespace {

using Kind = Token::Kind;

// Far beyond what people write, and well within the stack of a host's thread.
constexpr int deepestNesting = 200;

} // namespace

// The text is kept as a view, so the caller's string must outlive the reader.
TokenReader::TokenReader(QStringView text, bool quotedIdentifiers)
    : text(text), quotedIdentifiers(quotedIdentifiers), tokens(tokenize(text)) {}

const Token &TokenReader::peek(int ahead) const {
    const size_t place = at + size_t(ahead);
    return place < tokens.size() ? tokens[place] : tokens.back();
}

// Never moves past the End token. That keeps the index valid for sees(), which doesn't check it.
const Token &TokenReader::take() {
    if (atEnd())
        unexpected();
    return tokens[at++];
}

// At least one token must have been taken, as the range ends with the one before the current
// place.
SourceRange TokenReader::since(int begin) const { return {begin, tokens[at - 1].end()}; }

bool TokenReader::seesAny(std::initializer_list<std::string_view> words) const {
    return std::any_of(words.begin(), words.end(), [this](std::string_view word) { return sees(word); });
}

bool TokenReader::seesName(int ahead) const {
    const Token &token = peek(ahead);
    // Two characters are just the delimiters: [] and "" are no names.
    const bool quoted =
        token.kind == Kind::Bracketed || (token.kind == Kind::DoubleQuoted && quotedIdentifiers);
    return token.kind == Kind::Word || (quoted && token.written.size() > 2);
}

bool TokenReader::seesText(int ahead) const {
    const Kind kind = peek(ahead).kind;
    return kind == Kind::Text || kind == Kind::WideText || (kind == Kind::DoubleQuoted && !quotedIdentifiers);
}

bool TokenReader::seesQuery(int ahead) const {
    for (; peek(ahead).is("("); ++ahead) {
        const int closing = peek(ahead).closing;
        if (closing < 0)
            return false;
        // What follows the bracket decides. In (SELECT 1) UNION SELECT 2 the bracket is part of a
        // query; in (SELECT 1) + 2 it is an operand, so the answer is false.
        const Token &behind = tokens[size_t(closing) + 1];
        if (!behind.is(")") && !behind.is("UNION") && !behind.is("ORDER"))
            return false;
    }
    return peek(ahead).is("SELECT");
}

bool TokenReader::accept(std::string_view word) {
    if (!sees(word))
        return false;
    ++at;
    return true;
}

bool TokenReader::accept(std::string_view first, std::string_view second) {
    if (!sees(first) || !peek(1).is(second))
        return false;
    at += 2;
    return true;
}

bool TokenReader::acceptAny(std::initializer_list<std::string_view> words) {
    if (!seesAny(words))
        return false;
    ++at;
    return true;
}

void TokenReader::expect(std::string_view word) {
    if (!accept(word))
        unexpected();
}

QString TokenReader::expect(Kind kind) {
    if (!sees(kind))
        unexpected();
    return take().content();
}

QString TokenReader::name() {
    if (!seesName())
        unexpected();
    return take().content();
}

qint64 TokenReader::wholeNumber() {
    const bool negative = accept("-");
    bool whole = false;
    // The conversion clears the flag for 1.5 or a number beyond 64 bits, and without a number it
    // stays false, so one check covers these cases.
    const qint64 number = sees(Kind::Number) ? peek().written.toLongLong(&whole) : 0;
    if (!whole)
        unexpected();
    take();
    return negative ? -number : number;
}

void TokenReader::skipBracketed() {
    if (peek().closing < 0)
        unexpected();
    at = size_t(peek().closing) + 1;
}

// At the end of the text the last real token is quoted instead of End; an empty text has none to
// offer.
QString TokenReader::nearestText() const { return (atEnd() && at > 0 ? tokens[at - 1] : peek()).content(); }

void TokenReader::unexpected() const {
    fail(sees(Kind::Keyword) ? Error::KeywordNear : Error::SyntaxNear, {nearestText()});
}

void TokenReader::unsupported(const char *what) const {
    fail(Error::NotSupported,
         {u"%1 (line %2, near '%3')"_s.arg(QLatin1String(what), QString::number(lineAt(text, here())),
                                           nearestText())});
}

// The depth is noted before it grows, so the destructor also takes back any further deepen()
// calls. Level 200 still passes, level 201 fails.
TokenReader::Level::Level(TokenReader &reader) : reader(reader), outerDepth(reader.depth) { deepen(); }

void TokenReader::Level::deepen() {
    if (++reader.depth > deepestNesting)
        fail(Error::NestedTooDeeply);
}

} // namespace sqlserver::syntax
