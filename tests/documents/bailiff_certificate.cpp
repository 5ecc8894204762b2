// What an employer answers a bailiff.

#include "documents/bailiff_certificate/pay_rate.h"
#include "documents/realistic_firm.h"
#include "payroll/tables/component_codes.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

TEST(PayRate, IsThatOfTheMostRegularPay) {
    using namespace ComponentKind;
    const RatedPay basic{basicPay, zl(5000)}, higher{basicPay, zl(6000)}, hourly{hourlyPay, zl(31.4)},
        byPiece{piecework, zl(2)}, premium{bonus, zl(9)};
    const struct {
        std::vector<RatedPay> pay;
        QStringView text;
    } cases[] = {
        {{basic, higher, hourly, byPiece}, u"zasadniczej 6\u00A0000,00 miesięcznie "},
        {{byPiece, hourly, byPiece}, u"godzinowej 31,40 za godzinę "},
        {{premium, byPiece}, u"akordowej 2,00 "},
        {{premium}, u""},
    };
    for (const auto &each : cases)
        EXPECT_EQ(payRate(each.pay), each.text);
}

// Paid 7,250.00 for each month from March to May 2024, of which a bailiff took his part.
class BailiffsCertificate : public RealisticFirm {
protected:
    void SetUp() override {
        RealisticFirm::SetUp();
        choose(u"mainZaswRokOd"_s, 2023);
        choose(u"mainZaswMiesOd"_s, 12);
        choose(u"mainZaswRokDo"_s, 2024);
        choose(u"mainZaswMiesDo"_s, 5);
    }
    static void choose(const QString &option, int value) {
        DM->WriteUserIniInt(u"Zaświadczenie"_s, option, value);
    }
    static void multiplyPayOf(int month, double factor) {
        for (const QStringView values : {u"POZLSYS", u"POZLSKL"})
            ExecQuery(u"UPDATE %1 SET WW=%2*WW WHERE X_I_POZL IN (SELECT P.X_I FROM NPOZLIST P, LISTA L "
                      "WHERE P.X_ILista=L.X_I AND MONTH(L.Data_wyplaty)=%3)"_s.arg(values)
                          .arg(factor)
                          .arg(month),
                      false, 60);
    }
    static std::string certificate() { return print(64); }
};

TEST_F(BailiffsCertificate, GivesASumWithAveragesOrTheLastMonth) {
    const std::string earned = "7 250,00 zł", net = "5 271,98 zł";
    EXPECT_THAT(certificate(), HasSubstr("21 750,00 zł " + earned + "/mies. 15 815,94 zł " + net + "/mies."))
        << "the months before her first pay lower no average";
    constexpr int lastMonth = 2;
    choose(u"mainZaswTabelka"_s, lastMonth);
    EXPECT_THAT(certificate(),
                AllOf(HasSubstr(earned + " " + earned + "/mies. " + net + " " + net + "/mies."),
                      Not(HasSubstr("21 750"))));
}

// Taken back by a correction, it was not earned.
TEST_F(BailiffsCertificate, CountsAMonthBelowNothingButNoneWithoutAmounts) {
    multiplyPayOf(4, -1);
    multiplyPayOf(3, 0);
    EXPECT_THAT(certificate(), HasSubstr(" 0,00 zł 0,00 zł/mies. 0,00 zł 0,00 zł/mies."));
    constexpr int monthByMonth = 1;
    choose(u"mainZaswTabelka"_s, monthByMonth);
    EXPECT_THAT(certificate(), AllOf(HasSubstr(" 4 2024 -7 250,00 zł"), HasSubstr(" 5 2024 7 250,00 zł"),
                                     Not(HasSubstr(" 3 2024"))));
}

// In May only 725.00 of April's pay was taken back.
TEST_F(BailiffsCertificate, TakesACorrectionOffTheLastMonthThatWasPaid) {
    constexpr int lastMonth = 2;
    choose(u"mainZaswTabelka"_s, lastMonth);
    multiplyPayOf(5, -0.1);
    EXPECT_THAT(certificate(), HasSubstr(" 6 525,00 zł 6 525,00 zł/mies. "));
    multiplyPayOf(5, 10);
    EXPECT_THAT(certificate(), HasSubstr(" 7 250,00 zł 7 250,00 zł/mies. "))
        << "March: April was for nothing";
}

TEST_F(BailiffsCertificate, WarnsOfPayThatAnotherProgramHasPaid) {
    const auto warning = [](TDateTime paidElsewhereUntil) {
        change(*ZDM->BoT, {{u"DOCHODY_DO", paidElsewhereUntil}});
        MainVar::mainLastError.clear();
        certificate();
        return MainVar::mainLastError;
    };
    add(*ZDM->BoT, {});
    EXPECT_EQ(warning(day(2023, 11, 30)), QString());
    EXPECT_TRUE(warning(day(2024, 2, 29)).contains(u"nie obejmuje zarobków do"_s));
}

