/*
 * Cuts the text of a batch into tokens and pairs the round brackets. Lexer walks the text with one
 * position, `at`: next() skips blanks and comments, scan() moves past one token and names its
 * kind, and next() then slices out what was passed, picks out the keywords and checks the length
 * of names. tokenize() repeats this up to End and links each "(" to its ")". Tokens are views, so
 * the text must outlive them; quotes are taken off only when content() is called.
 */
#include "platform/sqlserver/syntax/lexer.h"

#include "platform/sqlserver/errors.h"

#include <algorithm>

namespace sqlserver::syntax {

namespace {

using Kind = Token::Kind;

// Counted without the brackets and with "]]" as one character.
constexpr qsizetype longestName = 128;
// The length of CURRENT_TIMESTAMP. It is also the size of the buffer in isKeyword(), so a longer
// keyword in the table would not be found until this grows with it.
constexpr size_t longestKeyword = 17;

// clang-format off
constexpr std::string_view keywords[] = {
    "ADD", "ALL", "ALTER", "AND", "ANY", "AS", "ASC", "AUTHORIZATION", "BACKUP", "BEGIN", "BETWEEN", "BREAK",
    "BROWSE", "BULK", "BY", "CASCADE", "CASE", "CHECK", "CHECKPOINT", "CLOSE", "CLUSTERED", "COALESCE",
    "COLLATE", "COLUMN", "COMMIT", "COMPUTE", "CONSTRAINT", "CONTAINS", "CONTINUE", "CONVERT", "CREATE",
    "CROSS", "CURRENT", "CURRENT_DATE", "CURRENT_TIME", "CURRENT_TIMESTAMP", "CURRENT_USER", "CURSOR",
    "DATABASE", "DBCC", "DEALLOCATE", "DECLARE", "DEFAULT", "DELETE", "DENY", "DESC", "DISTINCT",
    "DISTRIBUTED", "DOUBLE", "DROP", "ELSE", "END", "ESCAPE", "EXCEPT", "EXEC", "EXECUTE", "EXISTS", "EXIT",
    "EXTERNAL", "FETCH", "FILE", "FILLFACTOR", "FOR", "FOREIGN", "FROM", "FULL", "FUNCTION", "GOTO", "GRANT",
    "GROUP", "HAVING", "HOLDLOCK", "IDENTITY", "IDENTITY_INSERT", "IF", "IN", "INDEX", "INNER", "INSERT",
    "INTERSECT", "INTO", "IS", "JOIN", "KEY", "KILL", "LEFT", "LIKE", "MERGE", "NATIONAL", "NOCHECK",
    "NONCLUSTERED", "NOT", "NULL", "NULLIF", "OF", "OFF", "ON", "OPEN", "OPTION", "OR", "ORDER", "OUTER",
    "OVER", "PERCENT", "PIVOT", "PLAN", "PRIMARY", "PRINT", "PROC", "PROCEDURE", "PUBLIC", "RAISERROR", "READ",
    "RECONFIGURE", "REFERENCES", "REPLICATION", "RESTORE", "RETURN", "REVERT", "REVOKE", "RIGHT", "ROLLBACK",
    "ROWCOUNT", "RULE", "SAVE", "SCHEMA", "SELECT", "SESSION_USER", "SET", "SHUTDOWN", "SOME", "STATISTICS",
    "SYSTEM_USER", "TABLE", "TEXTSIZE", "THEN", "TO", "TOP", "TRAN", "TRANSACTION", "TRIGGER", "TRUNCATE",
    "UNION", "UNIQUE", "UNPIVOT", "UPDATE", "USE", "USER", "VALUES", "VARYING", "VIEW", "WAITFOR", "WHEN",
    "WHERE", "WHILE", "WITH",
};
// clang-format on
static_assert(std::ranges::is_sorted(keywords));

// Each pair ends in "<", "=" or ">", and scan() relies on that before it searches here. A pair
// with another ending needs a change there too.
constexpr std::string_view pairedSymbols[] = {
    "<>", "!=", "<=", ">=", "!<", "!>", "+=", "-=", "*=", "/=", "%=", "&=", "|=", "^="};

// Folds ASCII letters only, whatever the locale, which is enough for keywords and symbols.
char16_t upper(char16_t c) { return c >= u'a' && c <= u'z' ? char16_t(c - 32) : c; }
bool isDigit(char16_t c) { return c >= u'0' && c <= u'9'; }
bool isHexDigit(char16_t c) { return isDigit(c) || (upper(c) >= u'A' && upper(c) <= u'F'); }
// "#" begins the name of a temporary table; "@" and "$" may only follow.
bool beginsWord(char16_t c) { return QChar::isLetter(c) || c == u'_' || c == u'#'; }
bool continuesWord(char16_t c) { return beginsWord(c) || isDigit(c) || c == u'@' || c == u'$'; }

bool isKeyword(QStringView word) {
    if (size_t(word.size()) > longestKeyword)
        return false;
    // Not terminated by a zero, so the length goes along to the search. A character outside
    // Latin-1 becomes 0, which no keyword contains.
    char letters[longestKeyword];
    for (qsizetype i = 0; i < word.size(); ++i)
        letters[i] = QChar(upper(word[i].unicode())).toLatin1();
    return std::binary_search(std::begin(keywords), std::end(keywords),
                              std::string_view(letters, size_t(word.size())));
}

class Lexer {
public:
    explicit Lexer(QStringView text) : text(text), characters(text.utf16()), size(int(text.size())) {}

