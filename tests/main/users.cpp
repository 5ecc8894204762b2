#include "foundation/lib_codes.h"
#include "interface/r_api_fields.h"
#include "interface/r_api_tables.h"
#include "main/listening_sibling.h"
#include "main/with_users.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

using UserRows = WithUsers;
using UserPasswords = WithUsers;

TEST_F(UserRows, TheAdministratorIsSetUpWithGroupAndChecksum) {
    EXPECT_EQ(userField(u"Nazwa").AsString(), u"ADMIN"_s);
    EXPECT_EQ(userField(u"Grupa").AsString(), u"Administratorzy"_s);
    EXPECT_EQ(userField(u"Haslo").Text(), Installation::administratorPassword.toString());
    EXPECT_EQ(columnsOf(1, u"X_DBLog+0, X_StrongPassword+0, X_Remote, StatusNT"_s), u"1|1|0|0"_s);
    ASSERT_TRUE(DM->UserT->FindField(u"X_CRC"));
    EXPECT_TRUE(DM->UserT->CheckCRCRecord()) << DM->UserT->CRCFieldError.toStdString();

    setColumns(1, u"X_InUse=1, X_Idle_Time=10, X_LoginTime=GETDATE()"_s);
    DM->UserT->Requery();
    EXPECT_TRUE(DM->UserT->CheckCRCRecord());
    EXPECT_EQ(userField(u"X_InUse").DisplayText(), u"X"_s);
    setColumns(1, u"X_StrongPassword=0"_s);
    DM->UserT->Requery();
    EXPECT_FALSE(DM->UserT->CheckCRCRecord());
}

TEST_F(UserRows, NumbersFillGapsAndSkipThoseOfTheSystem) {
    EXPECT_EQ(addUser(u"A"_s), 2);
    for (int ide = 4; ide <= 100; ++ide)
        onCommon(u"INSERT INTO USERS ([X_I],[Nazwa],[X_IRights]) VALUES (%1,'U%1',1)"_s.arg(ide));
    EXPECT_EQ(addUser(u"B"_s), 3);
    EXPECT_EQ(addUser(u"C"_s), 104);
    EXPECT_EQ(addUser(u"WWW"_s, rights::webUsers), 1001);
    EXPECT_EQ(addUser(u"SERWER"_s, rights::servers), 1002);
    EXPECT_EQ(userField(u"Grupa").AsString(), u"Serwery ZUD"_s);
    EXPECT_EQ(DM->LkUserT->Lookup(u"X_I"_s, 1002, u"Nazwa"_s).toString(), u"SERWER"_s);
    EXPECT_THAT(rowsOf(u"SELECT * FROM LOCKS"_s), ElementsAre());
}

// Rows in all firms know who has entered them by his number.
TEST_F(UserRows, NobodyGetsTheNumberOfADeletedUser) {
    EXPECT_EQ(addUser(u"A"_s), 2);
    EXPECT_EQ(addUser(u"B"_s), 3);
    onCommon(u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) VALUES "
             u"(3,4,'SMTP','Password','tajne'),(2,4,'SMTP','Password','inne'),(100000003,4,'A','B','C'); "
             u"INSERT INTO EWIDEXCEPT ([X_IUser],[Rodzaj]) VALUES (3,1)"_s);
    DM->UserT->Delete();
    EXPECT_THAT(rowsOf(u"SELECT [X_IUSER] FROM DBASEINIT WHERE [SECTION] IN ('SMTP','A')"_s),
                ElementsAre(u"2"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_IUser] FROM EWIDEXCEPT"_s), ElementsAre());
    EXPECT_EQ(addUser(u"C"_s), 4);

    // One whom another program has deleted.
    onCommon(u"DELETE FROM USERS WHERE [X_I]=4; "
             u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) VALUES (4,4,'A','B','C')"_s);
    DM->UserT->Requery();
    EXPECT_EQ(addUser(u"D"_s), 4);
    EXPECT_THAT(rowsOf(u"SELECT [X_IUSER] FROM DBASEINIT WHERE [SECTION]='A'"_s), ElementsAre());
}

