#include "main/connected_modules.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/machine.h"

#include <QDir>
#include <QScopeGuard>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

void writeFile(const QString &path, const QByteArray &content) {
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(content);
}

} // namespace

using Upkeep = ConnectedModules;

TEST_F(Upkeep, OldSystemTablesCatchUp) {
    onCommon(
        u"DROP TABLE LABELINIT; DROP TABLE LANGINIT_DE; DROP TABLE LANGINIT_FR; "
        u"ALTER TABLE CONTROLS DROP COLUMN [W_Order]; INSERT INTO CONTROLS ([New],[W_L]) VALUES (0,5); "
        u"DROP INDEX IX_1 ON REFS; ALTER TABLE REFS ALTER COLUMN [X_TABLENAME] varchar(30); "
        u"CREATE INDEX IX_1 ON REFS ([X_TABLENAME],[X_FIRMIDE]); ALTER TABLE REFS ADD [X_F6] smallint"_s);
    DM->WriteProgramIniBool(u"Language"_s, u"DE"_s, true);
    DM->CreateNewTables();
    EXPECT_TRUE(TableExists(u"LABELINIT"_s, true) && TableExists(u"LANGINIT_DE"_s, true));
    EXPECT_FALSE(TableExists(u"LANGINIT_FR"_s, true));
    EXPECT_EQ(DM->RefT->FieldLength(u"X_TABLENAME"_s), 40);
    EXPECT_TRUE(DM->RefT->IndexExists(u"IX_1"_s));
    EXPECT_FALSE(DM->RefT->FieldExists(u"X_F6"_s, true));
    EXPECT_THAT(rowsOf(u"SELECT [W_L] FROM CONTROLS WHERE [W_Visible]=1"_s), ElementsAre(u"0"_s));

    onCommon(u"UPDATE CONTROLS SET [W_L]=7"_s);
    DM->CreateNewTables();
    EXPECT_THAT(rowsOf(u"SELECT [W_L] FROM CONTROLS"_s), ElementsAre(u"7"_s));
}

TEST_F(Upkeep, ANewScriptKeepsWhatUsersTranslated) {
    const QString script = QFileInfo(programFile()).dir().filePath(u"ln_cz.sql"_s);
    const auto remove = qScopeGuard([&] { QFile::remove(script); });
    const QString insert =
        u"INSERT INTO LANGINIT_CZ ([FORMNAME],[CONTROLNAME],[NATIVE],[CHANGED],[GOOGLED]) VALUES "_s;
    onCommon(
        insert +
        u"('F','own','mine',1,0), ('F','machine','guess',0,1), ('F','lone','guess',0,1), ('F','old','old',0,0)"_s);
    writeFile(script, toCodePage1250(insert + u"('F','own','new',0,0),\n('F','machine','Čas:teď',0,0)"_s));
    const QString select = u"SELECT [CONTROLNAME],[NATIVE],[GOOGLED]+0 FROM LANGINIT_CZ ORDER BY 1"_s;

    DM->CreateLangTable(5);
    EXPECT_THAT(rowsOf(select), ElementsAre(u"lone|guess|1"_s, u"machine|Čas:teď|0"_s, u"own|mine|0"_s));
    EXPECT_FALSE(TableExists(u"LANGINIT_TEMP"_s, true));

    writeFile(script, "INSERT INTO NOWHERE VALUES (1)");
    DM->CreateLangTable(5);
    EXPECT_TRUE(mainLastError.contains(u"NOWHERE"));
    EXPECT_THAT(rowsOf(select), ElementsAre(u"lone|guess|1"_s, u"own|mine|0"_s));
}

TEST_F(Upkeep, CodeTextsAreCollectedFromTheFields) {
    const QString select = u"SELECT [VALUE],[TEXT] FROM KODY WHERE [TABLENAME]='MAILBOOK' ORDER BY 1"_s;
    onCommon(u"DELETE FROM KODY"_s);
    DM->CreateKody(false);
    EXPECT_TRUE(rowsOf(select).isEmpty());
    DM->CreateKody(true);
    EXPECT_THAT(rowsOf(select),
                ElementsAre(u"0|Firma"_s, u"1|Właściciel"_s, u"2|Pracownik"_s, u"3|Własny"_s));

    onCommon(u"UPDATE KODY SET [TEXT]='of an earlier version' WHERE [TABLENAME]='MAILBOOK' AND [VALUE]=1"_s);
    DM->CreateKody(true);
    EXPECT_EQ(rowsOf(select)[1], u"1|Właściciel"_s);

    // Earlier versions have stored a table twice where two components write its name in other letters.
    onCommon(
        u"INSERT INTO KODY ([TABLENAME],[FIELDNAME],[VALUE],[TEXT]) SELECT 'MailBook',[FIELDNAME],[VALUE],"
        u"[TEXT] FROM KODY WHERE [TABLENAME]='MAILBOOK'"_s);
    DM->CreateKody(true);
    EXPECT_EQ(rowsOf(select).size(), 4);
}

