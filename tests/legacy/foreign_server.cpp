#include "legacy/foreign_server.h"

#include "foundation/main_var.h"
#include "legacy/column_room.h"
#include "legacy/foreign_rules.h"
#include "legacy/sql/rewriting_session.h"
#include "platform/ado/providers.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "platform/system/exception.h"
#include "support/installation.h"
#include "tables/description/table_data.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;
using sqlserver::syntax::Token;

namespace {

struct Replacement {
    QString pattern, by;
};

// The catalogues, as the embedded server can tell what stands in them. A letter takes up to four bytes.
const QString columnsOfTables =
    u"SELECT UPPER(TABLE_NAME) AS T, COLUMN_NAME AS C, CASE WHEN DATA_TYPE='varchar' THEN "
    u"CHARACTER_MAXIMUM_LENGTH ELSE 0 END AS S, CASE DATA_TYPE WHEN 'text' THEN 'CLOB' ELSE '' END AS Y, "
    u"LEFT(IS_NULLABLE,1) AS N, COLUMN_DEFAULT AS D, COLUMNPROPERTY(OBJECT_ID(TABLE_NAME),COLUMN_NAME,"
    u"'IsIdentity') AS I FROM INFORMATION_SCHEMA.COLUMNS"_s;

const Replacement bits = {u"\\bBITAND\\(([^,()]+), (\\d+)\\)"_s, u"(\\1 & \\2)"_s};

const std::vector<Replacement> db2Words = {
    {u"'(\\d{4})-(\\d\\d)-(\\d\\d)(?=[ '])"_s, u"'\\1\\2\\3"_s}, // whatever the order of dates
    bits,
    {u"\\bIDENTITY='Y'"_s, u"[IDENTITY]='Y'"_s},
    {u"NAME, DEFAULT\\b"_s, u"NAME, [DEFAULT]"_s},
    {u"\\bDEFAULT IS"_s, u"[DEFAULT] IS"_s},
    {u"\\bsysibm\\.systables\\b"_s,
     u"(SELECT UPPER(TABLE_NAME) AS name FROM INFORMATION_SCHEMA.TABLES) systables"_s},
    {u"\\bSYSIBM\\.SYSCOLUMNS\\b"_s,
     u"(SELECT T AS TBNAME, C AS NAME, N AS NULLS, D AS [DEFAULT], "
     u"CASE I WHEN 1 THEN 'Y' ELSE 'N' END AS [IDENTITY] FROM (%1) A) syscolumns"_s.arg(columnsOfTables)},
    {u"\\bSYSCAT\\.COLUMNS\\b"_s,
     u"(SELECT 'SYSTEM' AS TABSCHEMA, T AS TABNAME, C AS COLNAME, 4*S AS LENGTH, NULLIF(S,0) AS "
     u"STRINGUNITSLENGTH FROM (%1) A) syscatcolumns"_s.arg(columnsOfTables)},
    {u"IDENTITY_VAL_LOCAL\\(\\) FROM SYSIBM\\.SYSDUMMY1"_s, u"@@IDENTITY"_s},
    {u" FROM SYSIBM\\.SYSDUMMY1\\b"_s, {}},
    {u"\\bSYSIBM\\.SYSATTRIBUTES\\b"_s, u"(SELECT 1 AS A) sysattributes"_s},
    {u"\\bSYSTEM\\."_s, {}},
    // Definitions
    {u"GENERATED ALWAYS AS IDENTITY \\(.*?\\)"_s, u"IDENTITY (1, 1)"_s},
    {u"\\bWITH DEFAULT\\b"_s, u"DEFAULT"_s},
    {u"\\bADD COLUMN\\b"_s, u"ADD"_s},
    {u" SET DATA TYPE\\b"_s, {}},
    {u"\\bCLOB \\(1 M\\) LOGGED NOT COMPACT"_s, u"text"_s},
    {u"\\bBLOB \\(1 M\\) LOGGED NOT COMPACT"_s, u"image"_s},
    {u"\\bVARCHAR (\\(\\d+\\)) FOR BIT DATA"_s, u"varbinary\\1"_s},
    {u" CODEUNITS32\\)"_s, u")"_s},
    {u"(\" )(DATE|TIMESTAMP)\\b"_s, u"\\1datetime"_s},
    {u"\\bDECIMAL \\(19,4\\)"_s, u"money"_s},
};

const std::vector<Replacement> oracleWords = {
    bits,
    {u"\\buser_tables\\b"_s,
     u"(SELECT UPPER(TABLE_NAME) AS table_name FROM INFORMATION_SCHEMA.TABLES) user_tables"_s},
    {u"\\buser_tab_cols\\b"_s,
     u"(SELECT T AS table_name, UPPER(C) AS column_name, 4*S AS data_length, S AS char_length, "
     u"Y AS data_type, N AS nullable, "
     u"D AS data_default FROM (%1) A) user_tab_cols"_s.arg(columnsOfTables)},
    {u"\\buser_sequences\\b"_s,
     u"(SELECT UPPER(TABLE_NAME)+'_SEQUENCE' AS sequence_name FROM INFORMATION_SCHEMA.TABLES "
     u"WHERE COLUMNPROPERTY(OBJECT_ID(TABLE_NAME),'X_I','IsIdentity')=1) user_sequences"_s},
    {u"\\w+_sequence\\.CURRVAL FROM dual"_s, u"@@IDENTITY"_s},
    {u" FROM DUAL\\b"_s, {}},
    {u"(?<!PRIMARY )(?<!\")\\bKEY\\b"_s, u"[KEY]"_s},
    {u"(?<=, )(LEFT|PRINT|PROC|TOP|WHEN)(?=[,)])"_s, u"[\\1]"_s}, // columns that need no quotes there
    // Schemas
    {u"\\ball_users\\b"_s, u"(SELECT UPPER(name) AS username FROM sys.databases) all_users"_s},
    {u"^CREATE USER (\\w+) IDENTIFIED BY \".*\" ACCOUNT UNLOCK$"_s,
     u"CREATE DATABASE \\1 COLLATE Polish_CI_AS"_s},
    {u"^GRANT .* TO \\w+$"_s, u"SELECT 1"_s},
    {u"^DROP USER (\\w+) CASCADE$"_s, u"DROP DATABASE \\1"_s},
    {u"^CALL (\\w+)\\((.*)\\)$"_s, u"EXEC \\1 \\2"_s},
    // Definitions
    {u"\\bADD \\((.*)\\)$"_s, u"ADD \\1"_s},
    {u"\\bMODIFY \\((.*)\\)$"_s, u"ALTER COLUMN \\1"_s},
    {u"\\bVARCHAR2\\((\\d+)( CHAR)?\\)"_s, u"varchar(\\1)"_s},
    {u"\\bNUMBER\\(7\\)"_s, u"int"_s},
    {u"\\bBINARY_FLOAT\\b"_s, u"real"_s},
    {u"\\bBINARY_DOUBLE\\b"_s, u"money"_s},
    {u"(\" )DATE\\b"_s, u"\\1datetime"_s},
    {u"\\bRAW\\b"_s, u"varbinary"_s},
    {u"\\bCLOB\\b"_s, u"text"_s},
    {u"\\bBLOB\\b"_s, u"image"_s},
};

// "FETCH FIRST 1 ROWS ONLY" at the end of a SELECT as the TOP at its beginning
QString withTop(QString sql) {
    static const QRegularExpression limit(u" FETCH FIRST (\\d+) ROWS ONLY"_s);
    for (auto found = limit.match(sql); found.hasMatch(); found = limit.match(sql)) {
        sql.remove(found.capturedStart(), found.capturedLength());
        std::vector<int> selects = {-1}; // where the latest one in each pair of brackets ends
        for (const Token &token : sqlserver::syntax::tokenize(sql)) {
            if (token.begin >= found.capturedStart())
                break;
            if (token.is("("))
                selects.push_back(-1);
            else if (token.is(")"))
                selects.pop_back();
            else if (token.is("SELECT") || token.is("DISTINCT"))
                selects.back() = token.end();
        }
        sql.insert(selects.back(), u" TOP "_s + found.captured(1));
    }
    return sql;
}

const std::vector<Replacement> wordsOfBoth = {{u"\\bHEXTORAW\\('([\\da-f]*)'\\)"_s, u"0x\\1"_s},
                                              {u"\\bX'([\\da-f]*)'"_s, u"0x\\1"_s},
                                              {u"\\bLENGTH\\("_s, u"LEN("_s},
                                              {u"\\bSUBSTR\\("_s, u"SUBSTRING("_s},
                                              {u"\\|\\|"_s, u"+"_s}};

QString replaced(QString sql, const std::vector<Replacement> &words) {
    for (const auto &[pattern, by] : words)
        sql.replace(QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption |
                                                    QRegularExpression::DotMatchesEverythingOption),
                    by);
    return sql;
}

