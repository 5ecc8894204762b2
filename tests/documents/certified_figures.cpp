// What certificates count on leave cards, benefit cards and in the registers of an employment.

#include "documents/documents_module.h"
#include "documents/earnings_certificate/certificate_options.h"
#include "documents/papers.h"
#include "main/contractor_module.h"
#include "support/zloty.h"
#include "worktime/on_leave.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Anna Nowak works since 2020; the day is 14 June 2024.
class CertifiedFigures : public PapersOf<OnLeave> {
protected:
    void SetUp() override {
        PapersOf<OnLeave>::SetUp();
        MainVar::mainCurDate = day(2024, 6, 14);
        MainVar::mainActYear = 2024;
        sql(u"DELETE FROM UMPRACA"_s);
    }

    static void contractFrom(TDateTime from, TDateTime to = 0) {
        putContract(from, to, 1, {{u"Typ_umowy", tuUmowa}, {u"Rodzaj_umowy", ruNieokreslony}});
        PDM->UmPracaT->ForceReopen();
        PDM->UmPracaT->Last();
    }
    static int putChild(const QString &name, TDateTime born) {
        return add(*PDM->DzieciT, {{u"Nazwisko", u"Nowak"_s}, {u"Imie", name}, {u"Data_urodzenia", born}});
    }

    // What the lines become in the certificate of earnings.
    static std::string certified(const QStringList &lines) {
        TRML *document = RmlDM->document(24);
        QStringList page;
        document->WriteCfg(page, document->stdCfg);
        TRMLCfg settings;
        return readUtf16File(
                   document->Preview({.source = presourceFromLines, .SourceLines = page + lines}, settings))
            .join(u'\n')
            .toStdString();
    }
};

} // namespace

TEST_F(CertifiedFigures, CountLeaveWithoutWhatWasCarriedOver) {
    grant(rdUrlopWypoczynkowy, day(2023, 1, 1), 5);
    grant(rdUrlopWypoczynkowy, day(2024, 1, 1), 26);
    take(rdUrlopWypoczynkowy, day(2024, 2, 5), day(2024, 2, 9));
    take(rdUrlopWypoczynkowy, day(2024, 3, 4), day(2024, 3, 15));
    take(rdUrlopWypChor, day(2024, 4, 9), day(2024, 4, 12));
    contractFrom(day(2020, 1, 1), day(2024, 5, 31));
    EXPECT_THAT(print(10), AllOf(HasSubstr("ustał stosunek pracy 14 dni (112 godz.) w tym"),
                                 HasSubstr("4 dni (32 godz.)"), HasSubstr("urlop ojcowski nie dotyczy")));
}

TEST_F(CertifiedFigures, AddWhatEarlierEmployersHaveCertified) {
    grant(rdUrlopWypoczynkowy, day(2023, 1, 1), 10);
    grant(rdUrlopWypoczynkowy, day(2024, 1, 1), 26);
    take(rdUrlopWypoczynkowy, day(2024, 2, 5), day(2024, 2, 9));
    take(rdEkwiwUrl, day(2024, 5, 31), day(2024, 5, 31), {{u"IL_GODZ", 7 * 8 * 60}});
    const int lately = putEarlierJob(day(2023, 1, 1), day(2024, 1, 31),
                                     {{u"Wspolne_swiadectwo_pracy", true},
                                      {u"Urlop_do_swiadectwa", 1.5},
                                      {u"Ekwiwalent_do_swiadectwa", 2},
                                      {u"Byl_niezdolny_do_pracy", 3},
                                      {u"Urlop_dodatkowy", 1},
                                      {u"Chorobowe_nieplatne", 9}});
    const int longAgo = putEarlierJob(day(2002, 1, 1), day(2003, 12, 31),
                                      {{u"Wspolne_swiadectwo_pracy", true},
                                       {u"Urlop_do_swiadectwa", 100},
                                       {u"Urlop_dodatkowy", 2},
                                       {u"Chorobowe_nieplatne", 4}});
    contractFrom(day(2020, 1, 1), day(2024, 5, 31));
    change(*PDM->PracDaneT, {{u"Plec", 1}});
    const int ewa = putChild(u"Ewa"_s, day(2022, 6, 1)), adam = putChild(u"Adam"_s, day(2022, 5, 30));
    for (const int child : {ewa, adam})
        put(u"DZIECI_WNIOSKIURL", {{u"X_I_DZIECKA", child},
                                   {u"RODZAJ_URL", 0},
                                   {u"DATA_OD", day(2023, 3, 1)},
                                   {u"DATA_DO", day(2023, 3, 14)}});
    const auto putCard = [](int job, int absence, TDateTime from) {
        put(u"KART_ZAS",
            {{u"X_I_HISTORII", job}, {u"R_NIEOB", absence}, {u"OKRES_OD", from}, {u"OKRES_DO", from + 6}});
    };
    putCard(lately, 11, day(2023, 4, 3));
    putCard(longAgo, 3, day(2003, 2, 3));
    putCard(employment(), 11, day(2023, 3, 1)); // as requested
    for (const int week : {0, 1})
        putCard(employment(), 14, day(2024, 1, 25) + 7 * week);
    PDM->DzieciT->SetFilter(u"[Imie]='Adam'"_s, {});
    PDM->HistoriaT->Reopen();
    PDM->HistoriaT->SetFilter(u"[X_I]=0"_s, {});

    // Of ten days carried over five were taken, and the equivalent of seven pays the others first.
    EXPECT_THAT(
        print(10),
        AllOf(HasSubstr("ustał stosunek pracy 5 dni 4 godz. (44 godz.)"),
              HasSubstr("ojcowski 7 dni (1 tydzień) 14 dni (2 tygodnie) (w 1 części - Ewa Nowak)"),
              HasSubstr("rodzicielski 14 dni (2 tygodnie) 5)"), Not(HasSubstr("Adam")),
              HasSubstr("ustał stosunek pracy 3 dni 9)"), HasSubstr("31 grudnia 2003 r. 4 10)"),
              HasSubstr("prawa pracy 3 dni (24 godz.) 13)"),
              HasSubstr("emerytury lub renty od 03-02-2003 do 09-02-2003 7."))); // one card, one period
}

