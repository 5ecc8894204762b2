/*
 * Supplies what is particular to DB2 in the SQL that the program writes: names, column
 * definitions, questions to the catalogue, database names and connection strings. Methods that
 * return a Question or a list of statements only build text and parameters; running them is left
 * to the caller. Definitions pass from createTable or addColumn through the inherited definition,
 * which calls back columnType and defaultText here. The names of databases and the connection
 * depend on the settings in MainVar, which must be filled before those methods are called. One
 * constant object serves all callers.
 */
#include "foundation/main_var.h"
#include "legacy/sql/column_types.h"
#include "legacy/sql/other_server.h"
#include "platform/ado/connection_string.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using ado::connectionValue;

namespace {

// Tables lie in the schema SYSTEM under names in capitals; columns keep their letter case, so every statement
// quotes them.
class Db2Dialect final : public OtherServer {
public:
    Db2Dialect()
        : OtherServer(abilities(), {.usualUser = u"db2admin",
                                    .localServerKey = u"ExpressC",
                                    .ofSqlServer = false,
                                    .serverInfo = u"DB2",
                                    .dateFormat = u"dd.mm.yyyy",
                                    .companyScript = u"createDB2_dane.txt"}) {}

    QString columnName(const QString &name) const override { return doubleQuoted(name); }
    QString tableName(const QString &name) const override {
        // DB2 turns an unquoted name into capitals by itself, but takes a quoted one letter by
        // letter. Hence the toUpper: Order items becomes SYSTEM."ORDER ITEMS", the same form that
        // the catalogue questions look for.
        return u"SYSTEM."_s + (isPlainName(name) ? name : doubleQuoted(name.toUpper()));
    }
    QString tableOfOneRow() const override { return u"SYSIBM.SYSDUMMY1"_s; }
    bool allowsTableAs() const override { return true; }
    bool insertsSeveralRows() const override { return true; }
    bool emptyIsNull() const override { return false; }
    QString procedureCall(const QString &, const QString &) const override { refuseProcedures(); }

    // --- Definitions

    QStringList createTable(const QString &table, std::span<const Column> columns) const override {
        QStringList definitions;
        // An empty text means that the column has no definition here, and it is left out of the
        // table.
        for (const Column &column : columns)
            if (const QString text = column.isKey ? key(table, column) : definition(column); !text.isEmpty())
                definitions += columnName(column.name) + u' ' + text;
        return {u"CREATE TABLE %1 (%2 )"_s.arg(tableName(table), definitions.join(u" , "))};
    }

    QStringList addColumn(const QString &table, const Column &column) const override {
        // Numbering comes only with createTable. For an AutoInc column the caller gets an empty
        // list, not an error.
        const QString text = column.type == TFieldType::AutoInc ? QString() : definition(column);
        if (text.isEmpty())
            return {};
        return {
            u"ALTER TABLE %1 \r\nADD COLUMN %2 %3"_s.arg(tableName(table), columnName(column.name), text)};
    }

    QStringList alterColumn(const QString &table, const Column &column) const override {
        if (!isTextType(column.type)) // of others it would ask to reorganise the table
            return {};
        // Only the type changes. Whether the column allows NULL, and its default, stay as they
        // were.
        return {u"ALTER TABLE %1 \r\nALTER COLUMN %2 SET DATA TYPE %3"_s.arg(
            tableName(table), columnName(column.name), columnType(column.type, column.size))};
    }

    Question dropObject(const QString &, const QString &, const QString &) const override {
        refuseProcedures();
    }

    // --- Catalogue

