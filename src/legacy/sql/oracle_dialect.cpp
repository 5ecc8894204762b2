/*
 * Supplies what is particular to Oracle in the SQL that the program writes. Oracle has no database
 * for each firm here but a schema, which is at once a user, so making, naming and connecting all
 * turn on the user's name. Numbered tables rest on a sequence and a trigger: numberRows makes
 * them, and isNumbered and lastNumber find the sequence again through sequenceOf. companyScript
 * and statementsOf are a pair, as the second recognises the ends of statements by the way the
 * first and the definitions write them.
 */
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "legacy/sql/column_types.h"
#include "legacy/sql/other_server.h"
#include "platform/ado/connection_string.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using ado::connectionValue;

namespace {

// Columns that Oracle takes only between double quotation marks: words of its SQL. Others need none.
constexpr QStringView quotedWords[] = {u"DATE",    u"TIME", u"SIZE",   u"FROM", u"TO", u"ORDER",
                                       u"TRIGGER", u"USER", u"VALUES", u"MODE", u"UID"};
// These were created in small letters.
constexpr QStringView smallNames[] = {u"_1_i_2_dziecko", u"_3_dziecko"};

bool isOneOf(const QString &name, std::span<const QStringView> names) {
    return std::ranges::any_of(names,
                               [&](QStringView one) { return one.compare(name, Qt::CaseInsensitive) == 0; });
}

QString quotedName(const QString &name) {
    // A quoted name must match the stored one letter by letter. These two keep their small
    // letters, while other names are raised to capitals, as Oracle does itself with unquoted ones.
    for (const QStringView small : smallNames)
        if (small.compare(name, Qt::CaseInsensitive) == 0)
            return doubleQuoted(small.toString());
    return doubleQuoted(name.toUpper());
}

QString nameInStatement(const QString &name) {
    // Orders stays as it is and date becomes "DATE". A name that begins with an underscore is not
    // plain, so the two in small letters come out quoted as well.
    return isPlainName(name) && !isOneOf(name, quotedWords) ? name : quotedName(name);
}

// The connection's user owns the tables, so they have no schema. All names are kept in capitals.
class OracleDialect final : public OtherServer {
public:
    OracleDialect()
        : OtherServer(abilities(), {.usualUser = {},
                                    .localServerKey = {},
                                    .ofSqlServer = false,
                                    .serverInfo = u"Oracle",
                                    .dateFormat = u"yyyy.mm.dd",
                                    .companyScript = u"createORA_dane.txt"}) {}

    // Else the language of the computer decides how a text for a date or a number is read.
    QString sessionStart() const override {
        return u"ALTER SESSION SET NLS_DATE_FORMAT='YYYY.MM.DD HH24:MI:SS' NLS_NUMERIC_CHARACTERS='.,'"_s;
    }

    QString columnName(const QString &name) const override { return nameInStatement(name); }
    QString tableName(const QString &name) const override { return nameInStatement(name); }
    QString tableOfOneRow() const override { return u"DUAL"_s; }
    bool allowsTableAs() const override { return false; }
    bool insertsSeveralRows() const override { return false; }
    // Oracle stores an empty text as NULL, so the two cannot be told apart afterwards.
    bool emptyIsNull() const override { return true; }
    QString procedureCall(const QString &name, const QString &arguments) const override {
        return u"CALL %1(%2)"_s.arg(name, arguments);
    }

    // --- Definitions

    QStringList createTable(const QString &table, std::span<const Column> columns) const override {
        QStringList definitions;
        bool numbered = false;
        for (const Column &column : columns) {
            if (column.isKey) {
                // Any key becomes an INT, whatever its type. PRIMARY KEY already rules out NULL.
                definitions += columnName(column.name) + u" INT PRIMARY KEY"_s;
                numbered |= column.type == TFieldType::AutoInc;
            } else if (const QString text = definition(column); !text.isEmpty()) {
                // Quoting in capitals names the same column as the unquoted form, so statements
                // may later use either.
                definitions += quotedName(column.name) + u' ' + text;
            }
        }
        QStringList statements = {u"CREATE TABLE %1 (%2 )"_s.arg(tableName(table), definitions.join(u", "))};
        // The trigger refers to the table, so the table has to come first.
        return numbered ? statements + numberRows(table) : statements;
    }

