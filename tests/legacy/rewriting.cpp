/*
 * Checks by their texts how statements in SQL Server's manner become those of DB2 and Oracle;
 * nothing is sent to a server. native sets the dialect of the whole program and passes a statement
 * through NativeQuery. The two dialects are also asked directly for locks, tables, columns,
 * scripts and the dropping of objects. What is already in a server's own form has to come out
 * unchanged, so that generated statements can pass through the same rewriting.
 */
#include "foundation/sql_helpers.h"
#include "legacy/sql/bracketed_names.h"
#include "legacy/sql/other_server.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"
#include "tables/description/create_sql.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

class Rewriting : public testing::Test {
protected:
    // The dialect outlives the test, so tests that run later would otherwise have their statements
    // rewritten for the server used last.
    ~Rewriting() override { setSqlDialect(sqlServerDialect(1)); }

    static QString native(const SqlDialect &dialect, const QString &sql) {
        setSqlDialect(dialect);
        return NativeQuery(sql);
    }
};

// One statement and what two servers are to get. What SQL Server gets is derived from the first
// text in the loop.
struct Rewritten {
    QString sql, db2, oracle;
};

} // namespace

// Bits are joined by means of BITAND, since neither result keeps the operators. X | 8 becomes
// X-BITAND(X, 8)+8, so 5 gives 5-0+8=13, and 13 gives 13-8+8=13. For X ^ 8 the common bits are
// taken away twice, so 13 gives 13-8-8+8=5, while 5 gives 13.
TEST_F(Rewriting, SaysTheSameToEachServer) {
    // DB2 gets quoted names and the schema SYSTEM before its tables; Oracle gets bare names
    // wherever it accepts them. Lock hints fall away on both. Texts in apostrophes and comments
    // stay untouched, even where they contain brackets, "dbo." or what looks like a parameter.
    // Several rows after VALUES stay together on DB2, while Oracle gets a SELECT from DUAL for
    // each, joined by UNION ALL.
    static const Rewritten cases[] = {
        {u"SELECT A.[Imie] FROM PRACOWNK A WITH (NOLOCK), HISTORIA B WHERE B.[AktZatrudnienie]=1 AND "
         u"A.[Imie]<>'a@b [x]'"_s,
         u"SELECT A.\"Imie\" FROM SYSTEM.PRACOWNK A , SYSTEM.HISTORIA B WHERE B.\"AktZatrudnienie\"=-1 AND "
         u"A.\"Imie\"<>'a@b [x]'"_s,
         u"SELECT A.Imie FROM PRACOWNK A , HISTORIA B WHERE B.AktZatrudnienie=-1 AND A.Imie<>'a@b [x]'"_s},
        // Truth, whatever the letter case of the column and with blanks; other columns keep their 1
        {u"update [dbo].[HISTORIA] set [W]=True where aktzatrudnienie = 1 and X_KORZAS<>1 and [X_KORZAS]=1 "
         u"and "
         u"[PodatRyczalt]=10"_s,
         u"update SYSTEM.HISTORIA set \"W\"=-1 where aktzatrudnienie = -1 and X_KORZAS<>-1 and "
         u"\"X_KORZAS\"<>0 "
         u"and \"PodatRyczalt\"=10"_s,
         u"update HISTORIA set W=-1 where aktzatrudnienie = -1 and X_KORZAS<>-1 and X_KORZAS<>0 and "
         u"PodatRyczalt=10"_s},
        // Any number but 0 is true, but what is given stays
        {u"UPDATE FIRM SET [LocalDef]=1, [PPKPM]=1 WHERE [LocalRights]=1 AND FIRM.[LocalDef] <> 1"_s,
         u"UPDATE SYSTEM.FIRM SET \"LocalDef\"=1, \"PPKPM\"=1 WHERE \"LocalRights\"<>0 AND "
         u"FIRM.\"LocalDef\" =0"_s,
         u"UPDATE FIRM SET LocalDef=1, PPKPM=1 WHERE LocalRights<>0 AND FIRM.LocalDef =0"_s},
        // A name may be a truth in one table and a number in another
        {u"SELECT [X_I] FROM Bo WHERE [BZ]=1"_s, u"SELECT \"X_I\" FROM SYSTEM.Bo WHERE \"BZ\"<>0"_s,
         u"SELECT X_I FROM Bo WHERE BZ<>0"_s},
        {u"SELECT [X_I] FROM Poz_bo WHERE [BZ]=1"_s, u"SELECT \"X_I\" FROM SYSTEM.Poz_bo WHERE \"BZ\"=1"_s,
         u"SELECT X_I FROM Poz_bo WHERE BZ=1"_s},
        // The number of rows stands at the end of its own SELECT
        {u"SELECT TOP 1 [X_I], (select top (2) LEN(A.[Imie]+' '+N'x') from A where A.[I]=1+2) AS [L] FROM B "
         u"WHERE ISNULL([W],0)=0 ORDER BY [X_I] "_s,
         u"SELECT \"X_I\", (select LENGTH(A.\"Imie\"||' '||N'x') from SYSTEM.A where A.\"I\"=1+2 FETCH FIRST "
         u"2 "
         u"ROWS ONLY) AS \"L\" FROM SYSTEM.B WHERE COALESCE(\"W\",0)=0 ORDER BY \"X_I\" FETCH FIRST 1 ROWS "
         u"ONLY "_s,
         u"SELECT X_I, (select LENGTH(A.Imie||' '||N'x') from A where A.I=1+2 FETCH FIRST 2 ROWS ONLY) AS L "
         u"FROM B WHERE COALESCE(W,0)=0 ORDER BY X_I FETCH FIRST 1 ROWS ONLY "_s},
        // Every table once, and no sub-select, function, named query or table of elsewhere
        {u"select * from A x left join [B] y on x.I=y.I, (select I from C where I in (1, 2)) z, "
         u"dbo.fn_List(1, 2) f, sys.tables t, Other..D d"_s,
         u"select * from SYSTEM.A x left join SYSTEM.B y on x.I=y.I, (select I from SYSTEM.C where I in "
         u"(1, 2)) z, fn_List(1, 2) f, sys.tables t, Other..D d"_s,
         u"select * from A x left join B y on x.I=y.I, (select I from C where I in (1, 2)) z, "
         u"fn_List(1, 2) f, sys.tables t, Other..D d"_s},
        {u"WITH Last AS (SELECT MAX([X_I]) AS [M] FROM LISTA) SELECT L.[M], T.[X_I] FROM Last L JOIN LISTA "
         u"AS T "
         u"ON T.[X_I]=L.[M]"_s,
         u"WITH Last AS (SELECT MAX(\"X_I\") AS \"M\" FROM SYSTEM.LISTA) SELECT L.\"M\", T.\"X_I\" FROM Last "
         u"L "
         u"JOIN SYSTEM.LISTA AS T ON T.\"X_I\"=L.\"M\""_s,
         u"WITH Last AS (SELECT MAX(X_I) AS M FROM LISTA) SELECT L.M, T.X_I FROM Last L JOIN LISTA T "
         u"ON T.X_I=L.M"_s},
        {u"INSERT INTO REFS ([X_TABLENAME], [X_LASTREF]) VALUES (:T, 0)"_s,
         u"INSERT INTO SYSTEM.REFS (\"X_TABLENAME\", \"X_LASTREF\") VALUES (:T, 0)"_s,
         u"INSERT INTO REFS (X_TABLENAME, X_LASTREF) VALUES (:T, 0)"_s},
        {u"DELETE FROM LOCKS WITH (ROWLOCK) WHERE [LOCKS].[X_I]=5 -- [x] dbo. \n"_s,
         u"DELETE FROM SYSTEM.LOCKS  WHERE LOCKS.\"X_I\"=5 -- [x] dbo. \n"_s,
         u"DELETE FROM LOCKS  WHERE LOCKS.X_I=5 -- [x] dbo. \n"_s},
        {u"SELECT [X_IDE] FROM NEXTI (NOLOCK) ORDER BY [X_IDE], [X_I]"_s,
         u"SELECT \"X_IDE\" FROM SYSTEM.NEXTI  ORDER BY \"X_IDE\", \"X_I\""_s,
         u"SELECT X_IDE FROM NEXTI  ORDER BY X_IDE, X_I"_s},
        {u"UPDATE T SET [X_P]=[X_P] | 8, B=[X_P] ^ 8 WHERE (T.[X_P] & 8)<>0"_s,
         u"UPDATE SYSTEM.T SET \"X_P\"=(\"X_P\"-BITAND(\"X_P\", 8)+8), "
         u"B=(\"X_P\"-BITAND(\"X_P\", 8)-BITAND(\"X_P\", 8)+8) WHERE (BITAND(T.\"X_P\", 8))<>0"_s,
         u"UPDATE T SET X_P=(X_P-BITAND(X_P, 8)+8), B=(X_P-BITAND(X_P, 8)-BITAND(X_P, 8)+8) "
         u"WHERE (BITAND(T.X_P, 8))<>0"_s},
        {u"INSERT INTO T (A, B) VALUES (:A, (1)), (:B, 'x),(')"_s,
         u"INSERT INTO SYSTEM.T (A, B) VALUES (:A, (1)), (:B, 'x),(')"_s,
         u"INSERT INTO T (A, B) SELECT :A, (1) FROM DUAL UNION ALL SELECT :B, 'x),(' FROM DUAL"_s},
        // Nothing is selected from nothing
        {u"INSERT INTO LOCKS ([X_I]) SELECT :Key WHERE NOT EXISTS (SELECT 1 FROM LOCKS) UNION SELECT (SELECT "
         u"2) -- one"_s,
         u"INSERT INTO SYSTEM.LOCKS (\"X_I\") SELECT :Key FROM SYSIBM.SYSDUMMY1 WHERE NOT EXISTS (SELECT 1 "
         u"FROM SYSTEM.LOCKS) UNION SELECT (SELECT 2 FROM SYSIBM.SYSDUMMY1) FROM SYSIBM.SYSDUMMY1 -- one"_s,
         u"INSERT INTO LOCKS (X_I) SELECT :Key FROM DUAL WHERE NOT EXISTS (SELECT 1 FROM LOCKS) UNION SELECT "
         u"(SELECT 2 FROM DUAL) FROM DUAL -- one"_s},
        // Names that Oracle takes only in quotes, each time
        {u"SELECT [Date], [DATE], [_Visible], [_3_dziecko], A.[_3_dziecko], [USER], [Do wypłaty] FROM T A"_s,
         u"SELECT \"Date\", \"DATE\", \"_Visible\", \"_3_dziecko\", A.\"_3_dziecko\", \"USER\", \"Do "
         u"wypłaty\" "
         u"FROM SYSTEM.T A"_s,
         u"SELECT \"DATE\", \"DATE\", \"_VISIBLE\", \"_3_dziecko\", A.\"_3_dziecko\", \"USER\", "
         u"\"DO WYPŁATY\" FROM T A"_s},
    };
    for (const auto &[sql, db2, oracle] : cases) {
        EXPECT_EQ(native(db2Dialect(), sql), db2);
        EXPECT_EQ(native(oracleDialect(), sql), oracle);
        // Rewriting twice must equal rewriting once; otherwise a second pass could add another
        // schema or turn a condition round again.
        EXPECT_EQ(native(db2Dialect(), db2), db2) << "what is DB2's already stays";
        EXPECT_EQ(native(oracleDialect(), oracle), oracle) << "what is Oracle's already stays";
        // SQL Server keeps its brackets, hints and operators; only the word True becomes 1.
        EXPECT_EQ(native(sqlServerDialect(1), sql), QString(sql).replace(u"True"_s, u"1"_s));
    }
}