    Question tableNamed(const QString &table) const override {
        // The catalogue holds table names in capitals, so the value must be in capitals too.
        // Column names are passed unchanged in the other questions, as they were created between
        // quotes.
        return {u"select name from sysibm.systables where name = :Name"_s, {{u"Name"_s, table.toUpper()}}};
    }
    Question columnNamed(const QString &table, const QString &column) const override {
        return columnFact(u"NAME", table, column);
    }
    Question lengthOf(const QString &table, const QString &column) const override {
        return {u"SELECT %1 FROM SYSCAT.COLUMNS WHERE (TABSCHEMA='SYSTEM') AND (TABNAME=:TableName) "
                u"AND (COLNAME=:FieldName)"_s.arg(length),
                {{u"TableName"_s, table.toUpper()}, {u"FieldName"_s, column}}};
    }
    Question allowsNull(const QString &table, const QString &column) const override {
        return columnFact(u"CASE NULLS WHEN 'N' THEN 0 ELSE 1 END", table, column);
    }
    QString columnLengths() const override {
        return u"SELECT COLNAME as N, %1 as L, 167 as P, TABNAME as T FROM SYSCAT.COLUMNS "
               u"WHERE TABSCHEMA='SYSTEM' ORDER BY TABNAME"_s.arg(length);
    }

    // --- Written rows

    Question isNumbered(const QString &table) const override {
        // columnFact ends inside its WHERE clause, which lets one more condition be appended. A
        // row comes back only if X_I exists and is an identity column; otherwise the answer is
        // empty.
        Question question = columnFact(u"NAME", table, u"X_I"_s);
        question.sql += u" AND (IDENTITY='Y')"_s;
        return question;
    }
    QString lastNumber(const QString &) const override {
        // The function gives the last identity value assigned on this same connection, whatever
        // the table. Ask before another numbered row is inserted.
        return u"SELECT IDENTITY_VAL_LOCAL() FROM "_s + tableOfOneRow();
    }
    Question columnDefaults(const QString &table) const override {
        return {
            u"SELECT NAME, DEFAULT FROM SYSIBM.SYSCOLUMNS WHERE (TBNAME=:TableName) AND (DEFAULT IS NOT NULL)"_s,
            {{u"TableName"_s, table.toUpper()}}};
    }

    // --- Databases. Their names have room for five letters of the prefix, from its fifth on

    QString commonDatabase() const override { return database(0); }
    QString companyDatabase(int firm) const override {
        constexpr int lastFirm = 99;
        // The upper limit follows from the two digits that database gives to the number.
        if (firm < 1 || firm > lastFirm) // 0 is the common database
            throw DatabaseError(u"Na serwerze DB2 numer firmy musi być od 1 do %1"_s.arg(lastFirm));
        return database(firm);
    }
    QString serverDatabase() const override { return u"TOOLSDB"_s; }
    QString standingConnection(const QString &database) const override {
        // connections.cpp registers this provider name and takes the string apart again: Data
        // Source becomes the ODBC database, and Location the host, with a port if a colon follows.
        // All four values are filled in by one arg call, so a % in the password is not taken for a
        // place to fill.
        return u"Provider=IBMDADB2.1;Password=%1;Persist Security Info=True;User ID=%2;Data Source=%3;"
               u"Location=%4;Mode=ReadWrite;Extended Properties=\"\""_s.arg(
                   connectionValue(mainSQLPassword), connectionValue(mainSQLUser), connectionValue(database),
                   connectionValue(mainSQLServer));
    }

    std::vector<Step> createDatabase(const QString &) const override { return {}; } // the site has made it
    QStringList dropDatabase(const QString &database) const override {
        return {u"DROP DATABASE "_s + database};
    }
    Question databaseNamed(const QString &) const override {
        // The name plays no part in the query. databaseToAsk returns the very database in
        // question, so it is asked there, and a count always brings one row.
        return {u"SELECT COUNT(*) FROM SYSIBM.SYSATTRIBUTES"_s, {}};
    }
    QString databaseToAsk(const QString &about) const override { return about; }