    QStringList addColumn(const QString &table, const Column &column) const override {
        // The column must be there before the trigger that fills it is created.
        if (column.type == TFieldType::AutoInc)
            return alterTable(table, u"ADD (X_I INT PRIMARY KEY)"_s) + numberRows(table);
        const QString text = definition(column);
        return text.isEmpty() ? QStringList()
                              : alterTable(table, u"ADD (%1 %2)"_s.arg(quotedName(column.name), text));
    }

    // A text of 2000 letters exceeds longestText, and definition would make it a memo. Passing
    // 4000 both as the size and as the limit keeps the ordinary text type, since 4000 is not
    // greater than 4000. That branch goes round definition and so carries no default and no NOT
    // NULL. A blob yields no statement.
    QStringList alterColumn(const QString &table, const Column &column) const override {
        // No text becomes a memo any more. It gets the longest column that there is.
        const QString text =
            isBlobType(column.type) ? QString()
            : isTextType(column.type) && column.size > longestText
                ? columnTypeFor(column.type, bytesOfColumn, &ColumnTypes::oracle, bytesOfColumn)
                : definition(column);
        return text.isEmpty() ? QStringList()
                              : alterTable(table, u"MODIFY (%1 %2)"_s.arg(columnName(column.name), text));
    }

    // Drops the object only if it exists: SELECT INTO raises NO_DATA_FOUND when the catalogue has
    // no such name, and the handler ignores it. EXECUTE IMMEDIATE is needed because PL/SQL takes
    // no DROP directly. The word is compared with object_type and must be in capitals, for example
    // PROCEDURE.
    Question dropObject(const QString &, const QString &word, const QString &name) const override {
        return {u"DECLARE\r\n"
                u"  v_PN user_procedures.object_name%TYPE;\r\n"
                u"BEGIN\r\n"
                u"  SELECT object_name INTO v_PN\r\n"
                u"  FROM user_objects WHERE object_type='%1' AND object_name='%2';\r\n"
                u"    EXECUTE IMMEDIATE 'DROP %1 '||v_PN;\r\n"
                u"  EXCEPTION\r\n"
                u"    WHEN NO_DATA_FOUND THEN\r\n"
                u"\t  NULL;\r\n"
                u"END;"_s.arg(word, DoubleAsterisks(name.toUpper())),
                {}};
    }

    // --- Catalogue

    Question tableNamed(const QString &table) const override {
        return {u"SELECT table_name FROM user_tables WHERE table_name = :Name"_s,
                {{u"Name"_s, table.toUpper()}}};
    }
    Question columnNamed(const QString &table, const QString &column) const override {
        return columnFact(u"column_name", table, column);
    }
    Question lengthOf(const QString &table, const QString &column) const override {
        return columnFact(length, table, column);
    }
    Question allowsNull(const QString &table, const QString &column) const override {
        return columnFact(u"CASE nullable WHEN 'N' THEN 0 ELSE 1 END", table, column);
    }
    QString columnLengths() const override {
        return u"SELECT column_name as N, %1 as L, 167 as P, table_name as T FROM user_tab_cols "
               u"ORDER BY table_name"_s.arg(length);
    }

    // --- Written rows

