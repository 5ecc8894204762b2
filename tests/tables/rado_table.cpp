#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

using TableClass = Staff;

TEST_F(TableClass, IsFoundByItsOutwardNameInAnyCase) {
    people._OutTableName = contracts._OutTableName = u"GRUPY PRAW DOSTĘPU"_s;
    EXPECT_EQ(RADOTable::FindTableByName(u"grupy praw dostępu"_s), &people);
    EXPECT_EQ(RADOTable::FindTableByName({}), nullptr);
    delete &people;
    EXPECT_EQ(RADOTable::FindTableByName(u"grupy praw dostępu"_s), &contracts);
}

TEST_F(TableClass, AFreedTableLeavesEveryList) {
    link(contracts, u"X_IOsoba"_s, departments);
    link(contracts, u"X_IOsoba"_s, people);
    people.RTL.push_back(&contracts);
    EXPECT_EQ(departments.MasterDetail.size() + people.MasterDetail.size(), 2u);
    delete &contracts;
    EXPECT_EQ(departments.MasterDetail.size() + people.MasterDetail.size() + people.RTL.size(), 0u);
    EXPECT_EQ(shown(departments, u"Nazwa"), u"Kadry,Płace"_s);
}

TEST_F(TableClass, TransactionsDoNotNest) {
    people.SetTrans(tsOps::tsCommit);
    people.SetTrans(tsOps::tsBegin);
    contracts.SetTrans(tsOps::tsBegin);
    EXPECT_EQ(DaneXTransCount, 1);
    run(u"DELETE FROM UMOWA"_s);
    contracts.SetTrans(tsOps::tsRollBack);
    EXPECT_FALSE(company.InTransaction());
    EXPECT_EQ(DaneXTransCount, 0);
    EXPECT_EQ(select(u"SELECT COUNT(*) FROM UMOWA"_s), u"4"_s);
}

TEST_F(TableClass, ARefusedMessageAbortsSilently) {
    ListWindow window(people);
    people.Open();
    window.refused = 1040;
    EXPECT_EQ(errorOf([&] { people.Next(); }), u"Operation aborted"_s);
}