    Token next() {
        skipBlanksAndComments();
        const int begin = at;
        // scan() moves `at`, so the beginning is noted before it and the slice taken after it.
        Token token{.kind = scan(), .begin = begin};
        token.written = text.sliced(begin, at - begin);
        // Only a bare word can be a keyword: [select] stays Bracketed and may serve as a name.
        if (token.kind == Kind::Word && isKeyword(token.written))
            token.kind = Kind::Keyword;
        const bool isName = token.kind == Kind::Word || token.kind == Kind::Bracketed;
        // Quotes only add length, so content(), which builds a string, is called just for the rare
        // long token. A name of 128 in brackets is 130 as written and passes. A double-quoted
        // token is not measured, as it may be a text.
        if (isName && token.written.size() > longestName && token.content().size() > longestName)
            fail(Error::NameTooLong, {token.content().left(longestName)});
        return token;
    }

private:
    // Past the end this gives 0, which no test given to skipWhile() accepts, so those loops need
    // no check of the size.
    char16_t peek(int ahead = 0) const { return at + ahead < size ? characters[at + ahead] : u'\0'; }
    bool sees(char first, char second) const { return peek() == first && peek(1) == second; }

    void skipWhile(bool (*fits)(char16_t)) {
        while (fits(peek()))
            ++at;
    }

    void skipBlanksAndComments() {
        while (at < size) {
            // 0 counts as a blank here, so this loop has to compare `at` with the size itself.
            if (peek() <= u' ' || QChar::isSpace(peek())) {
                ++at;
            } else if (sees('-', '-')) {
                while (at < size && peek() != u'\n' && peek() != u'\r')
                    ++at;
            } else if (sees('/', '*')) {
                skipBlockComment();
            } else {
                return;
            }
        }
    }

    void skipBlockComment() {
        int open = 0; // they nest
        do {
            if (at >= size)
                fail(Error::CommentNotClosed);
            const int change = sees('/', '*') ? 1 : sees('*', '/') ? -1 : 0;
            open += change;
            at += change ? 2 : 1;
        } while (open > 0);
    }