    Question isNumbered(const QString &table) const override {
        // A table counts as numbered if its sequence exists. The sequence is created without
        // quotes, so Orders is looked up as ORDERS_SEQUENCE.
        return {u"SELECT sequence_name FROM user_sequences WHERE sequence_name = :Name"_s,
                {{u"Name"_s, sequenceOf(table).toUpper()}}};
    }
    QString lastNumber(const QString &table) const override {
        // CURRVAL is defined only after NEXTVAL was used in the same session. The trigger does
        // that during an INSERT, so ask on the same connection and after inserting.
        return u"SELECT %1.CURRVAL FROM dual"_s.arg(sequenceOf(table));
    }
    Question columnDefaults(const QString &table) const override {
        return {u"SELECT column_name, data_default FROM user_tab_cols "
                u"WHERE table_name = :TableName AND data_default IS NOT NULL"_s,
                {{u"TableName"_s, table.toUpper()}}};
    }

    // --- Databases are schemas, each with a user of its name

    QString commonDatabase() const override { return databasePrefix() + u"_bin"_s; }
    QString companyDatabase(int firm) const override {
        // Firm 3 under the prefix ABC has the schema ABC_dane_3. These names later stand in
        // statements without quotes, which the check in databasePrefix makes possible.
        return databasePrefix() + u"_dane_"_s + QString::number(firm);
    }
    QString serverDatabase() const override { return u"SYSTEM"_s; }
    QString standingConnection(const QString &schema) const override {
        if (mainSQLPassword.contains(u'"')) // it also stands quoted in the statement that makes a schema
            throw DatabaseError(u"Hasło do serwera Oracle nie może zawierać cudzysłowu"_s);
        // The schema itself is the user who logs in, with the one password that createDatabase
        // gives to each schema.
        return u"Provider=OraOLEDB.Oracle.1;User ID=%1;Password=%2;Persist Security Info=True;Data Source=%3"_s
            .arg(connectionValue(schema), connectionValue(mainSQLPassword), connectionValue(mainSQLServer));
    }

    std::vector<Step> createDatabase(const QString &schema) const override {
        // The user must exist before anything can be granted to it. Each step pairs a statement
        // with the message for its failure; the message is made from create before the password is
        // added, so it does not reveal it.
        const QString create = u"CREATE USER "_s + schema, grant = u"GRANT CONNECT, RESOURCE TO "_s + schema,
                      giveRoom = u"GRANT UNLIMITED TABLESPACE TO "_s + schema; // part of RESOURCE until 12.1
        return {{create + u" IDENTIFIED BY "_s + doubleQuoted(mainSQLPassword) + u" ACCOUNT UNLOCK"_s,
                 u"Błąd "_s + create},
                {grant, u"Błąd "_s + grant},
                {giveRoom, u"Błąd "_s + giveRoom}};
    }
    QStringList dropDatabase(const QString &schema) const override {
        // Without CASCADE Oracle refuses to drop a user who still owns objects.
        return {u"DROP USER %1 CASCADE"_s.arg(schema)};
    }
    Question databaseNamed(const QString &schema) const override {
        return {u"SELECT username FROM all_users WHERE username=UPPER(:Name)"_s, {{u"Name"_s, schema}}};
    }

