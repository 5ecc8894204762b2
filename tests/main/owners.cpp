#include "main/row_entry.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

Variant day(int month, int dayOfMonth, int year = 2022) {
    return Variant::dateTime(encodeDate(year, month, dayOfMonth));
}

class OwnerRows : public ConnectedModules {
protected:
    static RADOTable &owners() { return *DM->OwnerT; }
    static RADOTable &family() { return *DM->DzieciOwnT; }
    static RADOTable &periods() { return *DM->OwnerZusT; }

    static QStringList storedPeriods() {
        return rowsOf(
            u"SELECT CONVERT(varchar(5),[DataOd],104), CONVERT(varchar(5),[DataDo],104) FROM OWNERZUS "
            u"ORDER BY [DataOd]"_s);
    }
    static QString refusal(QStringView reason, const Variant &instead) {
        return u"%1. Wpisz np. %2"_s.arg(reason, dateToStr(instead.toDateTime()));
    }
};

} // namespace

TEST_F(OwnerRows, AnOwnerIsCheckedAndEntersTheAddressBook) {
    connectCompany();
    DM->MailBookT->Reopen();
    const auto addressBook = [] { return rowsOf(u"SELECT [RODZAJ],[NAZWA],[ADRES] FROM MAILBOOK"_s, false); };
    owners().Insert();
    EXPECT_EQ(refusalOf(owners(), u"NIP", u"5260250275"), u"Niepoprawny numer NIP"_s);
    EXPECT_EQ(refusalOf(owners(), u"PESEL", u"02270803629"), u"Niepoprawny numer PESEL"_s);
    enter(owners(), {{u"Nazwisko", u"Żak"},
                     {u"Imie", u"Ewa"},
                     {u"Rodzaj", 2},
                     {u"PESEL", u"02270803624"},
                     {u"NIP", u"526-025-02-74"},
                     {u"KontoZus", u"1"}});
    EXPECT_EQ(failureOf([] { owners().Post(); }), u"Konto ZUS musi się składać z 26 cyfr"_s);
    changeRow(owners(), {{u"KontoZus", u"55600000020260015260250274"}});
    EXPECT_EQ(valuesOf(owners(), {u"X_IFirma", u"RapInd", u"Kraj", u"Ubezp_Z", u"X_KOps"}),
              u"1|1|Polska|True|5"_s);
    EXPECT_EQ(owners().FieldByName(u"Data_urodzenia").Value(), day(7, 8, 2002));
    EXPECT_EQ(DM->WiekWlasc(encodeDate(2022, 7, 31), 1), 19);
    EXPECT_EQ(DM->SetFCaption(u"Rodzina - Nowak Jan"_s), u"Rodzina - Żak Ewa"_s);

    EXPECT_THAT(addressBook(), IsEmpty());
    changeRow(owners(), {{u"E_mail", u"ewa@zak.example"}, {u"Rodzaj", 1}});
    EXPECT_THAT(addressBook(), ElementsAre(u"1|Żak Ewa|ewa@zak.example"_s));

    addRow(owners(), {{u"Nazwisko", u"Wspólnik"}, {u"Rodzaj", 0}});
    EXPECT_EQ(DM->GetFirmOrOwnerNIP(true), QString(10, u' '));
    changeRow(*DM->FirmT, {{u"RodzajPodatnika", 0}});
    EXPECT_EQ(DM->GetFirmOrOwnerNIP(true), u"5260250274"_s);
    EXPECT_EQ(DM->GetFirmOrOwnerNIP(false), u"526-025-02-74"_s);

    owners().DllHistDate = encodeDate(2022, 1, 31);
    changeRow(owners(), {{u"Ubezp_C", false}});
    EXPECT_THAT(rowsOf(u"SELECT COUNT(*) FROM FIELDHIST WHERE [X_TableName]='Owners'"_s, false),
                ElementsAre(u"27"_s));
    owners().Delete();
    EXPECT_THAT(addressBook(), IsEmpty());
}

