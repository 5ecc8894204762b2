/*
 * Checks connecting to the common and the company databases, what a failure leaves behind, and how
 * databases of firms are created, looked for and dropped. The fixture has already connected once,
 * so tests that call ConnectBinToSQLServer again see a repeated connection. The server is a
 * folder, and adding "/gone" to its name makes it unreachable. Results are read from the globals
 * in MainVar and from the tables of DM.
 */
#include "foundation/connection_strings.h"
#include "main/connected_modules.h"
#include "platform/system/window_messages.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

using Connecting = ConnectedModules;

TEST_F(Connecting, LearnsTheServerAndPreparesTheLookups) {
    EXPECT_EQ(SQLDateTimeFormat, u"mm.dd.yyyy hh:nn:ss"_s);
    EXPECT_FALSE(ServerInfo.isEmpty());
    EXPECT_TRUE(DM->IsRoleMember(u"db_owner"_s, true));

    // The name has 40 characters, and FLBin is expected to hold its first 35. The length is
    // counted in characters, 100 for nvarchar(100), not in bytes.
    onCommon(u"CREATE TABLE A_TABLE_WHOSE_NAME_HAS_FORTY_CHARACTERS_ (W nvarchar(100))"_s);
    // Two rows with one table name have to give a single entry in mainUserFields.
    onCommon(u"INSERT INTO USERFIELDS ([TABLENAME]) VALUES ('FIRMY'), ('FIRMY')"_s);
    onCommon(u"DROP TABLE COMBOINIT"_s);
    const TADOQuery *before = mainLQR;
    ASSERT_TRUE(DM->ConnectBinToSQLServer()) << mainDatabaseError.toStdString();
    // Connecting again keeps the lookup query object, so pointers to it taken earlier stay good.
    EXPECT_EQ(mainLQR, before);
    EXPECT_TRUE(mainLQC->Active());
    EXPECT_THAT(mainUserFields, ElementsAre(u"FIRMY"_s));
    const auto wide = std::ranges::find(FLBin, u"A_TABLE_WHOSE_NAME_HAS_FORTY_CHARAC"_s, &TFL::TableName);
    ASSERT_NE(wide, FLBin.end());
    EXPECT_EQ(wide->FieldLength, 100);
}

TEST_F(Connecting, AFailureLeavesItsText) {
    EXPECT_FALSE(DM->ConnectDaneXToSQLServer(7));
    EXPECT_TRUE(mainDatabaseError.contains(u"Kadry_dane_7")) << mainDatabaseError.toStdString();

    onCommon(u"DROP TABLE REFS"_s);
    EXPECT_FALSE(DM->ConnectBinToSQLServer());
    EXPECT_TRUE(mainDatabaseError.contains(u"Invalid object name 'REFS'")) << mainDatabaseError.toStdString();
}

TEST_F(Connecting, TheHostMayGiveUpOnAnUnreachableServer) {
    // Without a host window the failure is a plain false; with one, as below, the host decides.
    mainSQLServer += u"/gone"_s;
    EXPECT_FALSE(DM->ConnectBinToSQLServer());

    // The window answers every message with -1, which makes the connection attempt end in an
    // AbortException instead of a return value.
    const QScopedValueRollback host(MainFormHandle, registerWindow([](int, qint64, qint64) { return -1; }));
    // Declared after host, so it runs first, while MainFormHandle still holds the registered
    // window and not the restored one.
    const auto leave = qScopeGuard([] { unregisterWindow(MainFormHandle); });
    EXPECT_THROW(DM->ConnectBinToSQLServer(), AbortException);
    EXPECT_EQ(mainBinConnection, nullptr);
    EXPECT_TRUE(mainLastError.contains(u"Serwer SQL nie istnieje"));
    EXPECT_NE(failureOf([] { DM->BankT->Open(); }), QString());
}