    // Each statement ends with the line that holds a semicolon.
    QString companyScript(const QStringList &statements) const override {
        return statements.join(u";\r\n") + u";\r\n"_s;
    }
    QString bytes(const QString &quotedDigits) const override { return u'X' + quotedDigits; }
    QString escapedText(const QString &quoted) const override { return u"U&"_s + quoted; }
    QStringList statementsOf(const QString &companyScript) const override {
        // The last element is the statement being gathered. The script "A, B;, C;" in three lines
        // gives A and B joined as one statement, then C.
        QStringList statements = {QString()};
        for (const QString &line : companyScript.split(u"\r\n"_s, Qt::SkipEmptyParts)) {
            statements.back() += statements.back().isEmpty() ? line : u"\r\n"_s + line;
            if (line.contains(u';')) {
                // The semicolon goes, along with whatever follows it on the line.
                statements.back().truncate(statements.back().lastIndexOf(u';'));
                statements += QString();
            }
        }
        // Drops the element begun after the last semicolon. Lines that no semicolon closes are
        // lost with it.
        statements.removeLast();
        return statements;
    }

private:
    // Of texts in letters. LENGTH has their bytes.
    static constexpr QStringView length = u"COALESCE(STRINGUNITSLENGTH, LENGTH)";

    // Static, because the constructor calls it for the base class before the object itself exists.
    static constexpr Abilities abilities() {
        Abilities db2 = shared;
        db2.alterColumns = db2.makeDatabases = false;
        return db2;
    }

    [[noreturn]] static void refuseProcedures() {
        throw Exception(u"Stored procedures for DB2 not implemented"_s);
    }

    static QString database(int number) {
        // The prefix ABCDEFGHIJ and firm 3 give PEFGHI03, eight letters, the most that DB2 allows
        // in a database name. The second arg can rely on the first, since databasePrefix lets no %
        // through.
        return u"P%1%2"_s.arg(databasePrefix().mid(4, 5)).arg(number, 2, 10, QChar(u'0'));
    }

    QString columnType(TFieldType type, int size) const override {
        // The limit is 32672 / 4 = 8168 letters, counting four bytes for each. A longer text gets
        // the type of a memo.
        constexpr int bytesOfColumn = 32'672, bytesOfLetter = 4;
        return columnTypeFor(type, size, &ColumnTypes::db2, bytesOfColumn / bytesOfLetter);
    }
    QString defaultText(const Column &column) const override {
        return u" NOT NULL"_s +
               (column.defaultValue.isEmpty() ? QString() : u" WITH DEFAULT "_s + column.defaultValue);
    }

    // The result holds the rest of the column's definition and, after a comma, the constraint of
    // the table, which works because createTable joins its parts with commas. GENERATED ALWAYS
    // makes DB2 refuse a number given in an INSERT, so X_I must be left out there. NO CACHE avoids
    // the gaps that cached numbers leave when the database stops.
    static QString key(const QString &table, const Column &column) {
        const bool numbered = column.type == TFieldType::AutoInc;
        if (!numbered && column.type != TFieldType::Integer)
            return {};
        return u"INTEGER NOT NULL%1, CONSTRAINT PK_%2 PRIMARY KEY (%3)"_s.arg(
            numbered ? u" GENERATED ALWAYS AS IDENTITY (START WITH 1, INCREMENT BY 1, NO CACHE)"_s
                     : QString(),
            table, isPlainName(column.name) ? column.name : doubleQuoted(column.name));
    }

    static Question columnFact(QStringView fact, const QString &table, const QString &column) {
        return {
            u"SELECT %1 FROM SYSIBM.SYSCOLUMNS WHERE (TBNAME=:TableName) AND (NAME=:FieldName)"_s.arg(fact),
            {{u"TableName"_s, table.toUpper()}, {u"FieldName"_s, column}}};
    }
};

} // namespace

const OtherServer &db2Dialect() {
    // Built at the first call and kept until the program ends, so callers may hold the reference.
    static const Db2Dialect dialect;
    return dialect;
}
