#include "foundation/lib_codes.h"
#include "main/users/user_handover.h"
#include "main/with_users.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

class UserSessions : public WithUsers {
protected:
    void SetUp() override {
        WithUsers::SetUp();
        mainConnectionId = u"ABC1234"_s;
        DM->pauseOfProbe = [this] { ++pauses; };
    }

    // The user's running session makes its check in the third pause of each probe.
    void answerProbesOf(int ide) {
        DM->pauseOfProbe = [this, ide] {
            if (++pauses % 3 != 0)
                return;
            mainUserIde = ide;
            DM->CheckIfYouAreStillConnected(true);
            mainUserIde = 0;
        };
    }

    static QString admit(int ide) {
        return failureOf([=] { DM->CheckUserAdmission(ide); });
    }
    static QString markOf(int ide) { return columnsOf(ide, u"X_InUse+0, X_LogCount, X_ConnectionId"_s); }
    static void lockFor(int ide) {
        onCommon(
            u"INSERT INTO LOCKS ([X_IDE],[X_TABLENAME],[X_IUSER],[X_FIRMIDE]) VALUES (%1,'FIRM',%1,0)"_s.arg(
                ide));
    }
    static void reconnect() { ASSERT_TRUE(DM->ConnectBinToSQLServer()); }

    int pauses = 0;
};

} // namespace

TEST_F(UserSessions, TheAdministratorIsAdmittedMarkedAndHandedOver) {
    const int other = addUser(u"JAN"_s);
    lockFor(1);
    lockFor(other);
    EXPECT_EQ(admit(1), QString());
    EXPECT_EQ(markOf(1), u"1|1|ABC1234"_s);
    EXPECT_EQ(userField(u"Machine_Name").AsString(), computerName().left(30));
    EXPECT_NEAR(userField(u"X_LoginTime").AsDateTime(), now(), 0.001);
    EXPECT_TRUE(DM->UserT->CheckCRCRecord());
    EXPECT_THAT(rowsOf(u"SELECT [X_IUSER] FROM LOCKS"_s), ElementsAre(QString::number(other)));
    EXPECT_EQ(handedOverUser().name, u"ADMIN"_s);
    EXPECT_EQ(handedOverUser().storedPassword, CodeString(Installation::administratorPassword.toString()));

    DM->UserInUse(iuClear, 1);
    EXPECT_EQ(markOf(1), u"0|0|"_s);
    EXPECT_EQ(handedOverUser().name, QString());
}

TEST_F(UserSessions, AccountsThatAreRefused) {
    const int user = addUser(u"JAN"_s);
    const std::pair<QString, QString> cases[] = {
        {u"X_Unused=1"_s, u"Konto użytkownika JAN jest wyłączone"_s},
        {u"ExpireDate=GETDATE()-1"_s, u"Konto użytkownika JAN wygasło"_s},
        {u"X_Blocked=1"_s, u"Użytkownik JAN został zablokowany przez Administratora"_s},
        {u"ExpireDate=CONVERT(varchar(8),GETDATE(),112)"_s, {}},
    };
    for (const auto &[state, refusal] : cases) {
        setColumns(user, u"X_Unused=0, X_Blocked=0, ExpireDate=NULL"_s);
        setColumns(user, state);
        EXPECT_EQ(failureOf([&] { DM->CheckUserAccount(user); }), refusal);
        EXPECT_EQ(admit(user), refusal);
        EXPECT_EQ(markOf(user).startsWith(u'1'), refusal.isEmpty());
    }
    setColumns(1, u"X_Blocked=1"_s);
    EXPECT_EQ(admit(1), QString());
    EXPECT_NE(admit(99), QString());
}

TEST_F(UserSessions, ASecondLoginAsksWhetherTheFirstStillWorks) {
    const int user = addUser(u"JAN"_s), server = addUser(u"S"_s, rights::servers),
              web = addUser(u"W"_s, rights::webUsers);
    mainRC = true;
    mainRCIP = u"KADRY7"_s;
    for (const int ide : {1, user, server, web})
        ASSERT_EQ(admit(ide), QString());
    EXPECT_EQ(columnsOf(user, u"X_RemoteInUse+0"_s), u"1"_s);
    EXPECT_EQ(admit(1), QString()); // a remote administrator takes over
    EXPECT_EQ(admit(web), QString());
    EXPECT_EQ(markOf(web), u"1|2|ABC1234"_s);
    EXPECT_EQ(admit(user), QString()); // this program itself
    EXPECT_EQ(pauses, 0);

    mainConnectionId = u"XYZ9876"_s;
    answerProbesOf(user);
    EXPECT_EQ(admit(user), u"Użytkownik JAN jest zalogowany na KADRY7"_s);
    EXPECT_EQ(pauses, 3);
    answerProbesOf(server);
    EXPECT_EQ(admit(server), u"Użytkownik S jest zalogowany na KADRY7 jako Serwer ZAi"_s);
    mainSwitch_ReadOnly_IsOn = true;
    EXPECT_EQ(admit(server), QString());

    pauses = 0;
    EXPECT_EQ(admit(user), QString()); // nobody answers for him any more
    EXPECT_EQ(pauses, 15);
    EXPECT_EQ(markOf(user), u"1|1|XYZ9876"_s);

    DM->pauseOfProbe = [&] { setColumns(user, u"X_InUse=0, X_Idle_Time=0"_s); }; // he logs out meanwhile
    EXPECT_FALSE(DM->CheckIfUserStillWorks(user));
}

