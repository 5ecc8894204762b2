#include "main/contractor_module.h"
#include "main/data.h"
#include "main/r_data.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(Modules, ComponentsAreMadeAsTheirRowsSay) {
    const TDM main;
    const RADOTable &accounts = *DM->BankAccT;
    EXPECT_EQ(RADOTable::FindTableByName(u"rachunki bankowe"_s), &accounts);
    EXPECT_EQ(accounts.TableName, u"BANKACC"_s);
    EXPECT_TRUE(accounts._Bin);
    EXPECT_FALSE(DM->MailBoxT->_Bin);
    EXPECT_EQ(accounts.MasterSource(), DM->FirmS);
    EXPECT_EQ(accounts.DetailFields, u"X_IFirma"_s);
    EXPECT_EQ(accounts.FieldByName(u"Bank").LookupDataSet.get(), DM->LkBankT);
    EXPECT_EQ(accounts.FieldByName(u"Lk").FieldKind, TFieldKind::Calculated);
    EXPECT_EQ(DM->FieldHistQ1->Parameters.ParamByName(u"IRec").DataType, TFieldType::Integer);
}

TEST(Modules, LookupsIntoAnotherModuleHoldWheneverBothExist) {
    auto main = std::make_unique<TDM>();
    const auto groupsOfUsers = [] { return DM->UserT->FieldByName(u"Grupa").LookupDataSet.get(); };
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(groupsOfUsers(), nullptr);
        const TRDM rights;
        EXPECT_EQ(groupsOfUsers(), RDM->RightsT);
    }
    EXPECT_EQ(RDM, nullptr);

    const TKDM contractors;
    main.reset();
    main = std::make_unique<TDM>();
    EXPECT_EQ(KDM->table(u"KontrT")->FieldByName(u"BankNazwa").LookupDataSet.get(), DM->BankT);
}
