// The provider against SQLite's ODBC driver: what needs a database behind it.

#include "platform/ado/odbc_session.h"

#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace ado;

namespace {

// Each test gets a database file of its own, with three kinds of key to look for: a single column
// in T, a pair of columns in PAIR and none in HEAP.
struct Odbc : testing::Test {
    Odbc() {
        for (const char16_t *table :
             {u"T (X_I integer PRIMARY KEY, NAME varchar(30), OWNER int)",
              u"PAIR (A int, B int, NOTE varchar(5), UNIQUE (A, B))", u"HEAP (N int)"})
            session->execute(u"CREATE TABLE %1"_s.arg(table));
    }
    // Called again within a test, this makes a second connection to the same file, which plays the
    // part of another user.
    std::unique_ptr<Session> open() const {
        return openOdbcSession(u"Driver=SQLite3;SyncPragma=OFF;Database="_s + folder.filePath(u"db"_s), 5);
    }
    // "table.column" for each, "*" behind a key, "-" before a hidden one.
    QString originsOf(const QString &select) const {
        QStringList origins;
        const std::vector<Result> results = session->execute(select, {}, {.keyColumns = true});
        // An expression has neither base table nor base column, so it shows as a lone dot.
        for (const Column &column : results.at(0).columns)
            origins += (column.hidden ? u"-"_s : u""_s) + column.baseTable + u'.' + column.baseColumn +
                       (column.key ? u"*"_s : u""_s);
        return origins.join(u' ');
    }

    // The folder must stand before the session: open() uses its path while the members are being
    // initialised, and in reverse order the session closes before the folder is removed.
    QTemporaryDir folder;
    std::unique_ptr<Session> session = open();
};

TEST_F(Odbc, ValuesComeBackAsTheyWent) {
    session->execute(
        u"CREATE TABLE V (A bit, B bigint, C float, D money, E datetime, F nvarchar(20), G text, H image, I int)"_s);
    const QString longText = u"żółć€"_s.repeated(5000);
    // The length is given because the first byte is zero and would otherwise end the literal; the
    // result has 27,000 bytes.
    const QByteArray longBytes = QByteArray("\0\1\xff", 3).repeated(9000);
    const TDateTime moment = encodeDate(2024, 5, 1) + encodeTime(8, 30, 15, 3);
    Parameter values[] = {{.value = true},
                          {.value = qint64(1) << 40},
                          {.value = 0.1},
                          {.value = Money::fromTenThousandths(-12'345'678)},
                          {.value = Variant::dateTime(moment)},
                          {.value = u""_s},
                          {Type::Text, longText},
                          {.value = longBytes},
                          {}};
    EXPECT_EQ(session->execute(u"INSERT INTO V VALUES (?,?,?,?,?,?,?,?,?)"_s, values).at(0).rowsAffected, 1);

    const Result result = session->execute(u"SELECT * FROM V"_s).at(0);
    const Type types[] = {Type::Bit,      Type::BigInt, Type::Float, Type::Money, Type::DateTime,
                          Type::NVarChar, Type::Text,   Type::Image, Type::Int};
    EXPECT_TRUE(std::ranges::equal(result.columns, types, {}, &Column::type));
    EXPECT_EQ(result.columns[5].size, 20);
    const RowStore &row = *result.rows;
    EXPECT_EQ(row.integer(0, 0), 1);
    EXPECT_EQ(row.integer(0, 1), qint64(1) << 40);
    EXPECT_EQ(row.real(0, 2), 0.1);
    // Money is kept as a whole number of ten-thousandths, so this stands for -1234.5678.
    EXPECT_EQ(row.integer(0, 3), -12'345'678);
    EXPECT_EQ(row.integer(0, 4), toServerTicks(moment));
    // An empty text must not turn into null on its way there and back.
    EXPECT_TRUE(!row.isNull(0, 5) && row.bytes(0, 5).isEmpty());
    EXPECT_TRUE(QString::fromUtf8(row.bytes(0, 6)) == longText);
    EXPECT_TRUE(row.bytes(0, 7) == longBytes);
    EXPECT_TRUE(row.isNull(0, 8));
    EXPECT_EQ(session->execute(u"DELETE FROM V WHERE I = 1"_s).at(0).rowsAffected, 0);
}

TEST_F(Odbc, ColumnsKnowWhereTheyComeFrom) {
    // In the second case the key wasn't asked for, so it is added at the end as hidden. B is only
    // half of PAIR's key, so A is added to complete it. No hidden keys are added in the joins, and
    // where T stands twice only the column of its first use keeps its origin. With MAX or DISTINCT
    // a row of the result no longer stands for one row of the table, so no origin is given.
    const std::pair<const char16_t *, const char16_t *> cases[] = {
        {u"SELECT * FROM T", u"T.X_I* T.NAME T.OWNER"},
        {u"SELECT name AS N, OWNER + 1 AS [O] FROM T ORDER BY 1", u"T.NAME . -T.X_I*"},
        {u"SELECT B FROM PAIR", u"PAIR.B* -PAIR.A*"},
        {u"SELECT N FROM HEAP", u"HEAP.N"},
        {u"SELECT t.X_I, A, h.* FROM T t LEFT JOIN PAIR ON A = OWNER, HEAP h", u"T.X_I* PAIR.A HEAP.N"},
        {u"SELECT a.NAME, b.X_I FROM T a, T b", u"T.NAME ."},
        {u"SELECT MAX(OWNER) FROM T", u"."},
        {u"SELECT DISTINCT NAME FROM T", u"."},
    };
    for (const auto &[select, origins] : cases)
        EXPECT_EQ(originsOf(QString::fromUtf16(select)), QString::fromUtf16(origins));
}

TEST_F(Odbc, NoticesAColumnThatSomebodyElseAdded) {
    // Asked once before the change, so that whatever the session remembers about HEAP is out of
    // date by the second call.
    originsOf(u"SELECT * FROM HEAP"_s);
    open()->execute(u"ALTER TABLE HEAP ADD M int"_s);
    session->execute(u"DELETE FROM T"_s); // lets SQLite itself notice
    EXPECT_EQ(originsOf(u"SELECT * FROM HEAP"_s), u"HEAP.N HEAP.M"_s);
}

TEST_F(Odbc, TransactionsOutliveAnErrorAndEnd) {
    // The rollback goes first, because a committed row would stay in HEAP and spoil the count of 0
    // that the rollback expects.
    for (const bool keep : {false, true}) {
        session->begin();
        session->execute(u"INSERT INTO HEAP VALUES (1)"_s);
        EXPECT_THROW(session->execute(u"SELECT NONE FROM NOWHERE"_s), DatabaseError);
        EXPECT_TRUE(session->inTransaction());
        keep ? session->commit() : session->rollback();
        EXPECT_FALSE(session->inTransaction());
        // A new connection sees only what was committed: 0 rows after the rollback, 1 after the
        // commit.
        EXPECT_EQ(open()->execute(u"SELECT N FROM HEAP"_s).at(0).rows->rowCount(), int(keep));
    }
}

} // namespace