    // The order of the tests matters: N'x' must be tried before words and 0x1F before numbers, or
    // they would fall apart into N and 'x', 0 and x1F. Each branch but End moves forward, so
    // tokenize() comes to an end.
    Kind scan() {
        if (at >= size)
            return Kind::End;
        const char16_t c = peek();
        if (c == u'\'')
            return scanQuoted(u'\'', Kind::Text);
        if (c == u'[')
            return scanQuoted(u']', Kind::Bracketed);
        if (c == u'"')
            return scanQuoted(u'"', Kind::DoubleQuoted);
        if (upper(c) == u'N' && peek(1) == u'\'') {
            ++at;
            return scanQuoted(u'\'', Kind::WideText);
        }
        if (beginsWord(c) || c == u'@') {
            // The first character is passed here too, as continuesWord() accepts "@"; so
            // "@@ROWCOUNT" is one token.
            skipWhile(continuesWord);
            return c == u'@' ? Kind::Variable : Kind::Word;
        }
        if (c == u'0' && upper(peek(1)) == u'X') {
            at += 2;
            skipWhile(isHexDigit);
            return Kind::Bytes;
        }
        if (numberBegins(0))
            return scanNumber();
        if (c == u'$' && numberBegins(1)) {
            ++at;
            skipDigitsWithPoint();
            return Kind::Money;
        }
        const auto isHere = [this](std::string_view pair) { return sees(pair[0], pair[1]); };
        // Most symbols stand alone, and a look at the second character spares them the search.
        // "<", "=" and ">" are neighbours in ASCII, so one range covers the three.
        const bool mayBePaired = peek(1) >= u'<' && peek(1) <= u'>';
        at += mayBePaired && std::ranges::any_of(pairedSymbols, isHere) ? 2 : 1;
        return Kind::Symbol;
    }

    Kind scanQuoted(char16_t closing, Kind kind) {
        // Expects `at` on the opening quote. In 'it''s' the second quote is followed by a third,
        // so the loop steps over both and goes on to the last one.
        const int first = ++at;
        for (; at < size; ++at) {
            if (peek() != closing)
                continue;
            ++at;
            if (peek() != closing) // doubled, it stands for itself
                return kind;
        }
        fail(Error::UnclosedQuote, {text.sliced(first).toString()});
    }

    bool numberBegins(int ahead) const {
        return isDigit(peek(ahead)) || (peek(ahead) == u'.' && isDigit(peek(ahead + 1)));
    }

    void skipDigitsWithPoint() {
        skipWhile(isDigit);
        if (peek() != u'.')
            return;
        ++at;
        skipWhile(isDigit);
    }

    // A word may follow without a blank: "=15AND", "1else".
    Kind scanNumber() {
        skipDigitsWithPoint();
        // Where the first digit of an exponent would be: 1 ahead in "1e3", 2 in "1e-3". Without a
        // digit there the E begins a word, so "1else" gives 1 and "else".
        const int digitAhead = peek(1) == u'+' || peek(1) == u'-' ? 2 : 1;
        if (upper(peek()) != u'E' || !isDigit(peek(digitAhead)))
            return Kind::Number;
        at += digitAhead;
        skipWhile(isDigit);
        return Kind::Float;
    }

    QStringView text;
    const char16_t *characters;
    int size;
    int at = 0;
};

} // namespace

bool Token::isSpelled(std::string_view spelling) const {
    // Reads as many characters as the spelling has, so is() must compare the lengths first.
    return std::equal(spelling.begin(), spelling.end(), written.utf16(),
                      [](char wanted, char16_t found) { return wanted == upper(found); });
}

QString Token::content() const {
    if (kind != Kind::Bracketed && kind != Kind::DoubleQuoted && kind != Kind::Text && kind != Kind::WideText)
        return written.toString();
    // scanQuoted() lets no token through without its closing quote, so there is one to take off.
    // N'it''s' becomes it's, and [a]]b] becomes a]b.
    const QChar closing = written.back();
    QString inner = written.sliced(kind == Kind::WideText ? 2 : 1).chopped(1).toString();
    if (inner.contains(closing))
        inner.replace(QString(2, closing), QString(closing));
    return inner;
}

std::vector<Token> tokenize(QStringView text) {
    Lexer lexer(text);
    std::vector<Token> tokens;
    // Places of the "(" still open, innermost last; places, because the tokens move when the
    // vector grows. In "f((1))" token 2 is closed by 4 and token 1 by 5. A ")" too many is passed
    // over, and a "(" never closed keeps -1.
    std::vector<size_t> open;
    do {
        tokens.push_back(lexer.next());
        if (tokens.back().is("(")) {
            open.push_back(tokens.size() - 1);
        } else if (tokens.back().is(")") && !open.empty()) {
            tokens[open.back()].closing = int(tokens.size() - 1);
            open.pop_back();
        }
    } while (tokens.back().kind != Kind::End);
    return tokens;
}

} // namespace sqlserver::syntax