TEST_F(UserRows, EachNameLogsOneUserIn) {
    addUser(u"JAN"_s);
    const int other = addUser(u"EWA"_s);
    const QString taken = u"Użytkownik \"%1\" już istnieje"_s;
    EXPECT_EQ(failureOf([] { addUser(u"Jan"_s); }), taken.arg(u"Jan"_s));
    DM->UserT->Cancel();
    editUser(other);
    userField(u"Nazwa").SetAsString(u"jan"_s);
    EXPECT_EQ(failureOf([] { DM->UserT->Post(); }), taken.arg(u"jan"_s));
    userField(u"Nazwa").SetAsString(u"Ewa"_s);
    DM->UserT->Post();

    onCommon(u"INSERT INTO USERS ([X_I],[Nazwa],[X_IRights]) VALUES (50,'EWA',1)"_s); // as older versions let
    DM->UserT->Requery();
    editUser(50);
    userField(u"Imie").SetAsString(u"Ewa"_s);
    DM->UserT->Post();
}

TEST_F(UserRows, WhoMayAddEditAndDelete) {
    addGroup(u"Kadry"_s);
    const int clerk = addUser(u"KADROWA"_s, u"Kadry"), sql = addUser(u"SQL"_s, rights::sqlAdministrators);
    const int deputy = addUser(u"ZASTĘPCA"_s);
    const auto allowed = [](const std::function<void()> &work) {
        const QString failure = failureOf(work);
        EXPECT_TRUE(failure.isEmpty() || failure == aborted) << failure.toStdString();
        DM->UserT->Cancel();
        return failure.isEmpty();
    };
    const struct {
        int user;
        bool adds, editsOthers;
    } cases[] = {
        {0, true, true}, {1, true, true}, {sql, false, true}, {deputy, false, false}, {clerk, false, false}};
    for (const auto &[user, adds, editsOthers] : cases) {
        SCOPED_TRACE(user);
        logIn(0);
        const int other = addUser(u"INNY%1"_s.arg(user));
        logIn(user);
        EXPECT_EQ(allowed([] { DM->UserT->Append(); }), adds);
        EXPECT_TRUE(allowed([&] { editUser(std::max(user, 1)); }));
        EXPECT_EQ(allowed([&] { editUser(other); }), editsOthers);
        EXPECT_EQ(allowed([] { DM->UserT->Delete(); }), adds);
        EXPECT_EQ(columnsOf(other, u"X_I"_s).isEmpty(), adds);
    }
    EXPECT_THAT(rowsOf(u"SELECT * FROM LOCKS"_s), ElementsAre());
}

TEST_F(UserRows, AUserCannotChooseHisOwnRights) {
    const int group = addGroup(u"Kadry"_s), clerk = addUser(u"KADROWA"_s, u"Kadry");
    logIn(clerk);
    const std::pair<QStringView, Variant> changes[] = {{u"X_IRights", groupIde(rights::administrators)},
                                                       {u"X_IRights", nullptr},
                                                       {u"X_I", 77},
                                                       {u"Nazwa", u"ADMIN"},
                                                       {u"ExpireDate", Variant::dateTime(99000)},
                                                       {u"X_TimeLimit", 9999}};
    for (const auto &[column, value] : changes) {
        editUser(clerk);
        userField(column).SetValue(value);
        DM->UserInUse(iuClear, clerk); // writes into the same row past its rules
        EXPECT_EQ(columnsOf(clerk, u"X_IRights"_s).toInt(), group);
        EXPECT_EQ(failureOf([] { DM->UserT->Post(); }), aborted);
        DM->UserT->Cancel();
        EXPECT_EQ(columnsOf(clerk, u"X_IRights"_s).toInt(), group);
    }

    editUser(clerk);
    userField(u"X_CommLog").SetAsBoolean(true);
    DM->UserT->Post();
    EXPECT_TRUE(mainUserCommLog && mainUserDBLog);
}

