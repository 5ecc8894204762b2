/*
 * Tests that an action on a row of a user's own table runs in that row's month and leaves the host
 * in his. The fixture registers the table, then opens it after the staff and card tables. The test
 * adds a remark in March, moves the host to April and acts on the March remark.
 */
#include "hr/general_module.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Users keep remarks for each month's card.
class CardDetails : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        // The last INSERT takes X_I from OBIEGDOK, so the register's row has to be written before
        // the field that ties X_P to the card's month.
        ExecQuery(
            u"INSERT INTO USERTABLES (NAME, TABLENAME, KIND, MASTERTABLE, BIN, AUTO, READONLY, ADDON) "
            u"VALUES ('Opisy kart', 'OPISYKART', 4, 'Karta pracy', 0, 0, 0, 0) INSERT INTO OBIEGDOK (Tabela) "
            u"VALUES ('OPISY KART') INSERT INTO POZOBIEGDOK (X_IAction, Pole_1, Wartosc_1) "
            u"SELECT X_I, 'X_P', '{KARTA PRACY.MIESIAC}' FROM OBIEGDOK"_s,
            true, 60);
        ASSERT_TRUE(RApi::ConnectDaneX(1) && RApi::OpenTable(u"PRACOWNICY"_s, false) &&
                    RApi::OpenTable(u"KARTA PRACY"_s, false) && RApi::OpenTable(u"OPISY KART"_s, false))
            << mainLastError.toStdString();
    }
};

TEST_F(CardDetails, AnActionOnOneLeavesTheHostHisOwnMonth) {
    workMonth(2024, 3);
    ASSERT_TRUE(read(2024, 3));
    RADOTable &remarks = *RADOTable::FindTableByName(u"OPISY KART"_s);
    const int remark = add(remarks, {});
    workMonth(2024, 4);
    ASSERT_TRUE(read(2024, 4));
    const std::vector<int> april = codes(1, 30);

    // The month is sampled while the row is being posted: once the click returns, heldMonth is
    // back at 4 and could no longer show the 3.
    int monthInBuffers = 0;
    remarks.BeforePost = [&](TDataSet &) { monthInBuffers = heldMonth.month.month; };
    EXPECT_TRUE(GDM->PozUserActionClick(1, remark)) << mainLastError.toStdString();
    EXPECT_EQ(monthInBuffers, 3);
    EXPECT_EQ(stored(u"SELECT X_P FROM OPISYKART"_s).join(u','), u"3"_s);
    EXPECT_EQ(heldMonth.month.month, 4);
    EXPECT_EQ(dtmTabele->tblKartaPracy[u"MIESIAC"].AsInteger(), 4);
    EXPECT_EQ(codes(1, 30), april);
}

} // namespace