TEST_F(CertifiedFigures, CountGarnishmentsByTheDateThatTheIssuerChose) {
    const int list = put(u"LISTA", {{u"Od", day(2024, 3, 1)},
                                    {u"Do", day(2024, 3, 31)},
                                    {u"Data_wyplaty", day(2024, 4, 10)},
                                    {u"X_Data_kartoteki", day(2024, 5, 1)}});
    const int bailiff = add(*KDM->KontrT, {{u"Skrot", u"Srogi & Syn"_s}, {u"Nazwa_1", u"Jan Srogi"_s}});
    const auto putDeduction = [&](int kind) {
        const int deduction = put(u"POTRCN", {{u"X_I_HISTORII", employment()},
                                              {u"RODZAJ", kind},
                                              {u"DATA", day(2024, 1, 5)},
                                              {u"OPIS", u"KM %1"_s.arg(kind)},
                                              {u"KWOTA", zl(1000)},
                                              {u"SALDO", zl(400)},
                                              {u"X_IKomornik", bailiff}});
        put(u"Poz_potr", {{u"X_I_POTR", deduction}, {u"KWOTA", zl(100)}, {u"X_I_L", list}});
        put(u"Poz_potr", {{u"X_I_POTR", deduction}, {u"KWOTA", zl(20)}, {u"X_DATA_ZAPL", day(2024, 3, 31)}});
        put(u"Poz_potr", {{u"X_I_POTR", deduction}, {u"KWOTA", zl(3)}}); // is yet to be paid
    };
    constexpr int loan = 1, garnishment = 2;
    putDeduction(loan);
    putDeduction(garnishment);
    contractFrom(day(2020, 1, 1), day(2024, 5, 31));

    const auto paid = [](int month, int basis) {
        for (const auto &[option, value] : {std::pair(u"certYearFrom"_s, 2024),
                                            {u"certYearTo"_s, 2024},
                                            {u"certMonthFrom"_s, month},
                                            {u"certMonthTo"_s, month},
                                            {u"certDateBasis"_s, basis}})
            DM->WriteUserIniInt(u"Zaświadczenie"_s, option, value);
        const QString line = u"[#OznaczenieKomornika# #WysokośćPotrąconychKwot#]"_s;
        QString text = QString::fromStdString(certified({line}));
        text = text.mid(text.lastIndexOf(u'[')).remove(QRegularExpression(u"<[^>]*>"_s));
        return text.left(text.indexOf(u']') + 1);
    };
    using enum CountedLists::DateBasis;
    const struct {
        int month, basis;
        QStringView text;
    } cases[] = {
        {3, byPayment, u"[Srogi &amp; Syn : KM 2 20,00 zł]"},
        {4, byPayment, u"[Srogi &amp; Syn : KM 2 100,00 zł]"},
        {3, byWagePeriod, u"[Srogi &amp; Syn : KM 2 120,00 zł]"},
        {4, byWagePeriod, u"[brak brak]"},
        {5, byCard, u"[Srogi &amp; Syn : KM 2 100,00 zł]"},
    };
    for (const auto &each : cases)
        EXPECT_EQ(paid(each.month, each.basis), each.text) << each.month << ' ' << each.basis;
    EXPECT_THAT(print(10), HasSubstr("Srogi &amp; Syn : KM 2 wysokość potrąconych kwot 600,00 zł"));
    sql(u"UPDATE POTRCN SET OPIS=''"_s);
    EXPECT_THAT(print(10), HasSubstr("egzekucyjnej Srogi &amp; Syn wysokość"));
    sql(u"UPDATE POTRCN SET X_IKomornik=0"_s);
    EXPECT_THAT(print(10), HasSubstr("egzekucyjnej ..........")); // to be written in by hand
}

TEST_F(CertifiedFigures, DescribeTheContractInForceWhereverTheHostStands) {
    contractFrom(day(2020, 1, 1), day(2022, 12, 31));
    contractFrom(day(2023, 1, 1));
    for (const int year : {2010, 2012}) {
        const int job = putEarlierJob(day(year, 1, 1), day(year + 1, 12, 31),
                                      {{u"Ciaglosc_zatr", true}, {u"Wspolne_swiadectwo_pracy", true}});
        put(u"UMPRACA",
            {{u"X_IAktZatrudnienie", job}, {u"X_Sym", false}, {u"Status", 0}, {u"OkresOd", day(year, 1, 4)}});
    }
    PDM->UmPracaT->First();
    PDM->HistoriaT->Requery();
    PDM->UmPracaHisT->Reopen();
    PDM->UmPracaHisT->SetFilter(u"[X_I]=0"_s, {});
    EXPECT_THAT(certified({u"#DataZawarciaPierwszejUmowyOPracę# #DataPierwszegoZatrudnieniaWFirmie# "
                           "#RodzajIOkresUmowyOPracę# #UP_Data_zawarcia_umowy#"_s}),
                HasSubstr("04-01-2010 01-01-2010 nieokreślony od 04-01-2010 01-01-2023"));
    EXPECT_EQ(PDM->UmPracaT[u"OkresOd"].AsDateTime(), day(2020, 1, 1));
}