TEST_F(BailiffsCertificate, AnswersTheCaseOnWhichTheHostStands) {
    const int bailiff = add(*KDM->KontrT, {{u"Skrot", u"Srogi"_s}, {u"Nazwa_1", u"Jan Srogi & Syn"_s}});
    add(*ZDM->PotrcnT, {{u"RODZAJ", 2},
                        {u"DATA", day(2024, 1, 5)},
                        {u"OPIS", u"KM 99"_s},
                        {u"KWOTA", 100},
                        {u"X_IKomornik", bailiff}});
    EXPECT_THAT(certificate(), AllOf(HasSubstr("ul. Kościelna 13/2, 27-215 Wąchock W odpowiedzi na pismo "
                                               "dotyczące sprawy KM 1234/23 informujemy"),
                                     Not(HasSubstr("KM 99")))); // which hasn't been paid yet
    DM->WriteUserIniBool(u"Zaświadczenie"_s, u"mainZaswZPotracenia"_s, true);
    EXPECT_THAT(certificate(), HasSubstr("Srogi Jan Srogi &amp; Syn W odpowiedzi na pismo dotyczące sprawy "
                                         "KM 99 informujemy"));
}

// However long a matter is, its amount doesn't slip to the next one.
TEST_F(BailiffsCertificate, PutsEachAmountBesideItsCase) {
    add(*ZDM->KomorT, {{u"OD", day(2024, 2, 1)}, {u"KWOTA", 900}, {u"OPIS", u"KM 7/24"_s}});
    add(*ZDM->PozKomorT, {{u"DATA_ZAPL", day(2024, 4, 2)}, {u"KWOTA", 123.45}});
    EXPECT_THAT(certificate(), HasSubstr("KM 1234/23 wysokość potrąconych kwot 6 150,00 zł KM 7/24 "
                                         "123,45 zł"));
}

TEST_F(BailiffsCertificate, ShowsWhatAnotherProgramHasComputedSince) {
    choose(u"mainZaswRokOd"_s, 2024);
    choose(u"mainZaswMiesOd"_s, 5);
    EXPECT_THAT(certificate(), HasSubstr("7 250,00 zł 7 250,00 zł/mies."));
    TADOConnection other;
    other.ConnectionString = sqlConnection(false)->ConnectionString;
    other.Execute(u"UPDATE POZLSYS SET WW=2*WW"_s);
    EXPECT_THAT(certificate(), HasSubstr("14 500,00 zł 14 500,00 zł/mies."));
}

TEST_F(BailiffsCertificate, NamesTheContractAndNoEndThatItLacks) {
    for (const auto &[kind, text] : {std::pair(ruWykonaniaPracy, "na czas wykonania pracy od 01-01-2020. "),
                                     {ruOkresProbny, "na okres próbny od 01-01-2020. "}}) {
        ExecQuery(u"UPDATE UMPRACA SET Rodzaj_umowy=%1"_s.arg(int(kind)), false, 60);
        PDM->UmPracaT->ForceReopen();
        EXPECT_THAT(certificate(), HasSubstr(text));
    }
}

// The host stands on the employment that has ended.
TEST_F(BailiffsCertificate, IsAboutTheEmploymentOfToday) {
    MainVar::mainCurDate = day(2024, 5, 31);
    const int first = PDM->ZatrT[u"X_I"].AsInteger();
    ExecQuery(u"UPDATE UMPRACA SET Data_zakonczenia_pracy='2024-04-30', OkresDo='2024-04-30'"_s, false, 60);
    PDM->UmPracaT->ForceReopen();
    const int second = add(*PDM->ZatrT, {{u"AzNazwa", u"Drugie"_s}});
    ExecQuery(u"INSERT INTO UMPRACA (X_IPracownik, X_IAktZatrudnienie, Rodzaj_umowy, Typ_umowy, Status, "
              "Data_zawarcia_umowy, Data_rozpoczecia_pracy, OkresOd) VALUES (%1, %2, 0, 0, 0, '2024-05-06', "
              "'2024-05-06', '2024-05-06')"_s.arg(PDM->PracownikT[u"X_I"].AsInteger())
                  .arg(second),
              false, 60);
    ASSERT_TRUE(PDM->ZatrT->Locate(u"X_I"_s, first));
    EXPECT_THAT(certificate(),
                AllOf(HasSubstr("jest zatrudniona na podstawie umowy o pracę"), HasSubstr("od 06-05-2024")));
    EXPECT_EQ(PDM->ZatrT[u"X_I"].AsInteger(), first);
    MainVar::mainCurDate = day(2024, 5, 5); // between the two
    EXPECT_THAT(certificate(), HasSubstr("była zatrudniona na podstawie umowy o pracę"));
}

