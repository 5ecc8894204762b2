#include "main/with_users.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

using RightsInFirm = WithUsers;

TEST_F(RightsInFirm, ASupervisorSeesSoManyLevelsBelowHim) {
    const int group = addGroup(u"Kierownicy"_s), boss = addUser(u"SZEF"_s, u"Kierownicy"),
              unlinked = addUser(u"NOWY"_s, u"Kierownicy");
    const auto below = [&](int user, bool filter, int levels) {
        onCommon(u"UPDATE RIGHTS SET [GO_PR_FILTR]=%1, [GO_PR_FILTR_POZ]=%2 WHERE [X_I]=%3"_s.arg(int(filter))
                     .arg(levels)
                     .arg(group));
        RDM->RightsT->Requery();
        logIn(user);
        DM->CheckUserRights();
        return mainUserSuperiorList;
    };
    onCommon(
        u"INSERT INTO USERPRAC ([X_IUser],[X_IPracownik],[X_IFirma]) VALUES (%1,1,1), (%1,8,2)"_s.arg(boss));
    EXPECT_EQ(below(boss, true, 2), u"-1"_s); // no company yet

    connectCompany();
    onCompany(
        u"SET IDENTITY_INSERT PRACOWNK ON INSERT INTO PRACOWNK ([X_I],[X_IPrzelozony]) VALUES (1,5), (2,1), (3,1), (4,3), (5,4), (8,0), (9,8)"_s);
    EXPECT_EQ(below(boss, true, 2), u"2,3"_s);
    EXPECT_EQ(below(boss, true, 3), u"2,3,4"_s);
    EXPECT_EQ(below(boss, true, 1000000), u"2,3,4,5,1"_s); // a circle
    EXPECT_EQ(below(boss, true, 1), u"-1"_s);
    EXPECT_EQ(below(boss, false, 3), u"-1"_s);
    EXPECT_EQ(below(unlinked, true, 3), u"-1"_s);
}

TEST_F(RightsInFirm, TheRightsTablesFollowTheConnectedFirm) {
    for (const QString &name : {u"Druga"_s, u"Trzecia"_s})
        runSetup({u"company"_s, u"--server"_s, installation.folder(), u"--database"_s, mainSQLDatabase,
                  u"--name"_s, name});
    addGroup(u"Kadry"_s);
    onCommon(u"UPDATE FIRM SET [LocalRights]=1 WHERE [X_I]>1"_s);
    logIn(addUser(u"KADROWA"_s, u"Kadry"));
    const auto expectIn = [](const TADOConnection *connection) {
        EXPECT_EQ(RDM->RightsT->FieldByName(u"X_I").AsInteger(), mainUserRights);
        for (RADOTable *table : {RDM->RightsT, RDM->TbRightsT, RDM->FdRightsT}) {
            table->Reopen();
            EXPECT_EQ(table->Connection(), connection) << table->Name.toStdString();
        }
    };
    for (const int firm : {2, 3, 1, 2}) {
        SCOPED_TRACE(firm);
        connectCompany(firm);
        DM->CheckLocalRights();
        expectIn(firm == 1 ? mainBinConnection : mainDaneXConnection);
    }

    DM->FirmT->First();
    DM->UserT->ForceReopen();
    expectIn(mainDaneXConnection);
    EXPECT_EQ(DM->FirmT->FieldByName(u"X_I").AsInteger(), 1);
}
