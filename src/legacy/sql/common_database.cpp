/*
 * Turns the common database into SQL statements for a server of another kind, and such statements
 * into a script. copyOfCommonDatabase goes through the described tables, asks the OtherServer for
 * the statements that create one, then adds the INSERTs that copiesOfRows builds from the
 * connected database with the help of literal. scriptOf takes the finished list and adds the ends
 * of statements that a command line needs. The order of the list matters, since a table must exist
 * before its rows arrive.
 */
#include "legacy/sql/common_database.h"

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "platform/system/exception.h"
#include "tables/description/create_sql.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Of the program that works on the database; the next one begins its own.
constexpr QStringView rowsOfSessions[] = {u"LOCKS", u"REFS", u"VERS"};

QString asciiText(const QString &text, const OtherServer &server) {
    const auto isPlain = [](QChar letter) { return letter.unicode() >= 32 && letter.unicode() < 127; };
    if (std::ranges::all_of(text, isPlain))
        return u'\'' + QString(text).replace(u'\'', u"''"_s) + u'\'';
    QString escaped;
    for (const QChar letter : text)
        escaped += !isPlain(letter)  ? u"\\%1"_s.arg(letter.unicode(), 4, 16, '0'_L1)
                   : letter == u'\'' ? u"''"_s
                   : letter == u'\\' ? u"\\\\"_s
                                     : QString(letter);
    return server.escapedText(u'\'' + escaped + u'\'');
}

QString literal(const Variant &value, const SqlDialect::Column &column, const OtherServer &server) {
    const auto day = [&] { return toQDate(value.toDateTime()).toString(Qt::ISODate); };
    switch (column.type) {
    case TFieldType::Boolean:
        return value.toBool() ? server.trueLiteral() : u"0"_s;
    case TFieldType::SmallInt:
    case TFieldType::Integer:
        return QString::number(value.toInt64());
    case TFieldType::Float:
        return QString::number(value.toDouble(), 'g', 15);
    case TFieldType::Currency:
    case TFieldType::BCD:
        return value.toMoney().toText();
    case TFieldType::Date:
        return u"'%1'"_s.arg(day());
    case TFieldType::Time:
    case TFieldType::DateTime: {
        // What lies below a second is dropped. A Time is written with its day too.
        const auto [hour, minute, second, rest] = decodeTime(value.toDateTime());
        return u"'%1 %2'"_s.arg(day(), QTime(hour, minute, second).toString(Qt::ISODate));
    }
    case TFieldType::Bytes:
    case TFieldType::Graphic:
        return server.bytes(u"'%1'"_s.arg(QString::fromLatin1(value.toBytes().toHex())));
    default:
        return asciiText(value.toString(), server);
    }
}

// The server numbers the rows by itself, from 1 on.
QStringList copiesOfRows(const tables::Table &table, const OtherServer &server) {
    const QString name = table.name.toString();
    const std::vector<SqlDialect::Column> columns = tables::definitions(table);
    const bool hasKey = std::ranges::any_of(columns, &SqlDialect::Column::isKey);
    const auto rows = selectRows(commonDatabase, u"SELECT * FROM "_s + bracketed(name) +
                                                     (hasKey ? u" ORDER BY [X_I]"_s : QString()));
    QStringList statements;
    for (const TDataSet &row : rows) {
        QStringList names, values;
        for (const SqlDialect::Column &column : columns) {
            const Variant value = row.FieldByName(column.name).Value();
            if (column.type == TFieldType::AutoInc) {
                // The INSERT leaves the number out, so the new server must reach the same one by
                // counting. With rows 1, 2 and 4 the third finds two statements, expects 3 and
                // throws; otherwise row 4 would become 3 there.
                if (value.toInt() != statements.size() + 1)
                    throw Exception(u"The rows are not numbered from 1 on: "_s + name);
            } else if (!value.isNull()) {
                names += server.columnName(column.name);
                values += literal(value, column, server);
            }
        }
        statements += u"INSERT INTO %1 (%2) VALUES (%3)"_s.arg(server.tableName(name), names.join(u", "),
                                                               values.join(u", "));
    }
    return statements;
}

// Oracle's command line takes no lines of more than 2499 letters.
QString inLines(const QString &statement) {
    // A break comes only after a comma token that ends more than 100 letters past the last break.
    // A single long literal therefore stays whole, and its line may be longer.
    constexpr int enough = 100;
    QString lines;
    int begin = 0;
    for (const sqlserver::syntax::Token &token : sqlserver::syntax::tokenize(statement))
        if (token.is(",") && token.end() - begin > enough) {
            lines += statement.sliced(begin, token.end() - begin) + u'\n';
            begin = token.end();
        }
    return lines + statement.sliced(begin);
}

} // namespace

QStringList copyOfCommonDatabase(const OtherServer &server) {
    QStringList statements;
    for (const tables::Table *table : tables::allTables()) {
        if (table->database == tables::Database::company)
            continue;
        // For Oracle this includes the sequence and the trigger that number the rows inserted
        // next.
        statements += server.createTable(table->name.toString(), tables::definitions(*table));
        if (std::ranges::find(rowsOfSessions, table->name) == std::end(rowsOfSessions))
            statements += copiesOfRows(*table, server);
    }
    return statements;
}

QByteArray scriptOf(const QStringList &statements, const OtherServer &server) {
    QString script = server.scriptStart();
    for (const QString &statement : statements) {
        // Only a block such as Oracle's trigger brings its own semicolon. Semicolons inside it do
        // not end it, so a slash on a line of its own must.
        const bool isBlock = statement.endsWith(u';');
        script += isBlock ? statement + u"\n/\n"_s : inLines(statement) + u";\n"_s;
    }
    // Oracle commits by itself at each CREATE, but the rows inserted after the last one need this
    // COMMIT.
    return (script + u"COMMIT;\n"_s).toLatin1();
}
