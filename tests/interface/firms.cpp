#include "interface/host.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using HostWithFirms = HostAtWork;

TEST_F(HostWithFirms, AddsAFirmThatItCanWorkIn) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(TableInsert(firms)) << lastError().toStdString();
    EXPECT_TRUE(SetTableFieldAsString(firms, u"Nazwa", u"Łoś"));
    EXPECT_FALSE(SetTableFieldAsString(firms, u"NIP", u"526-025-02-75"));
    EXPECT_EQ(lastError(), u"Niepoprawny numer NIP (SetTableFieldAsString(%1,NIP))"_s.arg(firms));
    EXPECT_TRUE(SetTableFieldAsString(firms, u"NIP", u"526-025-02-74"));
    EXPECT_TRUE(SetTableFieldAsString(firms, u"KontoZus", u"56 6000 0002 0260 0152 6025 0274"));
    EXPECT_FALSE(TablePost(firms));
    EXPECT_EQ(lastError(), u"Liczba kontrolna w koncie ZUS (pierwsze dwie cyfry) jest nieprawidłowa"_s);
    EXPECT_TRUE(SetTableFieldAsString(firms, u"KontoZus", u"55 6000 0002 0260 0152 6025 0274"));
    ASSERT_TRUE(TablePost(firms)) << lastError().toStdString();
    EXPECT_EQ(GetTableFieldAsInteger(firms, u"X_I"), 2);
    EXPECT_EQ(textOf(GetTableFieldAsString, firms, u"Kraj"), u"Polska"_s);

    const QString allAccounts = u"SELECT [X_IFirma],[Nazwa],[Domyslny] FROM BANKACC ORDER BY [X_I]"_s;
    EXPECT_THAT(onCommon(allAccounts), ElementsAre(u"1|Główny|1"_s, u"2|Główny|1"_s));
    const int accounts = OpenTable(u"RACHUNKI BANKOWE", false);
    ASSERT_TRUE(TableInsert(accounts)) << lastError().toStdString();
    EXPECT_TRUE(SetTableFieldAsString(accounts, u"Nazwa", u"Płace"));
    EXPECT_TRUE(SetTableFieldAsString(accounts, u"Konto", u"94109015220000000052255177"));
    EXPECT_TRUE(SetTableFieldAsBoolean(accounts, u"Domyslny", true));
    ASSERT_TRUE(TablePost(accounts)) << lastError().toStdString();
    EXPECT_THAT(onCommon(allAccounts), ElementsAre(u"1|Główny|1"_s, u"2|Główny|0"_s, u"2|Płace|1"_s));
    EXPECT_THAT(onCommon(u"SELECT [X_TABLENAME] FROM LOCKS"_s), testing::IsEmpty());

    ASSERT_TRUE(ConnectDaneX(2)) << lastError().toStdString();
    EXPECT_NE(OpenTable(u"PRACOWNICY", false), 0) << lastError().toStdString();
    onCommon(u"DELETE FROM Kraje"_s);
    ApiFinalize();
    ASSERT_TRUE(connect());
    ASSERT_EQ(logInAsAdministrator(), 1) << lastError().toStdString();
    EXPECT_EQ(TableRecordCount(OpenTable(u"KRAJE", false)), 246);
}
