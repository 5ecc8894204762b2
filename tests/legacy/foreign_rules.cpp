#include "legacy/foreign_rules.h"

#include "legacy/sql/connections.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "platform/system/exception.h"
#include "tables/description/create_sql.h"
#include "tables/description/table_data.h"

#include <QSet>

using namespace Qt::StringLiterals;
using sqlserver::syntax::Token;

namespace {

constexpr std::string_view wordsOfSqlServer[] = {
    "DBO",    "DBCC", "OBJECT_ID", "DB_ID",     "GO",      "IDENTITY_INSERT",
    "ISNULL", "IIF",  "LEN",       "SUBSTRING", "GETDATE", "NVARCHAR"};
constexpr std::string_view functionsOfSqlServer[] = {"CHARINDEX", "CONVERT",  "DATALENGTH", "DATEADD",
                                                     "DATEDIFF",  "DATENAME", "DATEPART",   "GETUTCDATE",
                                                     "NEWID",     "PATINDEX", "STUFF"};
constexpr std::string_view functionsOracleLacks[] = {"DAY", "LEFT", "MONTH", "RIGHT", "YEAR"};

template <size_t N>
bool isOneOf(const Token &token, const std::string_view (&words)[N]) {
    return std::ranges::any_of(words, [&](std::string_view word) { return token.is(word); });
}

// Of all columns that are described, as they are written.
const QSet<QString> &knownColumns() {
    static const QSet<QString> names = [] {
        QSet<QString> all;
        for (const tables::Table *table : tables::allTables())
            for (const SqlDialect::Column &column : tables::definitions(*table))
                all += column.name;
        return all;
    }();
    return names;
}

QRegularExpression dates(const QString &day) {
    return QRegularExpression(uR"(^(%1)( \d\d?:\d\d(:\d\d)?)?$)"_s.arg(day));
}
const QRegularExpression anyDate = dates(uR"((?:19|20)\d{6}|\d{1,4}[-./]\d\d?[-./]\d{1,4})"_s),
                         datesOfDb2 = dates(uR"(\d{4}-\d\d-\d\d|\d\d\.\d\d\.\d{4})"_s),
                         datesOfOracle = dates(uR"(\d\d-[A-Z]{3}-\d\d)"_s), // until a session says otherwise
    yearFirst = dates(uR"(\d{4}[-./]?\d\d[-./]?\d\d)"_s);

QSet<QString> schemasWithoutRoom; // that were made meanwhile

} // namespace

void refuse(const QString &what, const QString &sql) {
    throw DatabaseError(u"\"%1\" is not valid: %2"_s.arg(what, sql), -104);
}

ForeignRules::ForeignRules(bool isDb2, const ado::ConnectionString &settings)
    : isDb2(isDb2), schemaIsCurrent(!isDb2 || db2Settings(settings).contains(u";CurrentSchema=SYSTEM;")),
      schema(settings.value(u"User ID")), dateFormat(isDb2 ? datesOfDb2 : datesOfOracle) {}

void ForeignRules::check(const QString &sql, std::span<const ado::Parameter> parameters) {
    if (!isDb2 && sql.startsWith(u"ALTER SESSION SET NLS_DATE_FORMAT='YYYY.MM.DD HH24:MI:SS'"))
        dateFormat = yearFirst;
    checkWords(sql);
    checkRoom(sql);
    for (const ado::Parameter &parameter : parameters)
        if (parameter.type == ado::Type::Bit || parameter.value.holds<bool>())
            refuse(u"a Boolean value"_s, sql);
        else if (parameter.value.holds<QString>())
            checkDate(parameter.value.toString(), sql);
}

void ForeignRules::checkDate(const QString &text, const QString &sql) const {
    if (text.contains(anyDate) && !text.contains(dateFormat))
        refuse(text + u" as a date"_s, sql);
}