// Letters of UNISTR('\0142') and U&'\0142'
QString withPlainTexts(QString sql) {
    static const QRegularExpression escapedText(uR"(UNISTR\(('(?:[^']|'')*')\)|U&('(?:[^']|'')*'))"_s),
        letter(uR"(\\([\da-f]{4}|\\))"_s);
    for (auto text = escapedText.match(sql); text.hasMatch(); text = escapedText.match(sql)) {
        QString plain = text.captured(1) + text.captured(2);
        for (auto escape = letter.match(plain); escape.hasMatch();
             escape = letter.match(plain, escape.capturedStart() + 1)) {
            const QString code = escape.captured(1);
            plain.replace(escape.capturedStart(), escape.capturedLength(),
                          code == u"\\" ? QChar(u'\\') : QChar(code.toUShort(nullptr, 16)));
        }
        sql.replace(text.capturedStart(), text.capturedLength(), u'N' + plain);
    }
    return sql;
}

class ForeignServer final : public ado::Session {
public:
    ForeignServer(bool isDb2, const ado::ConnectionString &settings, std::unique_ptr<ado::Session> server)
        : isDb2(isDb2), rules(isDb2, settings), room(isDb2 ? db2Dialect() : oracleDialect()),
          server(std::move(server)) {
        this->server->execute(isDb2 ? u"SET DATEFORMAT dmy"_s : u"SET DATEFORMAT ymd"_s);
    }

