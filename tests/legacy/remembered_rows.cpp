/*
 * Checks that a table opened for a host returns to the row on which it was closed. leaveOn closes
 * it on a named row, and openAsHost opens it through RApi::OpenTable; a plain Reopen starts at the
 * first row.
 */
#include "foundation/sql_helpers.h"
#include "interface/r_api_tables.h"
#include "legacy/earlier.h"
#include "main/data.h"
#include "modules/session.h"

using namespace Qt::StringLiterals;

namespace {

class RememberedRows : public Earlier<Session> {
protected:
    void SetUp() override {
        Earlier<Session>::SetUp();
        ExecQuery(u"INSERT INTO BANK (Nazwa) VALUES ('A'), ('B'), ('C')"_s, true, 60);
        EXPECT_EQ(openAsHost(), u"A");
    }

    static QString current() { return DM->BankT[u"Nazwa"].AsString(); }
    static QString openAsHost() {
        RApi::OpenTable(u"BANKI"_s, false);
        return current();
    }
    static void leaveOn(const QString &bank) {
        DM->BankT->Locate(u"Nazwa"_s, bank);
        DM->BankT->Close();
    }
};

} // namespace

TEST_F(RememberedRows, AreFoundAgainByAHostAndByNobodyElse) {
    leaveOn(u"C"_s);
    EXPECT_EQ(openAsHost(), u"C");
    leaveOn(u"B"_s);
    DM->BankT->Reopen();
    EXPECT_EQ(current(), u"A") << "a rule counts on the first row";
}

TEST_F(RememberedRows, AreForgottenWhenTheyAreGoneAndWithTheFirm) {
    leaveOn(u"C"_s);
    ExecQuery(u"DELETE FROM BANK WHERE Nazwa='C'"_s, true, 60);
    EXPECT_EQ(openAsHost(), u"A");

    // "B" still exists, so only connecting to the firm again can have made the table forget it.
    leaveOn(u"B"_s);
    ASSERT_TRUE(RApi::ConnectDaneX(1));
    DM->BankT->Close();
    EXPECT_EQ(openAsHost(), u"A");
}
