#include "main/connected_modules.h"

#include <sys/wait.h>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QString section = u"Ustawienia O'Neila"_s, key = u"Klucz"_s;

class Settings : public ConnectedModules {
protected:
    void SetUp() override {
        ConnectedModules::SetUp();
        becomeUser(1);
    }

    static void becomeUser(int user) {
        DM->ClearUserIniCache();
        DM->UserIniT->Close();
        mainUserIde = user;
        DM->UserIniT->Open();
    }

    static QStringList stored() {
        return rowsOf(
            u"SELECT [X_IUSER],[KEY],[TYPE],[VALUE] FROM DBASEINIT WHERE [SECTION] LIKE 'Ustawienia%' "
            u"ORDER BY [X_I]"_s);
    }
};

} // namespace

TEST_F(Settings, EachScopeIsReadByAnotherProcess) {
    const QString value = u"True, 'nie' i \"tak\""_s;
    DM->CloseConnections(); // a child must not inherit open databases
    if (const pid_t writer = fork(); writer == 0) {
        DM->ConnectBinToSQLServer();
        becomeUser(1);
        DM->WriteUserIniString(section, key, u"old"_s);
        DM->WriteUserIniString(section, key, value + u'u');
        DM->WriteProgramIniString(section, key, value + u'p');
        DM->WriteSystemIniString(DOCSYSINI, section, key, value + u's');
        DM->WriteLocalDefUserIniBool(section, u"Own"_s, true, true);
        _exit(0);
    } else {
        waitpid(writer, nullptr, 0);
    }
    ASSERT_TRUE(DM->ConnectBinToSQLServer());
    becomeUser(1);
    EXPECT_EQ(DM->ReadUserIniString(section, key, {}), value + u'u');
    EXPECT_EQ(DM->ReadProgramIniString(section, key, {}), value + u'p');
    EXPECT_EQ(DM->ReadSystemIniString(DOCSYSINI, section, key, {}), value + u's');
    EXPECT_TRUE(DM->ReadLocalDefUserIniBool(section, u"Own"_s, false, true));
    EXPECT_EQ(DM->ReadSystemIniString(PRINTSYSINI, section, key, u"none"_s), u"none"_s);
    becomeUser(2);
    EXPECT_EQ(DM->ReadUserIniString(section, key, u"none"_s), u"none"_s);
}

TEST_F(Settings, ValuesHaveAFixedFormAndKeepTheirType) {
    const TDateTime day = encodeDate(2024, 2, 29), time = encodeTime(7, 5, 9);
    DM->WriteProgramIniInt(section, u"I"_s, -5);
    DM->WriteProgramIniDate(section, u"D"_s, day);
    DM->WriteProgramIniBool(section, u"B"_s, true);
    DM->WriteProgramIniMemo(section, u"M"_s, u"a\r\nb"_s);
    DM->WriteUserIniTime(section, u"T"_s, time);
    EXPECT_THAT(stored(), ElementsAre(u"0|I|1|-5"_s, u"0|D|2|29-02-2024"_s, u"0|B|3|Tak"_s, u"0|M|5|a@$%b"_s,
                                      u"1|T|6|07:05:09"_s));
    EXPECT_EQ(DM->ReadProgramIniDate(section, u"D"_s, 0), day);
    EXPECT_EQ(DM->ReadProgramIniMemo(section, u"M"_s, {}), u"a\r\nb"_s);
    EXPECT_EQ(DM->ReadUserIniTime(section, u"T"_s, 0), time);
    EXPECT_EQ(DM->ReadProgramIniInt(section, u"B"_s, 9), 9);
    EXPECT_EQ(DM->ReadUserIniInt(section, u"T"_s, 9), 9);

    DM->WriteProgramIniString(section, key, QString(300, u'x'));
    EXPECT_EQ(DM->ReadProgramIniString(section, key, {}).size(), 200);
}

TEST_F(Settings, AreReadAsTheyWereLastWritten) {
    for (const QString &value : {u"5"_s, u"6"_s}) { // the same text, and another one
        DM->WriteProgramIniInt(section, key, 5);
        DM->WriteProgramIniString(section, key, value);
        EXPECT_EQ(DM->ReadProgramIniString(section, key, {}), value);
        DM->WriteUserIniInt(section, key, 5);
        DM->WriteUserIniString(section, key, value);
        DM->ClearUserIniCache();
        EXPECT_EQ(DM->ReadUserIniString(section, key, {}), value);
    }
    EXPECT_THAT(stored(), ElementsAre(u"0|Klucz|4|6"_s, u"1|Klucz|4|6"_s));
}