    // A statement ends with the line that holds ");" or "1;", and a trigger with one that holds "/".
    QString companyScript(const QStringList &statements) const override {
        // A statement that ends with a semicolon is a trigger's block and gets a line with a
        // slash. Others get the semicolon that they lack.
        QString script;
        for (const QString &statement : statements)
            script += QString(statement).replace(u'\n', u"\r\n"_s) +
                      (statement.endsWith(u';') ? u"\r\n/\r\n"_s : u";\r\n"_s);
        return script;
    }
    QString scriptStart() const override { // "&" would ask for a value
        return u"SET DEFINE OFF\n"_s + sessionStart() + u";\n"_s;
    }
    QString bytes(const QString &quotedDigits) const override { return u"HEXTORAW(%1)"_s.arg(quotedDigits); }
    QString escapedText(const QString &quoted) const override { return u"UNISTR(%1)"_s.arg(quoted); }
    QStringList statementsOf(const QString &companyScript) const override {
        QStringList statements;
        QString statement;
        // Cuts from the first end mark in the gathered text. Up to ten letters go, enough for the
        // mark and the line end after it, and remove stops at the end of the text.
        const auto endAt = [&](QChar end) {
            constexpr int withLineEnd = 10;
            statements += statement.remove(statement.indexOf(end), withLineEnd);
            statement.clear();
        };
        for (const QString &line : companyScript.split(u"\r\n"_s, Qt::SkipEmptyParts)) {
            // The end of CREATE TABLE is " );" and that of CREATE SEQUENCE "BY 1;", which the two
            // tests below catch. The trigger's inner lines end with "dual;" and "END;", which they
            // do not, so it is gathered up to its slash and keeps its last semicolon. A change to
            // the texts in createTable or numberRows must keep these endings.
            statement += line + u"\r\n"_s;
            if (line.contains(u");"_s) || line.contains(u"1;"_s))
                endAt(u';');
            else if (line.contains(u'/'))
                endAt(u'/');
        }
        return statements;
    }

private:
    // 4000 / 3 gives 1333 letters, the most that fit even if each takes three bytes.
    static constexpr int bytesOfColumn = 4000, bytesOfLetter = 3, longestText = bytesOfColumn / bytesOfLetter;
    // Of texts in letters, and none of a memo. DATA_LENGTH has the bytes.
    static constexpr QStringView length =
        u"CASE WHEN data_type='CLOB' THEN -1 WHEN char_length>0 THEN char_length ELSE data_length END";

    static constexpr Abilities abilities() {
        Abilities oracle = shared;
        oracle.keepEditedRow = oracle.masterKeyAtPost = false;
        return oracle;
    }

    QString columnType(TFieldType type, int size) const override {
        return columnTypeFor(type, size, &ColumnTypes::oracle, longestText);
    }
    QString defaultText(const Column &column) const override {
        if (column.defaultValue.isEmpty())
            return u" NOT NULL"_s;
        const bool isTruth = column.type == TFieldType::Boolean;
        // A Boolean default other than exactly 1 is written as 0, so the text False gives DEFAULT
        // 0 NOT NULL. Oracle wants DEFAULT before NOT NULL.
        const QString value = isTruth && column.defaultValue != u"1" ? u"0"_s : column.defaultValue;
        return u" DEFAULT %1 NOT NULL"_s.arg(value);
    }

    static QString sequenceOf(const QString &table) { return table + u"_sequence"_s; }

    QStringList alterTable(const QString &table, const QString &change) const {
        return {u"ALTER TABLE %1 \r\n%2"_s.arg(tableName(table), change)};
    }

    QStringList numberRows(const QString &table) const {
        // The trigger sets X_I on each insert and overwrites a number that the statement gives.
        // The column name is fixed in its text, so a numbered table must call its key X_I.
        return {u"CREATE SEQUENCE %1 START WITH 1 INCREMENT BY 1"_s.arg(sequenceOf(table)),
                u"CREATE TRIGGER %1_trigger BEFORE INSERT ON %2 FOR EACH ROW\n"
                u"BEGIN\n"
                u"  SELECT %3.nextval INTO :NEW.X_I FROM dual;\n"
                u"END;"_s.arg(table, tableName(table), sequenceOf(table))};
    }

    // In capitals on both sides: not all names were created in them.
    static Question columnFact(QStringView fact, const QString &table, const QString &column) {
        // A column is found whatever the case of its letters, unlike in DB2, where they must match
        // exactly.
        return {u"SELECT %1 FROM user_tab_cols WHERE table_name=UPPER(:TableName) "
                u"AND UPPER(column_name)=UPPER(:FieldName)"_s.arg(fact),
                {{u"TableName"_s, table}, {u"FieldName"_s, column}}};
    }
};

} // namespace

const OtherServer &oracleDialect() {
    static const OracleDialect dialect;
    return dialect;
}