TEST_F(Rewriting, CallsProceduresOnOracleOnly) {
    const QString call = u"EXEC SetLock :Key, 'LOCKS [x]', 0, :X_User OUTPUT, :Flag OUTPUT"_s;
    // Oracle wants the arguments in parentheses and without OUTPUT. The brackets inside the quoted
    // text are not a name and stay.
    EXPECT_EQ(native(oracleDialect(), call), u"CALL SetLock(:Key, 'LOCKS [x]', 0, :X_User, :Flag)");
    try {
        // The message is checked as well as the error, hence the catch; arriving at the next line
        // means that nothing was thrown.
        native(db2Dialect(), call);
        ADD_FAILURE() << "no error";
    } catch (const Exception &error) {
        EXPECT_EQ(error.message(), u"Stored procedures for DB2 not implemented");
    }
}

TEST_F(Rewriting, LocksTheTablesThatAreReadForAChange) {
    const QString read = u"SELECT MAX([X_IDE]) FROM NEXTI WITH (UPDLOCK, HOLDLOCK) WHERE [X_I]=1"_s;
    // The hints that hold a lock are dropped from the statement for these servers, so the tables
    // bearing them are listed to be locked as a whole. A table read with NOLOCK needs none, and
    // the list stays empty.
    EXPECT_EQ(db2Dialect().lockedTables(read), QStringList{u"NEXTI"_s});
    EXPECT_EQ(db2Dialect().lockTable(u"NEXTI"_s), u"LOCK TABLE SYSTEM.NEXTI IN EXCLUSIVE MODE");
    EXPECT_EQ(oracleDialect().lockTable(u"NEXTI"_s), u"LOCK TABLE NEXTI IN EXCLUSIVE MODE");
    EXPECT_EQ(oracleDialect().lockedTables(u"SELECT 1 FROM NEXTI WITH (NOLOCK)"_s), QStringList());
}