TEST_F(Settings, TheUsersCacheForgetsWhatWasDeletedOrMoved) {
    EXPECT_TRUE(DM->WriteUserIniCommon(section, key, u"abc"_s, itInteger));
    EXPECT_FALSE(DM->WriteUserIniCommon(section, key, u"abc"_s, itInteger));
    EXPECT_EQ(DM->ReadUserIniInt(section, key, 7), 7);
    EXPECT_EQ(DM->ReadUserIniInt(section, key, 8), 7);

    DM->WriteUserIniString(section, key, u"text"_s);
    DM->DeleteUserIniKey(section, key);
    EXPECT_EQ(DM->ReadUserIniInt(section, key, 8), 8);
    EXPECT_EQ(DM->ReadUserIniString(section, key, u"none"_s), u"none"_s);

    DM->WriteUserIniInt(section, key, 1);
    DM->ChangeUserIniSection(section, u"Inna"_s);
    EXPECT_EQ(DM->ReadUserIniInt(section, key, 0), 0);
    EXPECT_EQ(DM->ReadUserIniInt(u"Inna"_s, key, 0), 1);
    DM->DeleteUserIniSection(u"Inna"_s);
    EXPECT_EQ(DM->ReadUserIniInt(u"Inna"_s, key, 0), 0);
    EXPECT_FALSE(DM->UserIniSectionExists(u"Inna"_s));
}

TEST_F(Settings, AUsersMemoIsKeptInPieces) {
    const QString text = QString(198, u'a') + u"\r\n"_s + QString(250, u'b');
    DM->WriteUserIniMemo(section, key, text);
    EXPECT_EQ(stored().size(), 3);
    EXPECT_EQ(DM->ReadUserIniMemo(section, key, {}), text);
    DM->WriteUserIniMemo(section, key, u"short"_s);
    EXPECT_THAT(stored(), ElementsAre(u"1|Klucz_#1|5|short"_s));
}

TEST_F(Settings, AFirmWithOwnDefinitionsOverridesTheCommonValue) {
    connectCompany();
    DM->WriteLocalDefProgramIniInt(section, key, 1);
    EXPECT_EQ(DM->GetSysIde(MAKSYSINI), u"101"_s);

    onCommon(u"UPDATE FIRM SET [LocalDef]=1"_s);
    DM->FirmT->Requery();
    EXPECT_EQ(DM->GetSysIde(MAKSYSINI), u"200000001"_s);
    EXPECT_EQ(DM->ReadLocalDefProgramIniInt(section, key, 0), 1);
    DM->WriteLocalDefProgramIniInt(section, key, 2);
    EXPECT_EQ(DM->ReadLocalDefProgramIniInt(section, key, 0), 2);
    EXPECT_EQ(DM->ReadProgramIniInt(section, key, 0), 1);
    EXPECT_EQ(DM->ReadProgramIniInt(section + u"/1"_s, key, 0), 2);
}

TEST_F(Settings, SectionsAreListedAndErasedWithinTheirScope) {
    DM->WriteProgramIniInt(section, u"A"_s, 1);
    DM->WriteProgramIniInt(section, u"B"_s, 2);
    DM->WriteSystemIniInt(MAKSYSINI, section, u"C"_s, 3);
    DM->DeleteProgramIniKey(section, u"A"_s);
    QStringList keys;
    DM->ReadProgramIniSection(section, keys);
    EXPECT_THAT(keys, ElementsAre(u"B"_s));
    DM->EraseProgramIniSection(section);
    EXPECT_FALSE(DM->ProgramIniSectionExists(section));
    EXPECT_TRUE(DM->SystemIniSectionExists(MAKSYSINI, section));

    DM->UserInitAllT->Open();
    ASSERT_TRUE(DM->UserInitAllT->Locate(u"KEY"_s, u"C"));
    EXPECT_EQ(DM->UserInitAllT->FieldByName(u"USER").AsString(), u"<MAKSYSINI>"_s);
}

TEST_F(Settings, WindowsStayOnTheScreen) {
    int left = -1, top = -1, width = 0, height = 0;
    DM->ReadUserWidthHeight(u"Okno"_s, width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(400, 200));
    DM->WriteUserLeftTop(u"Okno"_s, -20, 30);
    DM->ReadUserLeftTop(u"Okno"_s, left, top);
    EXPECT_EQ(std::pair(left, top), std::pair(0, 30));
}