TEST_F(OwnerRows, AddressesFollowEachOtherAsTheirModesSay) {
    connectCompany();
    const struct {
        int residence, letters;
        QStringView changed, streets, shownMode;
    } cases[] = {
        {0, 5, u"Ulica", u"Nowa|Nowa|Nowa", u"0"}, {0, 6, u"Ulica", u"Nowa|Nowa|Nowa", u"1"},
        {1, 5, u"Ulica", u"Nowa|Z|Nowa", u"0"},    {1, 0, u"Ulica", u"Nowa|Z|Nowa", u"0"},
        {1, 6, u"Ulica", u"Nowa|Z|K", u"1"},       {1, 6, u"Z_Ulica", u"M|Nowa|Nowa", u"1"},
        {1, 1, u"Z_Ulica", u"M|Nowa|Nowa", u"1"},  {1, 5, u"Z_Ulica", u"M|Nowa|K", u"0"},
        {0, 8, u"Ulica", u"Nowa|Nowa|K", u"2"},    {0, 8, u"Imie", u"M|M|K", u"2"},
    };
    owners().Insert();
    for (const auto &[residence, letters, changed, streets, shownMode] : cases) {
        enter(owners(), {{u"X_ZOps", 1},
                         {u"X_KOps", 8},
                         {u"Ulica", u"M"},
                         {u"Z_Ulica", u"Z"},
                         {u"K_Ulica", u"K"},
                         {u"X_ZOps", residence},
                         {u"X_KOps", letters},
                         {changed, u"Nowa"}});
        EXPECT_EQ(valuesOf(owners(), {u"Ulica", u"Z_Ulica", u"K_Ulica"}), streets.toString())
            << residence << letters;
        EXPECT_EQ(owners().FieldByName(u"X_KOps").Text(), shownMode.toString()) << letters;
    }
    EXPECT_EQ(valuesOf(owners(), {u"Z_Kraj", u"K_Kraj", u"Z_Wojewodztwo"}), u"Polska|Polska|"_s);
}

TEST_F(OwnerRows, OnlyAChildCanBeLearning) {
    connectCompany();
    addRow(owners(), {{u"Nazwisko", u"Żak"}});
    const int child = addRow(family(), {{u"PESEL", u"02270803624"}, {u"Uczy_sie", true}});
    EXPECT_EQ(valuesOf(family(), {u"Nazwisko", u"WspolneGosp", u"Kraj"}), u"Żak|True|Polska"_s);
    EXPECT_EQ(family().FieldByName(u"Data_urodzenia").Value(), day(7, 8, 2002));

    family().Insert();
    enter(family(), {{u"Uczy_sie", true}, {u"Rodzaj", 1}, {u"Rodzaj", 2}});
    EXPECT_NE(refusalOf(family(), u"Uczy_sie", true), QString());
    family().Post();
    ASSERT_TRUE(family().Locate(u"X_I"_s, child));
    changeRow(family(), {{u"Uczy_sie", true}});
    EXPECT_THAT(rowsOf(u"SELECT [Uczy_sie] FROM DZIECIOWN ORDER BY [X_I]"_s),
                ElementsAre(u"True"_s, u"False"_s));
}

TEST_F(OwnerRows, EachPeriodOfInsuranceEndsWhereTheNextBegins) {
    connectCompany();
    const int owner = addRow(owners(), {{u"Nazwisko", u"Żak"}});
    EXPECT_FALSE(DM->ZnajdzUbezpieczenieWlasciciela(encodeDate(2022, 1, 1), 0));
    mainCurDate = encodeDate(2022, 5, 17);
    const Entries lumpSum = {{u"SkladkaZdrowNaleznaRyczalt", 100}};
    const int first = addRow(periods(), {{u"DataOd", day(2, 1)}, {u"Zamknieta", true}, lumpSum.front()});
    const int second = addRow(periods(), lumpSum);
    const int third = addRow(periods(), {{u"DataDo", day(6, 30)}, lumpSum.front()}); // 1 May is taken
    const int last = addRow(periods(), lumpSum);
    EXPECT_THAT(storedPeriods(),
                ElementsAre(u"01.02|30.04"_s, u"01.05|02.05"_s, u"03.05|30.06"_s, u"01.07|"_s));
    EXPECT_EQ(DM->DajSumeMiesiecznychSkladekZrow(2022, 6, third, owner), Money::fromInteger(200));
    EXPECT_EQ(DM->DajSumeMiesiecznychSkladekZrow(2023, 6, 0, owner), Money());

    const auto current = [] { return periods().FieldByName(u"X_I").AsInteger(); };
    EXPECT_TRUE(DM->ZnajdzUbezpieczenieWlasciciela(encodeDate(2022, 1, 1), encodeDate(2022, 2, 1)));
    EXPECT_EQ(current(), first);
    EXPECT_EQ(failureOf([] { periods().Edit(); }), u"Okres jest zamknięty"_s);
    EXPECT_FALSE(DM->ZnajdzUbezpieczenieWlasciciela(encodeDate(2022, 1, 1), encodeDate(2022, 1, 31)));
    EXPECT_EQ(current(), last);
    EXPECT_TRUE(DM->ZnajdzUbezpieczenieWlasciciela(encodeDate(2030, 1, 1), 0));

    ASSERT_TRUE(periods().Locate(u"X_I"_s, second));
    periods().Edit();
    EXPECT_EQ(current(), second);
    EXPECT_EQ(refusalOf(periods(), u"DataOd", day(12, 31, 2021)),
              u"Data początkowa nie może być mniejsza od 01.01.2022"_s);
    EXPECT_EQ(refusalOf(periods(), u"DataOd", day(2, 2)),
              refusal(u"Data początkowa mniejsza od początkowej z ostatniego wpisu", day(2, 3)));
    EXPECT_EQ(refusalOf(periods(), u"DataOd", day(4, 30)),
              refusal(u"Data początkowa mniejsza od końcowej z ostatniego wpisu", day(5, 1)));
    EXPECT_EQ(refusalOf(periods(), u"DataDo", day(4, 30)),
              refusal(u"Data końcowa mniejsza od początkowej", day(5, 2)));
    changeRow(periods(), {{u"DataOd", day(5, 2)}, {u"DataDo", day(5, 2)}});
    EXPECT_EQ(current(), second);

    onCommon(u"UPDATE OWNERZUS SET [Zamknieta]=0"_s);
    periods().Requery();
    ASSERT_TRUE(periods().Locate(u"X_I"_s, first));
    changeRow(periods(), {{u"DataOd", day(1, 1)}});
    EXPECT_THAT(storedPeriods(),
                ElementsAre(u"01.01|01.05"_s, u"02.05|02.05"_s, u"03.05|30.06"_s, u"01.07|"_s));
}