    std::vector<ado::Result> execute(const QString &sql, std::span<ado::Parameter> parameters,
                                     const ado::ExecuteOptions &options) override {
        rules.check(sql, parameters);
        if (sql.startsWith(u"LOCK TABLE ")) {
            if (!server->inTransaction())
                refuse(u"LOCK TABLE without a transaction"_s, sql);
            return {};
        }
        if (!isDb2 && (sql.startsWith(u"CREATE SEQUENCE ") || sql.startsWith(u"ALTER SESSION ")))
            return {};
        if (!isDb2 && sql.startsWith(u"CREATE TRIGGER "))
            return numberRows();
        const QString turned =
            withTop(replaced(replaced(withPlainTexts(sql), wordsOfBoth), isDb2 ? db2Words : oracleWords));
        if (turned.startsWith(u"CREATE TABLE "))
            lastTable = turned;
        std::vector<ado::Parameter> kept(parameters.begin(), parameters.end());
        for (ado::Parameter &parameter : kept)
            if (!isDb2 && parameter.value.holds<QString>() && parameter.value.toString().isEmpty())
                parameter.value = {}; // Oracle has no empty texts
        room.learn(sql);
        room.check(turned, kept);
        auto results = server->execute(turned, kept, {.timeoutSeconds = options.timeoutSeconds});
        for (size_t i = 0; i < kept.size(); ++i)
            if (parameters[i].output)
                parameters[i].value = kept[i].value;
        for (ado::Result &result : results)
            for (ado::Column &column : result.columns)
                column = {.name = isDb2 ? column.name : column.name.toUpper(),
                          .type = column.type,
                          .size = column.size,
                          .nullable = column.nullable};
        return results;
    }

    void begin() override { server->begin(); }
    void commit() override { server->commit(); }
    void rollback() override { server->rollback(); }
    bool inTransaction() const override { return server->inTransaction(); }

private:
    // As the trigger would. The table was made just now, so it is empty.
    std::vector<ado::Result> numberRows() {
        const QString table = lastTable.section(u' ', 2, 2);
        server->execute(u"DROP TABLE "_s + table);
        return server->execute(
            lastTable.replace(u"X_I INT PRIMARY KEY"_s, u"X_I INT IDENTITY (1, 1) PRIMARY KEY"_s));
    }

    const bool isDb2;
    ForeignRules rules;
    ColumnRoom room;
    const std::unique_ptr<ado::Session> server;
    QString lastTable;
};

QString providerOf(int kind) { return kind == 2 ? u"IBMDADB2.1"_s : u"OraOLEDB.Oracle.1"_s; }

} // namespace

ForeignInstallation::ForeignInstallation(int databaseKind, const QString &folder) : kind(databaseKind) {
    const OtherServer &dialect = kind == 2 ? db2Dialect() : oracleDialect();
    setSqlDialect(dialect);
    MainVar::mainDatabaseKind = kind;
    const bool isDb2 = kind == 2;
    former = ado::setProvider(providerOf(kind), [=, &dialect](const ado::ConnectionString &settings, int) {
        const QString prefix = Installation::prefix.toString();
        QString database = settings.value(u"User ID"); // Oracle's schema
        if (database == u"SYSTEM")
            database = u"master"_s;
        if (isDb2) {
            const int company = settings.value(u"Data Source").right(2).toInt();
            database = company == 0 ? prefix + u"_bin"_s : prefix + u"_dane_"_s + QString::number(company);
        }
        return rewritingSession(
            dialect, std::make_unique<ForeignServer>(isDb2, settings,
                                                     ado::openSession(connectionTo(folder, database))));
    });
}

ForeignInstallation::~ForeignInstallation() {
    ado::setProvider(providerOf(kind), std::move(former));
    setSqlDialect(sqlServerDialect(1));
    MainVar::mainDatabaseKind = 1;
}