TEST_F(Settings, OneValueForAllUsers) {
    DM->WriteUserIniString(section, key, u"mine"_s);
    DM->SetStringForAllUsers(section, key, u"ours"_s);
    EXPECT_EQ(stored().size(), 32);
    EXPECT_EQ(DM->ReadUserIniString(section, key, {}), u"ours"_s);
}

TEST_F(Settings, WithoutADatabaseDefaultsServe) {
    DM->CloseConnections();
    DM->WriteProgramIniInt(section, key, 1);
    DM->WriteUserIniInt(section, key, 1);
    EXPECT_EQ(DM->ReadProgramIniInt(section, key, 5), 5);
    EXPECT_EQ(DM->ReadUserIniInt(section, key, 5), 5);
    ASSERT_TRUE(DM->ConnectBinToSQLServer());
    EXPECT_THAT(stored(), IsEmpty());
}

TEST_F(Settings, AnOldTableIsWidenedAndKeepsItsIndexes) {
    DM->UserIniT->Close();
    DM->UserIniT->DeleteVer();
    onCommon(
        u"DROP TABLE DBASEINIT; CREATE TABLE DBASEINIT ([X_I] int IDENTITY PRIMARY KEY, [X_IUSER] smallint, "
        u"[TYPE] smallint, [SECTION] varchar(30), [KEY] varchar(30), [VALUE] varchar(200)); "
        u"CREATE INDEX IX_1 ON DBASEINIT ([X_IUSER]); CREATE INDEX IX_4 ON DBASEINIT ([X_IUSER],[SECTION])"_s);
    DM->UserIniT->Open();
    EXPECT_THAT(rowsOf(u"SELECT [length] FROM syscolumns WHERE id=object_id('DBASEINIT') ORDER BY colid"_s),
                ElementsAre(u"4"_s, u"4"_s, u"2"_s, u"127"_s, u"127"_s, u"200"_s));
    EXPECT_TRUE(DM->UserIniT->IndexExists(u"IX_1"_s) && DM->UserIniT->IndexExists(u"IX_4"_s));
}

TEST_F(Settings, ReportsReachTheHostsTableAndWarningsCanBeSwitchedOff) {
    ErrorMsg(u"unheard"_s);
    DM->DllMessageT->Open();
    WarningMsg(u"uwaga"_s, u"Tytuł"_s);
    EXPECT_EQ(Confirm(u"czy?"_s, 0x104), answerNo);
    DM->WriteUserIniBool(u"Komunikaty"_s, u"7"_s, false);
    DM->WriteUserIniInt(u"Komunikaty"_s, u"_7"_s, answerNo);
    EXPECT_EQ(CondWarnMsg(7, u"off"_s), answerNo);
    CondWarnReset(7);
    CondWarnMsg(7, u"on"_s);
    EXPECT_THAT(
        rowsOf(u"SELECT [X_IUSER],[KIND],[CAPTION],[MESSAGE],[BUTTONS] FROM DLLMESSAGE ORDER BY [X_I]"_s),
        ElementsAre(u"1|2|Tytuł|uwaga|"_s, u"1|4|Potwierdzenie|czy?|260"_s, u"1|2||on|"_s));
}

TEST_F(Settings, TheLogTellsOnceThatTheUserCameAndWent) {
    DM->OpenUserLog();
    DM->CloseUserLog();
    DM->CloseUserLog();
    EXPECT_THAT(rowsOf(u"SELECT [X_IUSER],[TITLE],LEFT(CAST([VALUE] AS varchar(9)),3) FROM USERLOG "
                       u"WHERE [TITLE] LIKE 'Logged%' ORDER BY [X_I]"_s),
                ElementsAre(u"1|Logged On|OS%"_s, u"1|Logged Off|"_s));
}

TEST_F(Settings, OneThatWasWrittenInATransactionGoesWithIt) {
    DM->WriteUserIniInt(section, key, 1);
    for (const bool kept : {false, true}) {
        mainBinConnection->BeginTrans();
        DM->WriteUserIniInt(section, key, 2);
        DM->WriteUserIniInt(section, u"Nowy"_s, 3);
        EXPECT_EQ(DM->ReadUserIniInt(section, key, 0), 2);
        kept ? mainBinConnection->CommitTrans() : mainBinConnection->RollbackTrans();
        EXPECT_EQ(DM->ReadUserIniInt(section, key, 0), kept ? 2 : 1);
        EXPECT_EQ(DM->ReadUserIniInt(section, u"Nowy"_s, 0), kept ? 3 : 0);
    }
}
