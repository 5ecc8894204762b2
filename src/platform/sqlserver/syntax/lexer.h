#pragma once

#include <QString>

#include <string_view>
#include <vector>

namespace sqlserver::syntax {

struct Token {
    enum class Kind : quint8 {
        End,
        Word,
        Keyword, // a reserved word: no name unless it is quoted
        Bracketed,
        DoubleQuoted, // a name or a text, by QUOTED_IDENTIFIER
        Variable,
        Text,
        WideText,
        Number, // digits, perhaps with a point
        Float,  // with an exponent
        Money,
        Bytes,
        Symbol,
    };

    Kind kind = Kind::End;
    int closing = -1; // of "(": the place of its ")" among the tokens
    int begin = 0;
    QStringView written;

    int end() const { return begin + int(written.size()); }
    // Is it this word (given in upper case) or symbol?
    bool is(std::string_view spelling) const {
        return size_t(written.size()) == spelling.size() && isSpelled(spelling);
    }
    QString content() const; // without brackets or quotes

private:
    bool isSpelled(std::string_view spelling) const;
};

// The tokens of a batch without blanks and comments; the last one is End. They point into the text.
std::vector<Token> tokenize(QStringView text);

} // namespace sqlserver::syntax