TEST_F(OwnerRows, PeriodsBehindAFilterAreNeighboursToo) {
    connectCompany();
    addRow(owners(), {{u"Nazwisko", u"Żak"}});
    for (const int month : {1, 2, 3})
        addRow(periods(), {{u"DataOd", day(month, 1)}, {u"FGSP", month == 2}});
    for (const bool onServer : {false, true}) {
        periods().SetFilter(onServer ? QString() : u"FGSP = 0"_s, onServer ? u"[FGSP]=0"_s : QString());
        periods().Last();
        changeRow(periods(), {{u"Ilosc_skladek", onServer ? 1 : 2}});
        EXPECT_EQ(periods().RecordCount(), 2);
        EXPECT_EQ(periods().FieldByName(u"DataOd").Value(), day(3, 1));
        EXPECT_THAT(storedPeriods(), ElementsAre(u"01.01|31.01"_s, u"01.02|28.02"_s, u"01.03|"_s));
        periods().RestoreFilter();
    }
    EXPECT_THAT(rowsOf(u"SELECT [X_TABLENAME] FROM LOCKS"_s), IsEmpty());
}

TEST_F(OwnerRows, AnOlderDatabaseGetsItsPeriodsFromTheOwners) {
    onCommon(u"DROP TABLE OWNERZUS; DELETE FROM VERS; "
             u"INSERT INTO Owners ([X_IFirma],[Ubezp_C],[GenRcaDra],[Najnizsza_podstER],[Podstawa_Zdr],"
             u"[Kod_tytulu_ubezpieczenia]) VALUES (1,1,1,903,3010.5,'051000')"_s);
    owners().DropField(u"DochUbRok"_s, true);
    periods().Open();
    EXPECT_THAT(storedPeriods(), ElementsAre(u"01.01|"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_IOwner],[Ubezp_C],[Ubezp_E],[PodstPrzych],[PodstSkladek],[Podstawa_Zdr],"
                       u"[Kod_tytulu_ubezpieczenia] FROM OWNERZUS"_s),
                ElementsAre(u"1|True|False|True|903|3010,5|051000"_s));
}

TEST_F(OwnerRows, AmountsMoveIntoTheColumnsOfTheirFormOfTaxation) {
    const QStringList ownBases = {u"Podstawa_ZdrLin"_s, u"Podstawa_ZdrKarta"_s, u"Podstawa_ZdrRyczalt"_s,
                                  u"Podstawa_ZdrBezFormy"_s};
    for (const QString &column :
         ownBases + QStringList{u"FOKarta"_s, u"DochodMCLiniowy"_s, u"SkladkaZdrowNaleznaKarta"_s})
        ASSERT_TRUE(periods().DropField(column, true));
    onCommon(
        u"DELETE FROM VERS; INSERT INTO OWNERZUS ([FormaOpodatkowania]) VALUES (1),(2),(3),(4),(5); "
        u"UPDATE OWNERZUS SET [Podstawa_Zdr]=7, [SkladkaZdrowNalezna]=8, [DochodMC]=9, [SkladkaZdrowRok]=6"_s);
    periods().Open();
    EXPECT_THAT(
        rowsOf(u"SELECT [Podstawa_Zdr],%1,[SkladkaZdrowNalezna],[SkladkaZdrowNaleznaKarta],[DochodMC],"
               u"[DochodMCLiniowy],[SkladkaZdrowRok],[FOKarta] FROM OWNERZUS ORDER BY [X_I]"_s.arg(
                   ownBases.join(u','))),
        ElementsAre(u"7|||||8||9||0|False"_s, u"0|7||||8||0|9|0|False"_s, u"0||7|||0|8|9||0|True"_s,
                    u"0|||7||8||9||6|False"_s, u"0||||7|8||9||0|False"_s));
}