TEST_F(BailiffsCertificate, PromisesNothingForSomebodyWhoHasLeft) {
    MainVar::mainCurDate = day(2024, 5, 31); // the day before her mandate
    EXPECT_THAT(certificate(), AllOf(HasSubstr("jest zatrudniona na podstawie umowy o pracę w firmie"),
                                     HasSubstr("na czas nieokreślony od 01-01-2020."),
                                     HasSubstr("zasadniczej 7 250,00 miesięcznie"),
                                     HasSubstr("Należne kwoty będą potrącane")));
    // In the period that he asks about she still worked.
    ExecQuery(u"UPDATE UMPRACA SET Data_zakonczenia_pracy='2024-05-30', OkresDo='2024-05-30'"_s, false, 60);
    PDM->UmPracaT->ForceReopen();
    EXPECT_THAT(certificate(), AllOf(HasSubstr("była zatrudniona na podstawie umowy o pracę"),
                                     HasSubstr("W związku z ustaniem zatrudnienia realizacja potrąceń nie"),
                                     Not(HasSubstr("Należne kwoty"))));
}

TEST_F(BailiffsCertificate, TellsOfSomebodyWhoWasHiredAfterThePeriod) {
    MainVar::mainCurDate = day(2024, 5, 31);
    choose(u"mainZaswRokOd"_s, 2019);
    choose(u"mainZaswRokDo"_s, 2019);
    choose(u"mainZaswMiesOd"_s, 1);
    EXPECT_THAT(certificate(), AllOf(HasSubstr("jest zatrudniona na podstawie umowy o pracę w firmie"),
                                     HasSubstr("Należne kwoty będą potrącane")));
}

TEST_F(BailiffsCertificate, TellsWhatACivilContractPays) {
    ExecQuery(u"DELETE FROM UMPRACA; DELETE FROM KOMOR"_s, false, 60);
    for (RADOTable *table : {&*PDM->UmPracaT, &*ZDM->KomorT})
        table->ForceReopen();
    MainVar::mainCurDate = day(2024, 5, 31);
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(64, {}, {}, file));
    EXPECT_EQ(MainVar::mainLastError, u"Nie znaleziono żadnych umów dla tego pracownika");

    MainVar::mainCurDate = day(2024, 6, 14);
    EXPECT_THAT(certificate(),
                AllOf(HasSubstr("jest zatrudniona na podstawie umów cywilnoprawnych w firmie"),
                      HasSubstr("sp. z o.o. Wynagrodzenie brutto jest ustalone według stawki 3 000,00 zł "
                                "za wykonanie całej umowy. Należne kwoty"),
                      Not(HasSubstr("na czas"))));
    change(*PDM->UmZlecT, {{u"Za", u"rozdział"_s}});
    EXPECT_THAT(certificate(), HasSubstr("3 000,00 zł za rozdział. Należne"));
}

TEST_F(BailiffsCertificate, NeitherStoresAnEditNorNeedsOpenTables) {
    const std::string rate = "zasadniczej 7 250,00 miesięcznie";
    PDM->UmPracaT->Edit();
    EXPECT_THAT(certificate(), HasSubstr(rate));
    EXPECT_TRUE(PDM->UmPracaT->Editing());
    PDM->UmPracaT->Cancel();
    for (RADOTable *table : {&*PDM->UmPracaT, &*PDM->ZatrT, &*ZDM->KomorT})
        table->Close();
    EXPECT_THAT(certificate(), AllOf(HasSubstr(rate), HasSubstr("sprawy KM 1234/23 informujemy")));
}

TEST_F(BailiffsCertificate, RefusesAPeriodThatIsNone) {
    const auto refusal = [] {
        QString file;
        EXPECT_FALSE(RApi::PreviewMakieta(64, {}, {}, file));
        return MainVar::mainLastError;
    };
    DM->WriteUserIniString(u"Zaświadczenie"_s, u"mainZaswRejestrDo"_s, u"Premie"_s);
    EXPECT_EQ(refusal(), u"Zaświadczenie: nie ma rejestru list płac \"Premie\"");
    choose(u"mainZaswRokDo"_s, 2022);
    EXPECT_EQ(refusal(), u"Zaświadczenie: koniec okresu wypada przed jego początkiem");
    choose(u"mainZaswRokDo"_s, 0);
    EXPECT_EQ(refusal(), u"Zaświadczenie: rok spoza zakresu 1-9999");
}

} // namespace
