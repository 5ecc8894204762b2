#include "main/rights_fixture.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

// A group that only reads the firms 1 and 3 of three.
class RightsOfUser : public Rights {
protected:
    void SetUp() override {
        Rights::SetUp();
        onCommon(u"INSERT INTO FIRM (X_I, Nazwa) VALUES (2, 'Czapla'), (3, 'Bocian')"_s);
        goToGroup(rights::webUsers);
        group = groupField(u"X_I").AsInteger();
        setRight(u"FIRMY"_s, {{u"F6"_s, false}, {u"F8"_s, false}, {u"F"_s, 1}, {u"FILTR"_s, u"[@I]<>2"}});
    }

    int group = 0;
};

} // namespace

TEST_F(RightsOfUser, ReachATableThatIsOpenAlready) {
    RADOTable &firms = *DM->FirmT;
    ASSERT_TRUE(firms.Locate(u"X_I"_s, 3));
    firms.SetDisableEvents(true);
    logInTo(group);
    EXPECT_TRUE(firms.DisableEvents());
    firms.SetDisableEvents(false);
    EXPECT_EQ(rightsOf(firms), u"01000|[X_I]<>2");
    EXPECT_EQ(firms.RecordCount(), 2);
    EXPECT_EQ(firms.FieldByName(u"Nazwa").AsString(), u"Bocian");
    EXPECT_EQ(failureOf([&] { firms.Edit(); }), aborted);

    int opened = 0;
    firms.InitializeParameters = [&](TDataSet &) { ++opened; };
    RDM->AllCheckRights();
    EXPECT_EQ(opened, 0) << "the filter is the same";
    mainUserIde = 1;
    RDM->CheckRightsOfOpenTable(firms);
    EXPECT_EQ(rightsOf(firms), u"11111|");
    EXPECT_EQ(firms.RecordCount(), 3);
}

TEST_F(RightsOfUser, AreNotHiddenByWhatAHostDoesToTheRightsTables) {
    logInTo(group);
    goToGroup(rights::administrators);
    RDM->RightsT->DisableMasterDetail = true;
    RDM->RightsT->SetFilter({}, u"[NAZWA]='Administratorzy'"_s);
    RDM->TbRightsT->SetFilter(u"TABLENAME='BANKI'"_s, u"[F]=0"_s);
    DM->UserT->SetFilter(u"X_I=1"_s, {});
    RDM->CheckRightsTable(*DM->FirmT);
    EXPECT_EQ(rightsOf(*DM->FirmT), u"01000|[X_I]<>2");
    EXPECT_EQ(RDM->TbRightsT->CFilter, u"[F]=0");
}

TEST_F(RightsOfUser, DontFollowWhatHeHasTypedButNotPosted) {
    const int administrators = mainUserRights;
    logInTo(group);
    DM->UserT->Edit();
    DM->UserT->FieldByName(u"X_IRights").SetAsInteger(administrators);
    RDM->RightsT->Edit();
    RDM->EditNAZWA.clear();
    groupField(u"NAZWA").SetAsString(rights::administrators.toString());
    RDM->CheckRightsTable(*DM->FirmT);
    EXPECT_EQ(rightsOf(*DM->FirmT), u"01000|[X_I]<>2");
}

TEST_F(RightsOfUser, AdministratorsAndServersAreNeverRestricted) {
    onCommon(u"UPDATE TBRIGHTS SET F6=0, FILTR='1=0'"_s);
    for (const QStringView name : {rights::administrators, rights::servers}) {
        goToGroup(name);
        logInTo(groupField(u"X_I").AsInteger());
        EXPECT_EQ(rightsOf(*DM->FirmT), u"11111|");
    }
}

TEST_F(RightsOfUser, WhoseRowOrGroupIsGoneHasNone) {
    logInTo(999);
    for (const int user : {7, 8}) {
        mainUserIde = user;
        RDM->AllCheckRights();
        EXPECT_EQ(rightsOf(*DM->FirmT), u"00000|[X_I]<0");
        EXPECT_EQ(rightsOf(*DM->UserT), u"00000|");
        EXPECT_EQ(rightsOf(*RDM->RightsT), u"00000|");
        EXPECT_EQ(rightsOf(*RDM->TbRightsT), u"11111|");
        EXPECT_EQ(rightsOf(*DM->ZawodT), u"11111|");
    }
    mainUserIde = 0;
    RDM->AllCheckRights();
    EXPECT_EQ(rightsOf(*DM->FirmT), u"11111|");
}