TEST_F(Rewriting, DefinesTablesInEachServersOwnTypes) {
    // The tests below refer to these columns by index: 1 is the text of 30 letters and 5 the
    // column of unknown type. The latter is left out of the created tables, and adding it gives no
    // statement at all.
    const SqlDialect::Column columns[] = {
        {.name = u"X_I"_s, .type = TFieldType::AutoInc, .isKey = true},
        {.name = u"Nazwa"_s, .type = TFieldType::String, .size = 30},
        {.name = u"Akt"_s, .type = TFieldType::Boolean, .isNull = false, .defaultValue = u"0"_s},
        {.name = u"_3_dziecko"_s, .type = TFieldType::BCD},
        {.name = u"Lista"_s, .type = TFieldType::Bytes, .size = 8},
        {.name = u"Nic"_s, .type = TFieldType::Unknown},
    };
    // Longer than the 4000 letters that the Oracle dialect allows a VARCHAR2, so the cases below
    // show what it does instead.
    const SqlDialect::Column longText = {.name = u"FILTR"_s, .type = TFieldType::String, .size = 4096};
    // DB2 counts the key by itself as an identity column, so one statement is enough. Text lengths
    // are given in CODEUNITS32, that is in letters and not in bytes.
    EXPECT_EQ(db2Dialect().createTable(u"Prac"_s, columns),
              QStringList{u"CREATE TABLE SYSTEM.Prac (\"X_I\" INTEGER NOT NULL GENERATED ALWAYS AS IDENTITY "
                          u"(START WITH 1, INCREMENT BY 1, NO CACHE), CONSTRAINT PK_Prac PRIMARY KEY (X_I) , "
                          u"\"Nazwa\" VARCHAR (30 CODEUNITS32) , \"Akt\" SMALLINT NOT NULL WITH DEFAULT 0 , "
                          u"\"_3_dziecko\" DECIMAL (19,4) , \"Lista\" VARCHAR (8) FOR BIT DATA )"_s});
    // Oracle's key is filled by a sequence and a trigger, so three statements are made. Their
    // order matters, because the trigger names both the table and the sequence.
    EXPECT_EQ(oracleDialect().createTable(u"Prac"_s, columns),
              (QStringList{u"CREATE TABLE Prac (X_I INT PRIMARY KEY, \"NAZWA\" VARCHAR2(30 CHAR), "
                           u"\"AKT\" NUMBER(7) DEFAULT 0 NOT NULL, \"_3_dziecko\" BINARY_DOUBLE, "
                           u"\"LISTA\" RAW(8) )"_s,
                           u"CREATE SEQUENCE Prac_sequence START WITH 1 INCREMENT BY 1"_s,
                           u"CREATE TRIGGER Prac_trigger BEFORE INSERT ON Prac FOR EACH ROW\nBEGIN\n"
                           u"  SELECT Prac_sequence.nextval INTO :NEW.X_I FROM dual;\nEND;"_s}));
    // Created statements go through the rewriting too, and neither their quoted names nor the body
    // of the trigger may change there.
    for (const OtherServer *server : {&db2Dialect(), &oracleDialect()})
        for (const QString &statement : server->createTable(u"Prac"_s, columns))
            EXPECT_EQ(native(*server, statement), statement);

    const SqlDialect::Column truth = {
        .name = u"Akt"_s, .type = TFieldType::Boolean, .isNull = false, .defaultValue = u"2"_s};
    // DB2 takes over the given default of 2, while the Oracle dialect gives a truth the default 0.
    EXPECT_EQ(db2Dialect().addColumn(u"Prac"_s, truth).front(),
              u"ALTER TABLE SYSTEM.Prac \r\nADD COLUMN \"Akt\" SMALLINT NOT NULL WITH DEFAULT 2");
    EXPECT_EQ(oracleDialect().addColumn(u"Prac"_s, truth).front(),
              u"ALTER TABLE Prac \r\nADD (\"AKT\" NUMBER(7) DEFAULT 0 NOT NULL)");
    EXPECT_EQ(oracleDialect().alterColumn(u"Prac"_s, columns[1]).front(),
              u"ALTER TABLE Prac \r\nMODIFY (Nazwa VARCHAR2(30 CHAR))");
    EXPECT_EQ(db2Dialect().alterColumn(u"Prac"_s, columns[1]).front(),
              u"ALTER TABLE SYSTEM.Prac \r\nALTER COLUMN \"Nazwa\" SET DATA TYPE VARCHAR (30 CODEUNITS32)");
    // For a truth there is nothing to alter on DB2, and the list of statements is empty. Calling
    // front() on it would be an error.
    EXPECT_EQ(db2Dialect().alterColumn(u"Prac"_s, truth), QStringList());
    EXPECT_EQ(db2Dialect().addColumn(u"Prac"_s, longText).front(),
              u"ALTER TABLE SYSTEM.Prac \r\nADD COLUMN \"FILTR\" VARCHAR (4096 CODEUNITS32)");
    // A new column of this length becomes a CLOB, whereas altering an existing one stops at 4000
    // letters.
    EXPECT_EQ(oracleDialect().addColumn(u"Prac"_s, longText).front(),
              u"ALTER TABLE Prac \r\nADD (\"FILTR\" CLOB)");
    EXPECT_EQ(oracleDialect().alterColumn(u"Prac"_s, longText).front(),
              u"ALTER TABLE Prac \r\nMODIFY (FILTR VARCHAR2(4000 CHAR))");
    EXPECT_EQ(db2Dialect().addColumn(u"Prac"_s, columns[5]), QStringList());
}

