/*
 * Checks that a transaction begun and ended by SQL text takes in rows posted to two databases, the
 * company's and the common one. A test sends the opening batch through OpenQuery, posts rows
 * through the table functions and sends a closing batch. Separate queries then count what is
 * stored, and the open tables must agree.
 */
#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

class HostImporting : public HostWithBanks {
protected:
    static bool send(const dadeve_char *sql) {
        const int query = OpenQuery(sql, false);
        QueryClose(query);
        return query != 0;
    }
    // Stops at the first step that fails. For tables other than banks the left side of || is
    // already true, so no bank number is set.
    bool add(int table, const dadeve_char *name) const {
        return TableInsert(table) && SetTableFieldAsString(table, u"Nazwa", name) &&
               (table != banks || SetTableFieldAsString(table, u"Nr_banku", u"10101010")) && TablePost(table);
    }
    QStringList stored() const {
        return onCompany(u"SELECT COUNT(*) FROM Dzial WHERE Nazwa='Import'"_s) +
               onCommon(u"SELECT COUNT(*) FROM BANK WHERE Nazwa='Import'"_s);
    }
};

TEST_F(HostImporting, BeginTranHoldsBothDatabasesUntilItsEnd) {
    const int departments = OpenTable(u"DZIAŁY", false);
    // ASSERT_TRUE leaves only this lambda, so the checks after a failed import still run.
    const auto import = [&] {
        ASSERT_TRUE(succeeded(send(u"begin tran")));
        ASSERT_TRUE(add(departments, u"Import")) << lastError().toStdString();
        ASSERT_TRUE(add(banks, u"Import")) << lastError().toStdString();
    };
    const QStringList none = {u"0"_s, u"0"_s};
    import();
    // Both rows are posted by now, yet none is counted: the queries look from outside the
    // transaction.
    EXPECT_EQ(stored(), none);
    EXPECT_TRUE(succeeded(send(u"rollback")));
    EXPECT_EQ(stored(), none);
    EXPECT_EQ(TableRecordCount(banks), 4);

    const QString counters = u"SELECT SUM(X_LASTREF) FROM REFS WHERE X_TABLENAME IN ('BANK', 'Dzial')"_s;
    const int before = onCommon(counters).front().toInt();
    import();
    EXPECT_TRUE(succeeded(send(u"COMMIT TRANSACTION;")));
    EXPECT_EQ(stored(), QStringList({u"1"_s, u"1"_s}));
    EXPECT_EQ(onCommon(counters).front().toInt(), before + 2);

    // Nothing but ConnectDaneX ends this transaction, and the posted row must go with it.
    ASSERT_TRUE(send(u"begin tran") && add(departments, u"Zapomniany"));
    ASSERT_TRUE(ConnectDaneX(1));
    onCommon(u"UPDATE BANK SET Swift='X'"_s); // would wait for a transaction that had stayed
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM Dzial WHERE Nazwa='Zapomniany'"_s), QStringList{u"0"_s});
}

TEST_F(HostImporting, BothDatabasesAndTheRowsShownFollowHoweverTheTransactionEnds) {
    // A batch that ends the transaction and starts another keeps nothing, even when COMMIT comes
    // first.
    const struct {
        const dadeve_char *begin, *end;
        bool kept;
    } cases[] = {
        {u"begin tran", u"IF 1=1 ROLLBACK ELSE COMMIT SELECT 1", false},
        {u"begin tran", u"IF 1=0 ROLLBACK ELSE COMMIT SELECT 1", true},
        {u"begin tran", u"SELECT 'commit' ROLLBACK", false},
        {u"begin tran", u"IF @@TRANCOUNT>0 COMMIT", true}, // fails afterwards, as it gives no rows
        {u"begin tran", u"COMMIT BEGIN TRAN SELECT 1", false},
        {u"begin tran", u"ROLLBACK BEGIN TRAN SELECT 1", false},
        {u"BEGIN TRAN RAISERROR('no', 16, 1)", u"rollback", false},
    };
    const int departments = OpenTable(u"DZIAŁY", false);
    int expected = 0;
    for (const auto &[begin, end, kept] : cases) {
        SCOPED_TRACE(QStringView(end).toString().toStdString());
        send(begin);
        ASSERT_TRUE(add(departments, u"Import") && add(banks, u"Import")) << lastError().toStdString();
        send(end);
        send(u"rollback"); // of what a refused batch has left open
        // A bool adds 0 or 1, so expected runs 0, 1, 1, 2, 2, 2, 2 over the cases.
        expected += kept;
        EXPECT_EQ(stored(), QStringList(2, QString::number(expected)));
        EXPECT_EQ(TableRecordCount(departments), expected);
        EXPECT_EQ(TableRecordCount(banks), 4 + expected);
        // Numbers taken before a rollback are given back, so the last one equals the rows kept.
        EXPECT_THAT(onCommon(u"SELECT X_LASTREF FROM REFS WHERE X_TABLENAME='Dzial'"_s),
                    testing::ElementsAre(QString::number(expected)));
    }
}

TEST_F(HostWithBanks, ADeleteIsReportedDoneThoughSomebodyHasAddedARow) {
    // Four banks, one more from outside and one deleted make 4 again.
    onCommon(u"INSERT INTO BANK (Nazwa, Nr_banku) VALUES ('Nowy', '3000') "
             u"UPDATE REFS SET X_LASTREF=X_LASTREF+1 WHERE X_TABLENAME='BANK'"_s);
    EXPECT_TRUE(succeeded(TableDelete(banks)));
    EXPECT_EQ(TableRecordCount(banks), 4);
}

} // namespace