TEST_F(RightsOfUser, ADamagedRowEndsTheProgram) {
    setRight(u"BANKI"_s, {{u"F7"_s, false}});
    onCommon(u"UPDATE TBRIGHTS SET F6=1 WHERE TABLENAME='FIRMY'"_s);
    EXPECT_EQ(failureOf([&] { logInTo(group); }), aborted);
    EXPECT_EQ(mainLastError, u"Błędny CRC dla tabeli FIRMY (F6). Aplikacja zostanie zamknięta");
    EXPECT_EQ(rightsOf(*DM->FirmT), u"00000|[X_I]<0");
    EXPECT_EQ(rightsOf(*DM->BankT), u"10111|");
    EXPECT_EQ(mainBinConnection, nullptr);
    EXPECT_NE(failureOf([] { DM->BankT->First(); }), u"");
}

TEST_F(RightsOfUser, AFilterThatTheServerRefusesKeepsNoOtherTableOpenAsItWas) {
    setRight(u"FIRMY"_s, {{u"FILTR"_s, u"[NieMa]=1"}});
    setRight(u"BANKI"_s, {{u"F"_s, 2}});
    onCommon(u"INSERT INTO %1 (Nazwa) VALUES ('Bank')"_s.arg(DM->BankT->TableName));
    DM->FirmT->Reopen();
    DM->BankT->Reopen();
    EXPECT_TRUE(failureOf([&] { logInTo(group); }).contains(u"NieMa"));
    EXPECT_FALSE(DM->FirmT->Active());
    EXPECT_TRUE(DM->BankT->Active() && DM->BankT->NoRecords());
}

TEST_F(RightsOfUser, WithoutTheRightOnGroupsHeCannotRaiseThem) {
    setRight(u"GRUPY PRAW DOSTĘPU"_s, {{u"F6"_s, false}, {u"F"_s, 2}});
    RDM->FdRightsT->Insert();
    RDM->FdRightsT->Post();
    logInTo(group);
    EXPECT_EQ(rightsOf(*RDM->RightsT), u"01101|");
    ASSERT_TRUE(RDM->TbRightsT->Locate(u"TABLENAME"_s, u"GRUPY PRAW DOSTĘPU"));
    for (RADOTable *table : {RDM->TbRightsT, RDM->FdRightsT, RDM->_TbRightsT}) {
        table->Reopen();
        ASSERT_TRUE(table->HasRecords());
        for (const auto change : {&TDataSet::Edit, &TDataSet::Insert, &TDataSet::Delete})
            EXPECT_EQ(failureOf([&] { (table->*change)(); }), aborted) << table->Name.toStdString();
    }
    EXPECT_EQ(failureOf([] { addGroup(u"Nowa"_s); }), u"");
}

TEST_F(RightsOfUser, OnColumnsCountFromTheLogin) {
    DM->FirmT->Reopen();
    setRight(u"FIRMY"_s, {{u"F"_s, 0}});
    RDM->FdRightsT->Insert();
    RDM->FdRightsT->FieldByName(u"FIELDNAME").SetAsString(u"Nazwa"_s);
    EXPECT_EQ(RDM->FdRightsT->FieldByName(u"KIND").DisplayText(), u"Ukryte");
    RDM->FdRightsT->Post();
    logInTo(group);
    EXPECT_THAT(mainFdRightsTables, ElementsAre(u"FIRMY"));
    EXPECT_EQ(DM->FirmT->ColumnRights.size(), 1u);
}

TEST_F(RightsOfUser, PlaceholdersAreReplacedOnceAndNoNameEndsItsText) {
    mainUserIde = 7;
    mainUserRights = 4;
    mainFirmaIde = 2;
    mainUserName = u"x' <USERIDE>@"_s;
    EXPECT_EQ(TRDM::ExpandRightsFilter(*DM->FirmT,
                                       u"@I in (<useride>,<UserGroupIde>,<firmaide>,<FPRACIDE>) and "
                                       u"<bin>.F('<username>')<3"_s),
              u"X_I in (7,4,2,0) and Kadry_bin.dbo.F('x'' <USERIDE>@')<3");
}

TEST_F(RightsOfUser, AloneNarrowAReport) {
    logInTo(group);
    RADOTable &firms = *DM->FirmT;
    firms.Reopen();
    firms.SetFilter({}, u"[X_I]>1"_s);
    RDM->AllSetRFilter();
    EXPECT_EQ(firms.RecordCount(), 2);
    RDM->AllRestoreFilter();
    EXPECT_EQ(firms.RecordCount(), 1);
}