// The statements of a company's database are joined into one script and taken apart again, and the
// same list must come back. Triggers such as the one above have semicolons inside their bodies, so
// a script cannot simply be cut at each semicolon.
TEST_F(Rewriting, MakesScriptsThatTheLibraryTakesApartAgain) {
    for (const OtherServer *server : {&db2Dialect(), &oracleDialect()}) {
        const QStringList made = tables::createDatabase(tables::Database::company, *server);
        QStringList read = server->statementsOf(server->companyScript(made));
        // Blanks around a statement and the kind of line end may differ after the way through the
        // script; nothing else may.
        for (QString &statement : read)
            statement = statement.trimmed().replace(u"\r\n"_s, u"\n"_s);
        EXPECT_EQ(read, made);
    }
}

TEST_F(Rewriting, DropsAProcedureThatOracleHas) {
    const QString drop = oracleDialect().dropObject(u"P"_s, u"PROCEDURE"_s, u"Get'I"_s).sql;
    // The name is compared in capitals, as Oracle keeps names written without quotes, and its
    // apostrophe is doubled because it stands inside a literal.
    EXPECT_TRUE(drop.contains(u"object_type='PROCEDURE' AND object_name='GET''I';"));
    EXPECT_TRUE(drop.contains(u"EXECUTE IMMEDIATE 'DROP PROCEDURE '||v_PN;"));
    // The block has to pass the rewriting unchanged, literals and all.
    EXPECT_EQ(native(oracleDialect(), drop), drop);
}

TEST_F(Rewriting, OnlyQuotesNamesWhereTheRestIsTheServersOwn) {
    const QString sql = u"SELECT A.[Nazwa], [DATE], [_3_dziecko] FROM PRACOWNK A WHERE [_3_dziecko]>0"_s;
    // OracleQuery and DB2Query replace only the brackets. "Nazwa" needs no quotes on Oracle, but
    // DATE and a name that begins with an underscore do.
    EXPECT_EQ(OracleQuery(sql),
              u"SELECT A.Nazwa, \"DATE\", \"_3_dziecko\" FROM PRACOWNK A WHERE \"_3_dziecko\">0"_s);
    // DB2 quotes each bracketed name, and the schema stands here because the statement itself
    // names it.
    EXPECT_EQ(DB2Query(u"SELECT [Nazwa] FROM SYSTEM.BANK"_s), u"SELECT \"Nazwa\" FROM SYSTEM.BANK"_s);
}
