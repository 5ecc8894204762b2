#include "foundation/sql_helpers.h"

#include "foundation/main_var.h"
#include "foundation/stored_constants.h"
#include "platform/ado/ado_query.h"
#include "support/print_qstring.h"
#include "support/recording_session.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

#include <sqlite3.h>

using namespace Qt::StringLiterals;

namespace {

// The common database is connected, the company's is not.
class SqlHelpers : public testing::Test {
protected:
    SqlHelpers() {
        common.OpenSession = [this](const QString &, int) { return server.open(); };
        common.Open();
    }

    RecordingServer server;
    TADOConnection common, company;
    QScopedValueRollback<TADOConnection *> bin{MainVar::mainBinConnection, &common};
    QScopedValueRollback<TADOConnection *> daneX{MainVar::mainDaneXConnection, &company};
};

} // namespace

TEST(NativeQuery, TurnsBooleanWordsIntoNumbers) {
    const std::pair<QString, QString> cases[] = {
        {u"SELECT * FROM T WHERE A=True AND B=false"_s, u"SELECT * FROM T WHERE A=1 AND B=false"_s},
        {u"x=TRUE and y=True and z=true"_s, u"x=1 and y=1 and z=true"_s},
        {u"a=True or b=False"_s, u"a=1 or b=0"_s},
        {u"X_TrueValue=True"_s, u"X_TrueValue=1"_s},
        {u"[True]='True, it''s True' and \"False\"=True"_s, u"[True]='True, it''s True' and \"False\"=1"_s},
        {u"a='True'"_s, u"a='True'"_s},
        {u"-- it's True\nSELECT True /* 'False */, False"_s, u"-- it's True\nSELECT 1 /* 'False */, 0"_s},
        {u"a=:True and @True=True"_s, u"a=:True and @True=1"_s},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(NativeQuery(text), expected);
}

TEST_F(SqlHelpers, ValuesTravelAsParameters) {
    ExecQuery(u"UPDATE T SET [A]=True, [B]=:Text WHERE [X_I]=:Ide"_s,
              {{u"Ide"_s, 7}, {u"Text"_s, u"True; it's False"_s}}, true, 90);
    ASSERT_EQ(server.statements.size(), 1u);
    EXPECT_TRUE(server.statements[0].text.startsWith(u"UPDATE T SET [A]=1, [B]=?"));
    EXPECT_EQ(server.statements[0].parameters, (std::vector<Variant>{u"True; it's False"_s, 7}));
    EXPECT_EQ(server.statements[0].timeout, 90);
}

TEST_F(SqlHelpers, QueriesOfAClosedDatabaseStayClosed) {
    const auto closed = ParseSQL(u"SELECT 1"_s, false, 60);
    EXPECT_FALSE(closed->Active());
    EXPECT_EQ(closed->SQL(), QString());

    server.answers = {textRows({u"Nazwa"_s}, {{u"ADMIN"_s}})};
    EXPECT_EQ(Lib::GetUserName(1), u"ADMIN"_s);
    server.answers = {textRows({u"Nazwa"_s}, {})};
    EXPECT_EQ(Lib::GetUserName(2), QString());
    server.failing = true;
    EXPECT_THROW(ParseSQL(u"SELECT 1"_s, true, 60), DatabaseError);
}

TEST_F(SqlHelpers, TablesExistOrNot) {
    server.answers = {textRows({u"name"_s}, {{u"USERS"_s}})};
    EXPECT_TRUE(TableExists(u"USERS"_s, true));
    server.answers = {textRows({u"name"_s}, {})};
    EXPECT_FALSE(TableExists(u"A]B"_s, true));
    EXPECT_EQ(server.statements.back().parameters, std::vector<Variant>{u"dbo.[A]]B]"_s});
    // Another database has a connection of its own, and there is none here.
    server.answers = {textRows({u"name"_s}, {{u"USERS"_s}})};
    EXPECT_FALSE(TableExists(u"USERS"_s, true, u"other"_s));
    server.failing = true;
    EXPECT_FALSE(TableExists(u"USERS"_s, true));
}

TEST_F(SqlHelpers, TheUserLogTakesAnyText) {
    const QScopedValueRollback user(MainVar::mainUserIde, 5), firm(MainVar::mainFirmaIde, 3);
    WriteUserLog(u"Error"_s, u"Can't open"_s);
    const std::vector<Variant> &values = server.statements.at(0).parameters;
    ASSERT_EQ(values.size(), 6u);
    EXPECT_EQ(values[0], Variant(5));
    EXPECT_EQ(values[2], Variant::dateTime(today()));
    EXPECT_EQ(values[4], Variant(u"Value%Can't open\r\n"_s));
    EXPECT_EQ(values[5], Variant(3));
}

TEST(SqlFormatFloat, HasFourDecimalsAndAPoint) {
    EXPECT_EQ(SQLFormatFloat(2.5), u"2.5000"_s);
    EXPECT_EQ(SQLFormatFloat(-1234567.89126), u"-1234567.8913"_s);
    EXPECT_EQ(SQLFormatFloat(0), u"0.0000"_s);
}

namespace {

// A value coded as the table components store it.
QString codedText(const QByteArray &key, const QString &plain, int shift) {
    QString coded;
    for (int i = 0; i < 8; ++i)
        coded += QChar((codedValueMarker[size_t(i)] + quint8(key[i + 1])) % 256);
    coded += QChar(shift);
    const QString block = QChar(int(plain.size())) + plain;
    for (int place = 1; place <= block.size(); ++place)
        coded += QChar((block[place - 1].unicode() + quint8(key[place]) + shift) % 256);
    return coded;
}

// SQLite computes the expression; only the helper function and the sign that joins texts are the server's
// own.
QString computed(QString expression, const QString &stored) {
    sqlite3 *database = nullptr;
    sqlite3_open(":memory:", &database);
    const auto byte = [](sqlite3_context *context, int, sqlite3_value **value) {
        sqlite3_result_int(context, (sqlite3_value_int(value[0]) + 512) % 256);
    };
    sqlite3_create_function(database, "fn_Byte", 1, SQLITE_UTF8, nullptr, byte, nullptr, nullptr);
    expression.replace(u'+', u"||"_s).replace(u"fn_Ord"_s, u"unicode"_s);
    const QByteArray sql = "SELECT " + expression.toUtf8() + " FROM (SELECT ? AS C)";
    sqlite3_stmt *statement = nullptr;
    EXPECT_EQ(sqlite3_prepare_v2(database, sql, -1, &statement, nullptr), SQLITE_OK)
        << sqlite3_errmsg(database);
    const QByteArray value = stored.toUtf8();
    sqlite3_bind_text(statement, 1, value, int(value.size()), SQLITE_STATIC);
    sqlite3_step(statement);
    const QString result =
        QString::fromUtf8(reinterpret_cast<const char *>(sqlite3_column_text(statement, 0)));
    sqlite3_finalize(statement);
    sqlite3_close(database);
    return result;
}

} // namespace

TEST(DecodeFieldSQL, LetsTheServerReadCodedColumns) {
    const QScopedValueRollback none(MainVar::mainFieldKey, QByteArray());
    EXPECT_EQ(DecodeFieldSQL({}, u"C"_s, 5), u"C"_s);
    // With high key bytes marker, letters and length all wrap around.
    for (const char keyByte : {'\x13', '\xF1'}) {
        MainVar::mainFieldKey = QByteArray(128, keyByte);
        const QString expression = DecodeFieldSQL({}, u"C"_s, 20);
        EXPECT_EQ(computed(expression, codedText(MainVar::mainFieldKey, u"Kowalski"_s, 200)), u"Kowalski"_s);
        EXPECT_EQ(computed(expression, u"Nowak"_s), u"Nowak"_s);
    }
    EXPECT_TRUE(DecodeFieldSQL(u"dbo."_s, u"C"_s, 5).contains(u"dbo.fn_Byte(dbo.fn_Ord("));
}