TEST_F(UserRows, TheAdministratorAndUsersAtWorkStay) {
    const int user = addUser(u"JAN"_s);
    DM->UserInUse(iuSet, user);
    EXPECT_EQ(failureOf([] { DM->UserT->Delete(); }), aborted);
    EXPECT_EQ(mainLastError, u"Użytkownik JAN ma otwartą sesję. Najpierw go odłącz."_s);

    editUser(1);
    EXPECT_THROW(userField(u"Nazwa").SetAsString(u"SZEF"_s), DatabaseError);
    DM->UserT->Cancel();
    EXPECT_EQ(failureOf([] { DM->UserT->Delete(); }), aborted);
    editUser(user);
    EXPECT_NO_THROW(userField(u"Nazwa").SetAsString(u"JANEK"_s));
}

// Without one he would become an administrator.
TEST_F(UserRows, EachHasAGroup) {
    std::vector<int> messages;
    const int window = DM->UserT->_LFormHandle = registerWindow([&](int message, qint64, qint64) {
        messages.push_back(message);
        return 0;
    });
    EXPECT_EQ(failureOf([] { addUser(u"JAN"_s, u"none"); }), u"Nieokreślona grupa praw dostępu"_s);
    EXPECT_TRUE(DM->UserT->Editing());
    EXPECT_THAT(messages, testing::Contains(1054));
    unregisterWindow(window);
    DM->UserT->_LFormHandle = 0;
    EXPECT_EQ(failureOf([] { DM->UserT->Post(); }), u"Nieokreślona grupa praw dostępu"_s);
}

TEST_F(UserRows, OpeningBringsAnOlderTableIntoShape) {
    const int group = addGroup(u"Kadry"_s);
    RADOTable &users = *DM->UserT;
    users.Close();
    for (const QString &column : {u"X_TimeLimit"_s, u"X_Unused"_s, u"PasswordEncrypted"_s, u"X_Remote"_s})
        ASSERT_TRUE(users.DropField(column, true));
    onCommon(u"ALTER TABLE USERS ADD [PasswordEncrypted] bit NULL, [X_Remote] bit NOT NULL DEFAULT 1"_s);
    onCommon(u"INSERT INTO USERS ([X_I],[Nazwa],[X_IRights]) VALUES (2,'A',NULL), (3,'B',%1)"_s.arg(group));
    setColumns(1, u"X_IRights=%1"_s.arg(group));
    users.DeleteVer();

    users.Reopen();
    const int administrators = groupIde(rights::administrators);
    EXPECT_THAT(rowsOf(u"SELECT [X_IRights], [PasswordEncrypted]+0, [X_Remote] FROM USERS ORDER BY [X_I]"_s),
                ElementsAre(u"%1|1|1"_s.arg(administrators), u"%1|1|1"_s.arg(administrators),
                            u"%1|1|1"_s.arg(group)));
    EXPECT_FALSE(users.Eof());
    editUser(3);
    userField(u"X_Remote").SetText(u"Tylko zdalne"_s);
    users.Post();
    EXPECT_EQ(columnsOf(3, u"X_Remote"_s), u"2"_s);
}

TEST_F(UserRows, SiblingProgramsHearOfEachChange) {
    ListeningSibling sibling;
    editUser(addUser(u"JAN"_s));
    userField(u"Nazwa").SetAsString(u"JANEK"_s);
    DM->UserT->Post();
    DM->UserT->Delete();
    EXPECT_EQ(sibling.heard.join(u' '), u"0: 1: 0:JAN 1:JAN deleted:JANEK"_s);
}

TEST_F(UserRows, FieldsOfAnotherUserLeaveTheCurrentRowAlone) {
    const int user = addUser(u"JAN"_s);
    setColumns(user, u"Imie='Jan', Nazwisko='Żak', Haslo='jawne1', PasswordEncrypted=0"_s);
    editUser(1);
    EXPECT_EQ(DM->GetUserField(gfUserFirstLastName, user), u"Jan Żak"_s);
    EXPECT_EQ(DM->GetUserField(gfPassword, user), u"jawne1"_s);
    for (const gfOps mode : {gfUserName, gfUserFirstLastName, gfPassword, gfCodedPassword})
        EXPECT_EQ(DM->GetUserField(mode, 99), QString());
    EXPECT_TRUE(DM->UserT->Editing());
    EXPECT_EQ(userField(u"X_I").AsInteger(), 1);
}