using LocalCopy = ConnectedModules;

TEST_F(LocalCopy, IsMadeOnceForAFirmWithOwnDefinitions) {
    RADOTable &groups = *DM->GroupUserActsT;
    onCommon(u"INSERT INTO GRUPAOBIEGDOK ([Nazwa],[X_F7]) VALUES ('gone',1), ('kept',4); "
             u"DELETE FROM GRUPAOBIEGDOK WHERE [Nazwa]='gone'"_s);
    connectCompany();
    EXPECT_FALSE(DM->MakeLocalTable(groups));
    EXPECT_EQ(groups.Connection(), mainBinConnection);

    onCommon(u"UPDATE FIRM SET [LocalDef]=1"_s);
    DM->FirmT->Requery();
    EXPECT_EQ(DM->LocalizeCaption(u"Listy (LOKALNE) x"_s, 0), u"Listy (LOKALNE)"_s);
    EXPECT_EQ(DM->LocalizeCaption(u"Listy (LOKALNE) x"_s, 1), u"Listy"_s);
    DM->LastConnectedIde = 2;
    EXPECT_FALSE(DM->MakeLocalTable(groups));
    DM->LastConnectedIde = 1;

    EXPECT_TRUE(DM->MakeLocalTable(groups));
    EXPECT_FALSE(DM->MakeLocalTable(groups));
    EXPECT_EQ(groups.Connection(), mainDaneXConnection);
    EXPECT_THAT(rowsOf(u"SELECT [X_I],[Nazwa],[X_F7] FROM GRUPAOBIEGDOK"_s, false),
                ElementsAre(u"2|kept|4"_s));
}

TEST_F(LocalCopy, ThatFailsLeavesNoEmptyTable) {
    onCommon(u"UPDATE FIRM SET [LocalDef]=1; ALTER TABLE GRUPAOBIEGDOK ALTER COLUMN [Nazwa] varchar(500); "
             u"INSERT INTO GRUPAOBIEGDOK ([Nazwa]) VALUES (REPLICATE('x',500))"_s);
    connectCompany();
    EXPECT_TRUE(failureOf([] { DM->MakeLocalTable(*DM->GroupUserActsT); }).contains(u"truncated"));
    EXPECT_FALSE(TableExists(u"GRUPAOBIEGDOK"_s, false));
}

using Mail = ConnectedModules;

TEST_F(Mail, TheAddressBookFillsItselfAndFollowsItsSources) {
    onCommon(u"UPDATE FIRM SET [Email]='biuro@example.org'"_s);
    connectCompany();
    const QString select = u"SELECT [RODZAJ],[X_IREC],[ADRES] FROM MAILBOOK ORDER BY 1"_s;
    DM->MailBookT->Open();
    DM->ActualMailBook(TDM::ownerAddress, 5, u"Jan"_s, u"a@example.org"_s);
    DM->ActualMailBook(TDM::ownerAddress, 5, u"Jan"_s, u"b@example.org"_s);
    EXPECT_THAT(rowsOf(select, false), ElementsAre(u"0|1|biuro@example.org"_s, u"1|5|b@example.org"_s));
    DM->ActualMailBook(TDM::ownerAddress, 5, u"Jan"_s, {});
    EXPECT_EQ(rowsOf(select, false).size(), 1);

    DM->InMailForm = true;
    EXPECT_THROW(DM->MailBookT->Delete(), AbortException);
}

TEST_F(Mail, AMessageTakesFiveFilesAlong) {
    connectCompany();
    const QString file = installation.folder() + u'/' + QString(36, u'n') + u".pdf"_s;
    writeFile(file, "content");
    DM->InsertIntoMailBox(u"a@example.org"_s, {}, u"Temat"_s, u"Opis"_s, now(),
                          {file, u"C:\\2.txt"_s, u"3"_s, u"4"_s, u"5"_s, u"6"_s});
    EXPECT_THAT(
        rowsOf(u"SELECT [File1],DATALENGTH([Zal1]),[File2],DATALENGTH([Zal2]),[File5] FROM MAILBOX"_s, false),
        ElementsAre(QString(26, u'n') + u".pdf|7|2.txt||5"_s));
}