TEST_F(Connecting, NoSettingAddsAKeyToTheConnectionString) {
    // The semicolon would end the value and start a second Data Source, so the password has to
    // stand in quotes.
    const QScopedValueRollback password(mainSQLPassword, u"a;Data Source=elsewhere"_s);
    const QScopedValueRollback trusted(mainSQLNTLog, true);
    const QString text = standingConnectionString(u"X"_s);
    EXPECT_TRUE(text.contains(u"Password=\"a;Data Source=elsewhere\";")) << text.toStdString();
    EXPECT_TRUE(text.endsWith(u";Packet Size=%1;Integrated Security=SSPI"_s.arg(mainSQLPacketSize)));
}

TEST_F(Connecting, ClosingTablesKeepsTheConnections) {
    connectCompany();
    DM->BankT->Open();
    DM->MailBoxT->Open();
    // Each call closes the tables of one database only: BankT belongs to the common one and
    // MailBoxT to the company's. The connections stay up, so BankT can be opened again without
    // connecting.
    DM->_CloseBinTables();
    EXPECT_FALSE(DM->BankT->Active());
    EXPECT_TRUE(DM->MailBoxT->Active());
    DM->_CloseDaneXTables();
    EXPECT_FALSE(DM->MailBoxT->Active());
    DM->BankT->Open();
    EXPECT_TRUE(mainBinConnection->Connected() && mainDaneXConnection->Connected());
}

TEST_F(Connecting, BulkModeLiftsFiltersAndOrdersAndBringsThemBack) {
    onCommon(u"INSERT INTO Zawod ([Nazwa]) VALUES ('aktor'), ('bednarz'), ('cieśla')"_s);
    RADOTable &trades = *DM->ZawodT;
    trades.Open();
    trades.SetOrder(u"Nazwa DESC"_s);
    trades.ResetFilter({}, u"[Nazwa]<>'aktor'"_s);
    const auto first = [&] {
        trades.First();
        return trades.FieldByName(u"Nazwa").AsString();
    };
    // The filter hides 'aktor' and the order puts 'cieśla' first. In bulk mode neither holds, so
    // the first row is 'aktor'; afterwards both are back and two of the three rows remain.
    DM->AllDisableLFormBM();
    EXPECT_EQ(first(), u"aktor"_s);
    DM->AllEnableLFormBM();
    EXPECT_EQ(first(), u"cieśla"_s);
    EXPECT_EQ(trades.RecordCount(), 2);
}

using CompanyDatabase = ConnectedModules;

TEST_F(CompanyDatabase, IsCreatedFoundAndDropped) {
    EXPECT_FALSE(DM->DaneXExists(12));
    DM->CreateDaneX(12);
    // A second call for a database that exists has to pass without an exception.
    DM->CreateDaneX(12);
    EXPECT_TRUE(DM->DaneXExists(12));
    EXPECT_TRUE(TableExists(u"PRACOWNK"_s, false, u"Kadry_dane_12"_s));
    DM->DropDaneX(12);
    EXPECT_FALSE(DM->DaneXExists(12));

    mainSQLServer += u"/gone"_s;
    const QString failure = failureOf([] { DM->CreateDaneX(12); });
    EXPECT_TRUE(
        failure.startsWith(u"Błąd utworzenia bazy danych dla firmy (Ide=12)\r\n(Serwer SQL nie istnieje"_s))
        << failure.toStdString();
}

TEST_F(CompanyDatabase, AFirmGoesOnlyWhenTheServerSaysThatItHasNone) {
    onCommon(u"INSERT INTO FIRM ([X_I],[Nazwa]) VALUES (2,'Bez bazy'), (3,'Też bez')"_s);
    DM->FirmT->Open();
    {
        // While the server cannot be reached, nobody can tell whether a firm has a database, so
        // all three rows must stay. The server comes back at the end of the block, and then firms
        // 2 and 3 go, while firm 1 has a database.
        const QScopedValueRollback unreachable(mainSQLServer, mainSQLServer + u"/gone"_s);
        DM->CheckFirmsIfDane();
    }
    EXPECT_EQ(rowsOf(u"SELECT [X_I] FROM FIRM"_s).size(), 3);
    DM->CheckFirmsIfDane();
    EXPECT_THAT(rowsOf(u"SELECT [X_I] FROM FIRM"_s), ElementsAre(u"1"_s));
}