TEST_F(UserPasswords, TheRuleHoldsForTypedAndForStoredForms) {
    const struct {
        QString password;
        bool strong, accepted;
    } cases[] = {
        {u"Abcdefg1"_s, true, true},  {u"Żółwik#ą"_s, true, true},  {u"abcdefg1"_s, true, false},
        {u"ABCDEFG1"_s, true, false}, {u"Abcdefgh"_s, true, false}, {u"Abcdef1"_s, true, false},
        {u"12345ł"_s, false, true},   {u"abcde"_s, false, false},   {u"123456"_s, false, false},
        {QString(), true, true},
    };
    editUser(1);
    TField &field = userField(u"Haslo");
    for (const auto &[password, strong, accepted] : cases)
        for (const bool scrambled : {true, false}) {
            SCOPED_TRACE(password.toStdString());
            userField(u"X_StrongPassword").SetAsBoolean(strong);
            userField(u"PasswordEncrypted").SetAsBoolean(scrambled);
            const QString stored = scrambled ? CodeString(password) : password, before = field.AsString();
            const QString failure = failureOf([&] { field.SetText(password); });
            EXPECT_EQ(failure.isEmpty(), accepted);
            EXPECT_EQ(failure.contains(strong ? u"ośmiu" : u"sześciu"), !accepted);
            EXPECT_EQ(field.AsString(), accepted ? stored : before);
            EXPECT_EQ(failureOf([&] { field.SetAsString(stored); }), failure);
        }
    EXPECT_EQ(field.DisplayText(), QString());
    EXPECT_EQ(failureOf([&] { field.SetText(u"Aa1"_s.repeated(7)); }),
              u"Hasło może mieć najwyżej 20 znaków"_s);
}

TEST_F(UserPasswords, AStoredZeroByteSurvivesAndListsShowAsterisks) {
    const QString password = u"Abńx1234"_s;
    ASSERT_TRUE(CodeString(password).contains(u'\0'));
    setColumns(1, u"X_FirstLogin=0, X_LastPassDate=NULL"_s);
    DM->UserT->Requery();
    editUser(1);
    userField(u"Haslo").SetText(password);
    DM->UserT->Post();

    DM->UserT->ForceReopen();
    EXPECT_EQ(userField(u"Haslo").Text(), password);
    EXPECT_EQ(userField(u"Haslo").DisplayText(), u"********"_s);
    EXPECT_EQ(DM->GetUserField(gfPassword, 1), password);
    EXPECT_TRUE(userField(u"X_FirstLogin").AsBoolean());
    EXPECT_GT(userField(u"X_LastPassDate").AsDateTime(), now() - 2);
    EXPECT_TRUE(DM->UserT->CheckCRCRecord());
}

TEST_F(UserPasswords, AHostIsRefusedWithoutThePasswordInTheError) {
    const QScopedValueRollback active(ApiActive, true);
    const int handle = RApi::OpenTable(u"UŻYTKOWNICY"_s, false);
    editUser(1);
    for (const QString &password : {u"slabe1"_s, u"Aa1"_s.repeated(7)}) {
        EXPECT_FALSE(RApi::SetTableFieldAsCodedString(handle, u"Haslo"_s, password));
        EXPECT_TRUE(mainLastError.contains(u"znaków")) << mainLastError.toStdString();
        EXPECT_FALSE(mainLastError.contains(password) || mainLastError.contains(CodeString(password)));
    }
    EXPECT_TRUE(RApi::SetTableFieldAsCodedString(handle, u"Haslo"_s, u"Mocne#123"_s));
    DM->UserT->Post();
    EXPECT_EQ(DM->GetUserField(gfPassword, 1), u"Mocne#123"_s);
}
