#include "legacy/column_room.h"

#include "legacy/foreign_rules.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "tables/description/create_sql.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;
using sqlserver::syntax::Token;

namespace {

constexpr int longestOfOracle = 4000, longestOfDb2 = 32'672, rowOfDb2 = 32'677, bytesOfDb2Letter = 4;

bool isText(const Token &token) {
    return token.kind == Token::Kind::Text || token.kind == Token::Kind::WideText;
}

} // namespace

void ColumnRoom::learn(const QString &definition) {
    static const QRegularExpression table(uR"re(^(?:CREATE|ALTER) TABLE (?:SYSTEM\.)?"?(\w+))re"_s),
        column(
            uR"re("?(\w+)"?(?: SET DATA TYPE)? (VARCHAR2?) ?\((\d+)( CHAR| CODEUNITS32)?\)(?! FOR BIT))re"_s);
    const QString name = table.match(definition).captured(1).toUpper();
    if (name.isEmpty())
        return;
    BytesOfColumns &room = definition.startsWith(u"CREATE") ? tables[name] = {} : tables[name];
    int row = 0;
    for (const auto &found : column.globalMatch(definition)) {
        const bool isOracle = found.captured(2) == u"VARCHAR2", countsLetters = !found.captured(4).isEmpty();
        const int size = found.captured(3).toInt(), longest = isOracle ? longestOfOracle : longestOfDb2,
                  bytes = countsLetters ? size * bytesOfDb2Letter : size;
        if (isOracle ? size > longest : bytes > longest)
            refuse(found.captured(), definition);
        room.insert(found.captured(1).toUpper(), std::min(bytes, longest));
        row += isOracle ? 0 : bytes;
    }
    if (row > rowOfDb2)
        refuse(u"A row of %1 bytes"_s.arg(row), definition);
}

const ColumnRoom::BytesOfColumns &ColumnRoom::roomOf(const QString &table) {
    const QString name = table.toUpper();
    if (!tables.contains(name))
        if (const tables::Table *described = tables::findTable(table))
            learn(server.createTable(name, tables::definitions(*described)).front());
    return tables[name];
}

void ColumnRoom::check(const BytesOfColumns &room, const QString &column, const QString &text,
                       const QString &statement) {
    if (const auto bytes = room.constFind(column.toUpper());
        bytes != room.cend() && *bytes < text.toUtf8().size())
        refuse(u"%1 in %2 bytes: %3"_s.arg(column).arg(*bytes).arg(text), statement);
}

void ColumnRoom::check(const QString &statement, std::span<const ado::Parameter> parameters) {
    const std::vector<Token> tokens = sqlserver::syntax::tokenize(statement);
    const bool inserts = tokens.front().is("INSERT");
    if (!inserts && !tokens.front().is("UPDATE"))
        return;
    const BytesOfColumns &room = roomOf(tokens[inserts ? 2 : 1].content());
    QStringList columns;
    size_t at = inserts ? 3 : 2;
    if (inserts)
        for (; at < tokens.size() && !tokens[at].is(")"); ++at)
            if (!tokens[at].is("(") && !tokens[at].is(","))
                columns += tokens[at].content();
    size_t parameter = 0;
    qsizetype place = 0; // in a row of VALUES or a SELECT
    int depth = 0, listDepth = 0;
    bool isCondition = false;
    for (; at + 1 < tokens.size(); ++at) {
        const Token &token = tokens[at], &before = tokens[at - 1];
        const bool isParameter = token.is("?");
        QString text = isText(token) ? token.content() : QString();
        if (isParameter && parameter < parameters.size() && parameters[parameter].value.holds<QString>())
            text = parameters[parameter].value.toString();
        parameter += isParameter;
        isCondition = (isCondition || token.is("WHERE")) && !token.is("SELECT");
        if (token.is("SELECT") || (token.is("(") && (before.is("VALUES") || before.is(",")) && depth == 0)) {
            listDepth = depth + token.is("(");
            place = 0;
        }
        depth += token.is("(") - token.is(")");
        if (token.is(",") && depth == listDepth)
            ++place;
        if (text.isEmpty() || isCondition)
            continue;
        if (!inserts && before.is("="))
            check(room, tokens[at - 2].content(), text, statement);
        else if (inserts && depth == listDepth && (before.is("(") || before.is(",") || before.is("SELECT")))
            check(room, columns.value(place), text, statement);
    }
}