// Both programs have found the user free.
TEST_F(UserSessions, OfTwoLoginsAtOnceTheSecondHearsOfTheFirst) {
    const int user = addUser(u"JAN"_s), web = addUser(u"W"_s, rights::webUsers);
    for (const int ide : {user, web})
        setColumns(ide, u"X_InUse=1, X_LogCount=1, X_ConnectionId='XYZ9876'"_s);
    lockFor(user);
    EXPECT_FALSE(DM->beginOnlySession(user));
    EXPECT_FALSE(DM->UserT->Editing());
    EXPECT_EQ(markOf(user), u"1|1|XYZ9876"_s);
    EXPECT_THAT(rowsOf(u"SELECT [X_IUSER] FROM LOCKS"_s), ElementsAre(QString::number(user)));
    EXPECT_TRUE(DM->beginOnlySession(web));
    EXPECT_EQ(markOf(web), u"1|2|ABC1234"_s);
}

TEST_F(UserSessions, TheMarkGoesWithTheLastSessionButAWebUsersWithTheFirst) {
    const int user = addUser(u"JAN"_s), web = addUser(u"W"_s, rights::webUsers);
    DM->UserT->SetFilter(u"X_I=1"_s, u"[X_I]=1"_s); // a host's view hides both
    for (const int ide : {user, user, web, web, 99})
        DM->UserInUse(iuSet, ide);
    for (const int ide : {user, web})
        DM->UserInUse(iuClear, ide);
    EXPECT_EQ(markOf(user), u"1|1|ABC1234"_s);
    EXPECT_EQ(markOf(web), u"0|0|"_s);
    DM->UserInUse(iuClear, user);
    EXPECT_EQ(markOf(user), u"0|0|"_s);
    EXPECT_EQ(markOf(1), u"0||"_s);
    EXPECT_EQ(DM->UserT->RecordCount(), 1);
    EXPECT_FALSE(DM->UserT->DisableEvents());
}

TEST_F(UserSessions, AForcedEndClosesTheConnections) {
    const QString reason = u"Zostałeś odłączony przez administratora. Program zostanie zamknięty."_s;
    const int user = addUser(u"JAN"_s);
    admit(user);
    admit(1); // UserT stands on somebody else
    setColumns(user, u"X_TimeLimit=90"_s);
    DM->UserInUse(iuForceEnd, user);
    lockFor(user);
    logIn(user);
    DM->CheckIfYouAreStillConnected(true);
    EXPECT_EQ(mainLastError, reason);
    EXPECT_EQ(mainBinConnection, nullptr);
    EXPECT_NO_THROW(DM->CheckIfYouAreStillConnected(true));

    reconnect();
    EXPECT_EQ(markOf(user), u"0|0|"_s);
    EXPECT_EQ(markOf(1), u"1|1|ABC1234"_s);
    EXPECT_THAT(rowsOf(u"SELECT * FROM LOCKS"_s), ElementsAre());

    logIn(1);
    DM->UserInUse(iuForceEnd, 1);
    EXPECT_EQ(failureOf([] { DM->UserT->Append(); }), reason);
    EXPECT_FALSE(DM->UserT->Active());
}

TEST_F(UserSessions, TheTimeLimitCountsWholeMinutes) {
    const struct {
        int minutesAgo, limit;
        bool ends;
    } cases[] = {{90, 90, false}, {91, 90, true}, {1460, 90, true}, {1460, 1460, false}, {5000, 0, false}};
    logIn(1);
    for (const auto &[minutesAgo, limit, ends] : cases) {
        reconnect();
        setColumns(1, u"X_LoginTime=DATEADD(second,%1,GETDATE()), X_TimeLimit=%2"_s.arg(-60 * minutesAgo - 1)
                          .arg(limit));
        DM->CheckIfYouAreStillConnected(true);
        EXPECT_EQ(mainBinConnection == nullptr, ends) << minutesAgo << " of " << limit;
    }

    setColumns(1, u"X_LoginTime=GETDATE(), X_TimeLimit=90"_s);
    addUser(u"JAN"_s);
    addUser(u"EWA"_s); // begins on the row of JAN
    EXPECT_THAT(rowsOf(u"SELECT [X_I] FROM USERS WHERE [X_LoginTime] IS NOT NULL"_s), ElementsAre(u"1"_s));
    DM->CheckIfYouAreStillConnected(true);
    EXPECT_EQ(mainLastError, u"Limit czasu sesji został przekroczony. Program zostanie zamknięty."_s);
}

TEST_F(UserSessions, AFailedCheckIsToldOnce) {
    logIn(1);
    onCommon(u"ALTER TABLE USERS DROP COLUMN [X_TimeLimit]"_s);
    EXPECT_THROW(DM->CheckIfYouAreStillConnected(true), DatabaseError);
    EXPECT_NO_THROW(DM->CheckIfYouAreStillConnected(true));
    EXPECT_TRUE(mainErrorInBinTables);
}

TEST_F(UserSessions, TemporaryNumbersAndUnblockingEverybody) {
    for (int number = 1; number <= 29; ++number)
        onCommon(u"INSERT INTO USERS ([X_I],[Nazwa],[X_TempIde],[X_InUse]) VALUES (%1,'U%1',%2,1)"_s
                     .arg(number + 1)
                     .arg(number + (number >= 7)));
    logIn(1);
    EXPECT_EQ(DM->SetFirstFreeUserTempIde(), 7);
    EXPECT_EQ(DM->SetFirstFreeUserTempIde(), 0);
    EXPECT_EQ(columnsOf(1, u"X_TempIde"_s), u"7"_s);

    DM->UnblockAllUsers();
    EXPECT_THAT(rowsOf(u"SELECT [X_I] FROM USERS WHERE [X_InUse]=1"_s), ElementsAre());
}
