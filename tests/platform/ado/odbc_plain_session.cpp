// A server with an SQL of its own: SQLite's, by its ODBC driver.

#include "platform/ado/odbc_plain_session.h"

#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace ado;

TEST(PlainOdbc, SendsStatementsAsTheyAreAndLeavesTransactionsToTheDriver) {
    const QTemporaryDir folder;
    const auto session =
        openPlainOdbcSession(u"Driver=SQLite3;SyncPragma=OFF;Database="_s + folder.filePath(u"db"_s), 5);
    session->execute(u"CREATE TABLE T (A integer, B varchar(20), C text, D float)"_s);
    // Five characters repeated 5000 times make 25,000 characters, or 55,000 bytes in UTF-8, as €
    // takes three bytes and the others two.
    const QString longText = u"żółć€"_s.repeated(5000);
    Parameter values[] = {{.value = 7}, {.value = u"Łódź"_s}, {Type::Text, longText}, {.value = 0.5}};
    const auto insert = [&] { return session->execute(u"INSERT INTO T VALUES (?,?,?,?)"_s, values); };
    session->begin();
    EXPECT_EQ(insert().at(0).rowsAffected, 1);
    EXPECT_TRUE(session->inTransaction());
    session->rollback();
    session->begin();
    insert();
    // The broken statement fails inside the transaction that holds the second insert. The commit
    // below must still find that transaction open, or the row would be lost.
    EXPECT_THROW(session->execute(u"SELEC 1"_s), DatabaseError);
    session->commit();
    EXPECT_FALSE(session->inTransaction());

    // The span of length 1 from values + 1 binds the name alone to the single marker. One row
    // answers, because the first insert was rolled back and the second committed.
    const Result result = session->execute(u"SELECT * FROM T WHERE B=?"_s, {values + 1, 1}).at(0);
    ASSERT_EQ(result.rows->rowCount(), 1);
    EXPECT_EQ(result.rows->integer(0, 0), 7);
    EXPECT_EQ(QString::fromUtf8(result.rows->bytes(0, 1)), u"Łódź");
    EXPECT_TRUE(QString::fromUtf8(result.rows->bytes(0, 2)) == longText);
    EXPECT_EQ(result.rows->real(0, 3), 0.5);
    EXPECT_EQ(result.columns[0].baseTable, QString());
}

TEST(PlainOdbc, TellsOfAMissingDriver) {
    try {
        openPlainOdbcSession(u"Driver=DB2;Database=X;"_s, 1);
        // Reached only when the call returns without throwing, which the catch alone couldn't
        // tell.
        ADD_FAILURE() << "no error";
    } catch (const DatabaseError &error) {
        EXPECT_FALSE(error.message().isEmpty());
    }
}