void ForeignRules::checkRoom(const QString &sql) const {
    static const QRegularExpression made(u"^CREATE USER (\\w+) "_s),
        given(u"^GRANT UNLIMITED TABLESPACE TO (\\w+)$"_s), filled(u"^(CREATE TABLE|INSERT) "_s);
    if (const auto user = made.match(sql); user.hasMatch())
        schemasWithoutRoom += user.captured(1);
    else if (const auto user = given.match(sql); user.hasMatch())
        schemasWithoutRoom -= user.captured(1);
    else if (schemasWithoutRoom.contains(schema) && sql.contains(filled))
        refuse(u"A schema without room"_s, sql);
}

void ForeignRules::checkWords(const QString &sql) const {
    const bool isBlock = sql.startsWith(u"CREATE TRIGGER ") || sql.startsWith(u"DECLARE");
    const QString text = QString(sql).replace(u"||"_s, u"+"_s); // one sign there
    const std::vector<Token> tokens = sqlserver::syntax::tokenize(text);
    std::vector<bool> lacksFrom{false}; // a SELECT, in each pair of brackets
    for (size_t i = 0; i + 1 < tokens.size(); ++i) {
        const Token &token = tokens[i], &next = tokens[i + 1];
        const bool ends = token.is(")") || token.is("WHERE") || token.is("UNION") || token.is("ORDER");
        if (lacksFrom.back() && ends)
            refuse(u"SELECT without FROM"_s, sql);
        if (token.is("("))
            lacksFrom.push_back(false);
        else if (token.is(")") && lacksFrom.size() > 1)
            lacksFrom.pop_back();
        else if (token.is("SELECT") || token.is("FROM"))
            lacksFrom.back() = token.is("SELECT");

        const bool isWord = token.kind == Token::Kind::Word;
        const bool isEscape = token.is("&") && i > 0 && tokens[i - 1].is("U"); // U&'\0142'
        if (token.kind == Token::Kind::Text)
            checkDate(token.content(), sql);
        if (token.kind == Token::Kind::Bracketed || token.kind == Token::Kind::Variable ||
            (token.is("WITH") && next.is("(")) || (token.is("TOP") && next.kind == Token::Kind::Number) ||
            ((token.is(";") || token.is("&") || token.is("|") || token.is("^") || token.is("IF")) &&
             !isBlock && !isEscape) ||
            (!isDb2 && token.is(")") && next.is(",") && tokens[i + 2].is("(") && sql.contains(u" VALUES ")) ||
            ((isWord || token.kind == Token::Kind::Keyword) && isOneOf(token, wordsOfSqlServer)) ||
            (next.is("(") &&
             (isOneOf(token, functionsOfSqlServer) || (!isDb2 && isOneOf(token, functionsOracleLacks)))))
            refuse(token.written.toString(), sql);
        if (!isDb2)
            continue;
        if (i > 1 && tokens[i - 2].is("SYSTEM"))
            continue; // a table behind its schema
        const bool isTable = i > 0 && (tokens[i - 1].is("FROM") || tokens[i - 1].is("JOIN") ||
                                       tokens[i - 1].is("INTO") || tokens[i - 1].is("UPDATE"));
        const bool isQualifier = next.is(".") && (i == 0 || !tokens[i - 1].is("."));
        if ((isWord && isTable && !next.is(".")) ||
            (isQualifier && !schemaIsCurrent && tables::findTable(token.content())))
            refuse(token.written.toString() + u" without a schema"_s, sql);
        // DB2 reads a name without quotes in capitals, but columns keep their letter case.
        const QString name = token.written.toString();
        const bool isNewName = i > 0 && tokens[i - 1].is("AS");
        if (isWord && !isTable && !isNewName && !next.is(".") && !next.is("(") &&
            knownColumns().contains(name) && !knownColumns().contains(name.toUpper()))
            refuse(name.toUpper(), sql);
    }
    if (lacksFrom.back())
        refuse(u"SELECT without FROM"_s, sql);
}
