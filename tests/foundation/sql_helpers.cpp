/*
 * Checks the SQL helpers, most of them against a temporary server. They find their connections
 * through the globals that SessionDatabases sets, and their boolean argument picks the common
 * database when true and the company's when false. Tests of pure text functions use plain TEST and
 * start no server.
 */
#include "foundation/sql_helpers.h"

#include "foundation/session_databases.h"
#include "foundation/stored_proc.h"
#include "platform/ado/ado_query.h"
#include "support/print_qstring.h"
#include "tables/coding_functions.h"
#include "tables/field_crypt.h"

#include <numeric>

using namespace Qt::StringLiterals;

using SqlHelpers = SessionDatabases;

TEST(NativeQuery, TurnsBooleanWordsIntoNumbers) {
    // Words in lower case stay as they are. Nothing changes inside quotes, brackets and comments,
    // within longer names, or behind ":" and "@", where the word is a name.
    const std::pair<QString, QString> cases[] = {
        {u"SELECT * FROM T WHERE A=True AND B=false"_s, u"SELECT * FROM T WHERE A=1 AND B=false"_s},
        {u"x=TRUE and y=True and z=true"_s, u"x=1 and y=1 and z=true"_s},
        {u"a=True or b=False"_s, u"a=1 or b=0"_s},
        {u"X_TrueValue=True"_s, u"X_TrueValue=1"_s},
        {u"[True]='True, it''s True' and \"False\"=True"_s, u"[True]='True, it''s True' and \"False\"=1"_s},
        {u"[a]]True']=True"_s, u"[a]]True']=1"_s},
        {u"a='True'"_s, u"a='True'"_s},
        {u"-- it's True\nSELECT True /* 'False */, False"_s, u"-- it's True\nSELECT 1 /* 'False */, 0"_s},
        {u"a=:True and @True=True"_s, u"a=:True and @True=1"_s},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(NativeQuery(text), expected);
}

TEST_F(SqlHelpers, ValuesTravelAsParameters) {
    ExecQuery(u"CREATE TABLE T (X_I int, A bit, B varchar(30)) INSERT INTO T (X_I) VALUES (7)"_s, true, 60);
    // Holds a boolean word, a quote and a parameter mark; put into the statement itself, it would
    // be rewritten or break it.
    const QString text = u"True; it's :False"_s;
    // ExecQuery returns the number of changed rows: one for 7, none for the unknown 8.
    for (const auto &[ide, rows] : {std::pair(7, 1), {8, 0}})
        EXPECT_EQ(ExecQuery(u"UPDATE T SET [A]=True, [B]=:Text WHERE [X_I]=:Ide"_s,
                            {{u"Ide"_s, ide}, {u"Text"_s, text}}, true, 60),
                  rows);
    const auto found = ParseSQL(u"SELECT B FROM T WHERE A=True AND B=:Text"_s, {{u"Text"_s, text}}, true, 90);
    EXPECT_EQ(found->FieldByName(u"B").AsString(), text);
    EXPECT_EQ(found->CommandTimeout, 90);
    // The lower-case word reaches the server unchanged, which takes it for a column it does not
    // know.
    EXPECT_THROW(ParseSQL(u"SELECT B FROM T WHERE A=false"_s, true, 60), DatabaseError);
    // The one data set left is the query held by found.
    EXPECT_EQ(common.DataSetCount(), 1) << "the query that failed is gone";
}

TEST_F(SqlHelpers, QueriesOfAClosedDatabaseStayClosed) {
    // The company's connection is not open yet. The caller still gets a query object, inactive and
    // without a statement.
    const auto closed = ParseSQL(u"SELECT 1"_s, false, 60);
    EXPECT_FALSE(closed->Active());
    EXPECT_EQ(closed->SQL(), QString());
}

TEST_F(SqlHelpers, WorkIsStoredWholeOrNotAtAll) {
    common.Execute(u"CREATE TABLE T (N int PRIMARY KEY)"_s);
    const auto add = [](int n) {
        // Opens a transaction of its own, which becomes a nested one when add() runs inside
        // another inTransaction.
        inTransaction(true, [n] { ExecQuery(u"INSERT INTO T VALUES (:N)"_s, {{u"N"_s, n}}, true, 60); });
    };
    add(1);
    const auto addNewAndKnown = [&] {
        add(2);
        add(1);
    };
    // The 2 goes in first, then the known 1 breaks the primary key. The finished inner transaction
    // must not save the 2, so only the first row remains.
    EXPECT_THROW(inTransaction(true, addNewAndKnown), DatabaseError);
    EXPECT_FALSE(common.InTransaction());
    EXPECT_EQ(ParseSQL(u"SELECT N FROM T"_s, true, 60)->RecordCount(), 1);
}

TEST_F(SqlHelpers, UsersAreNamedByTheirNumber) {
    // The missing table USERS is an error, while an unknown number in an existing table just gives
    // an empty name.
    EXPECT_THROW(Lib::GetUserName(1), DatabaseError);
    common.Execute(
        u"CREATE TABLE USERS (X_I int, Nazwa varchar(30)) INSERT INTO USERS VALUES (1, 'ŁUCJA')"_s);
    EXPECT_EQ(Lib::GetUserName(1), u"ŁUCJA"_s);
    EXPECT_EQ(Lib::GetUserName(2), QString());
}

TEST_F(SqlHelpers, TablesExistOrNot) {
    common.Execute(u"CREATE TABLE [A]]'B] (N int)"_s);
    company.Execute(u"CREATE TABLE KARTA (N int)"_s);
    // The helper takes the plain name: the doubled bracket belongs to the SQL notation only, and
    // letter case does not matter.
    EXPECT_TRUE(TableExists(u"a]'b"_s, true));
    EXPECT_FALSE(TableExists(u"KARTA"_s, true));
    EXPECT_TRUE(TableExists(u"KARTA"_s, false));

    const QScopedValueRollback source(MainVar::mainSQLServer, server.folder());
    // Would end the password and begin another Data Source if it went into the connection string
    // unquoted.
    const QScopedValueRollback password(MainVar::mainSQLPassword, u"a;Data Source='x"_s);
    // A database given by name outweighs the boolean argument: KARTA is found although true stands
    // for the common one.
    EXPECT_TRUE(TableExists(u"KARTA"_s, true, companyName));
    EXPECT_FALSE(TableExists(u"KARTA"_s, false, commonName));
    // A database that cannot be opened counts as one without the table, and nothing is thrown.
    EXPECT_FALSE(TableExists(u"KARTA"_s, false, u"missing"_s));
}

TEST_F(SqlHelpers, TheUserLogTakesAnyText) {
    createCommonTable(u"USERLOG");
    const QScopedValueRollback user(MainVar::mainUserIde, 5), firm(MainVar::mainFirmaIde, 3);
    // A TDateTime counts days, so a second is 1/86400. The check below allows some seconds around
    // the call, since the stored time may be rounded.
    const TDateTime second = 1.0 / 86'400, before = now();
    WriteUserLog(u"Błąd 'True'"_s, u"Can't open :A"_s);
    const auto log = ParseSQL(u"SELECT * FROM USERLOG"_s, true, 60);
    EXPECT_EQ(log->FieldByName(u"X_IUSER").AsInteger(), 5);
    EXPECT_EQ(log->FieldByName(u"X_IFIRMA").AsInteger(), 3);
    EXPECT_EQ(log->FieldByName(u"TITLE").AsString(), u"Błąd 'True'"_s);
    EXPECT_EQ(log->FieldByName(u"VALUE").AsString(), u"Value%Can't open :A\r\n"_s);
    const TDateTime logged = log->FieldByName(u"TIME").AsDateTime();
    EXPECT_TRUE(logged > before - 2 * second && logged < now() + second);
    // DATE holds the same moment as TIME, cut to the day.
    EXPECT_EQ(log->FieldByName(u"DATE").AsDateTime(), dateOf(logged));
}

TEST(SqlFormatFloat, HasFourDecimalsAndAPoint) {
    EXPECT_EQ(SQLFormatFloat(2.5), u"2.5000"_s);
    EXPECT_EQ(SQLFormatFloat(-1234567.89126), u"-1234567.8913"_s);
    EXPECT_EQ(SQLFormatFloat(0), u"0.0000"_s);
}

TEST_F(SqlHelpers, TheServerReadsCodedColumns) {
    // Also brings the former key back after the loop below has resized and filled the global.
    const QScopedValueRollback none(MainVar::mainFieldKey, QByteArray());
    EXPECT_EQ(DecodeFieldSQL(u"dbo."_s, u"C"_s, 5), u"C"_s);

    RFunc functions;
    addCodingFunctions(functions);
    // The decoding expression is worked out by the server, so the functions have to be in place
    // before the first query.
    ASSERT_TRUE(functions.InitBin().empty());
    // The single row is there for the UPDATE in decoded() to overwrite.
    common.Execute(u"CREATE TABLE T (C varchar(30)) INSERT INTO T VALUES (NULL)"_s);
    // Stores a value and lets the server decode it, so the encoding done here is checked against
    // the decoding done in SQL.
    const auto decoded = [](const Variant &stored) {
        ExecQuery(u"UPDATE T SET C=:C"_s, {{u"C"_s, stored}}, true, 60);
        const QString expression = DecodeFieldSQL(u"dbo."_s, u"C"_s, 20);
        return ParseSQL(u"SELECT %1 FROM T"_s.arg(expression), true, 60)->Fields().front()->Value();
    };
    // With high key bytes marker, letters and length all wrap around.
    for (const int firstByte : {0x13, 0xE1}) {
        MainVar::mainFieldKey.resize(128);
        // Fills the key with 128 consecutive bytes: from 0x13 up to 0x92, or from 0xE1 past 0xFF
        // and on to 0x60.
        std::iota(MainVar::mainFieldKey.begin(), MainVar::mainFieldKey.end(), firstByte);
        for (const QString &name : {u"Żółć-Kowalska "_s, u"x"_s, QString(20, u'ń')})
            EXPECT_EQ(decoded(EncodeFieldString(name)).toString(), name);
        // A text stored without coding comes back unchanged, and NULL stays NULL.
        EXPECT_EQ(decoded(u"Nowak"_s).toString(), u"Nowak"_s);
        EXPECT_TRUE(decoded({}).isNull());
    }
}
