// The papers on an employment contract, printed with the data of a firm.

#include "documents/documents_module.h"
#include "documents/papers.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "main/data.h"
#include "main/r_data.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/notice_periods.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

// The tests look at papers in two ways: print() gives the whole page, while SetTagsValues() lets
// single tags be read without one. Pay depends on the component's DD and on the user's rights, so
// the set-up marks the current component as printed and allowPay() switches the rights.
class ContractPapers : public Papers {
protected:
    void SetUp() override {
        Papers::SetUp();
        change(*MmDM->SkladnikT, {{u"DD", PrintedValue::given}});
    }

    static void allowPay(bool everybodys, bool managers) {
        // Without a WHERE the update reaches every row of RIGHTS, whichever the user has. It goes
        // past RightsT, which would keep the old values if it weren't requeried.
        ExecQuery(u"UPDATE RIGHTS SET RP_UPW=%1, RP_UPM=%2"_s.arg(everybodys).arg(managers), true, 60);
        RDM->RightsT->Requery();
    }
};

TEST_F(ContractPapers, ContractShowsItsTermsButThePayOnlyToWhomItConcerns) {
    // The reason for the fixed term holds a tag, an ampersand and #ENDIF#. All of it must come out
    // as text, so that a user's words can't act as markup or as a mark of the template.
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2024, 2, 1)},
                     {u"Rodzaj_umowy", ruOkreslony},
                     {u"Data_zakonczenia_pracy", day(2025, 1, 31)},
                     {u"Przyczyny_zawarcia_um_okr", u"sezon & <b>#ENDIF#"_s},
                     {u"X_01Zadany", 5000}});
    // The template is written by somebody who doesn't see the pay.
    allowPay(false, false);
    EXPECT_THAT(print(1), testing::AllOf(HasSubstr("wynagrodzenie (premie"), Not(HasSubstr("Zasadnicza"))));
    allowPay(true, false);
    const std::string page = print(1);
    for (const char *text :
         {"UMOWA O PRACĘ NA CZAS OKREŚLONY", "zwaną dalej Pracownikiem",
          "począwszy od dnia 01-02-2024 do dnia 31-01-2025.", "8/8 (pełny wymiar)",
          "- Zasadnicza: 5 000,00 zł", "§4", "zawarcie umowy: sezon &amp; &lt;b&gt;&#35;ENDIF&#35;"})
        EXPECT_THAT(page, HasSubstr(text));

    // A manager's contract falls under the second right, which is still off: the component is
    // named, but its amount isn't shown.
    change(*PDM->UmPracaT, {{u"Manager", true}});
    EXPECT_THAT(print(1), testing::AllOf(HasSubstr("- Zasadnicza:"), Not(HasSubstr("5 000,00"))));
}

TEST_F(ContractPapers, ChangeNamesTheNewTermsAndTheEarlierOnes) {
    addComponent(u"Dodatek", ComponentKind::fixedAllowance, ValueSource::firstEngagement);
    change(*MmDM->SkladnikT, {{u"DD", PrintedValue::given}});
    const int first = addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2024, 2, 1)},
                                       {u"Miejsce_wykonywania_pracy", u"Poznań"_s},
                                       {u"X_01Zadany", 5000},
                                       {u"X_02Zadany", 300}});
    // The change says nothing of the allowance, so only the basic pay may be listed as new.
    // Etat_licznik 4 means 4/8, hence "pół etatu" below.
    const int second = addRow(tuZmiana, {{u"Data_zmiany_warunkow", day(2024, 7, 1)},
                                         {u"Etat_licznik", 4},
                                         {u"Miejsce_wykonywania_pracy", u"Gniezno"_s},
                                         {u"Miejsce_wykonywania_pracy2", u"Września"_s},
                                         {u"X_01Zadany", 2600}});
    contract(second);
    TRML &document = *RmlDM->document(2);
    document.Lines = {};
    document.SetTagsValues();
    // The tag has to be among the document's tags, as the result of find() is used at once.
    const auto value = [&](const QString &tag) { return document.Tags.find(tag)->Value.text; };
    EXPECT_THAT(value(u"#SkładnikiWynagrodzenia_2#"_s).toStdString(),
                testing::AllOf(HasSubstr("Zasadnicza"), Not(HasSubstr("Dodatek"))));
    // Tags with UP_P_ tell of the terms before this row: Poznań, full time and 5000 come from the
    // February contract, where the change has Gniezno, half time and 2600.
    EXPECT_EQ(value(u"#UP_P_Miejsce_wykonywania_pracy#"_s), u"Poznań");
    EXPECT_EQ(value(u"#UP_P_WymiarCzasuPracy_1#"_s), u"pełny etat");
    EXPECT_EQ(value(u"#WymiarCzasuPracy_1#"_s), u"pół etatu");
    EXPECT_EQ(value(u"#UP_P_01Zadany#"_s), u"5\u00A0000,00");
    EXPECT_EQ(value(u"#UP_P_Rodzaj_umowy#"_s), u"nieokreślony");
    // Looking up the earlier terms must not leave the data set standing on them.
    EXPECT_EQ(PDM->UmPracaT[u"X_I"].AsInteger(), second);
    EXPECT_THAT(print(2), HasSubstr("miejsce wykonywania pracy: Gniezno oraz Września"));

    // The firm's setting is changed and the contracts reopened before the planned change is added.
    // That change alters only the allowance, to 400, and the basic pay before it is the 2600 of
    // July, not the first 5000.
    change(*DM->FirmT, {{u"PlanUmPrac", true}});
    PDM->UmPracaT->ForceReopen();
    addRow(tuZmiana,
           {{u"Data_zmiany_warunkow", day(2024, 10, 1)}, {u"Status", statusPlanned}, {u"X_02Zadany", 400}});
    document.SetTagsValues();
    EXPECT_THAT(value(u"#SkładnikiWynagrodzenia_2#"_s).toStdString(),
                testing::AllOf(HasSubstr("Dodatek"), Not(HasSubstr("Zasadnicza"))));
    EXPECT_EQ(value(u"#UP_P_01Zadany#"_s), u"2\u00A0600,00");

    // The first terms have none before them.
    contract(first);
    document.SetTagsValues();
    EXPECT_THAT(value(u"#SkładnikiWynagrodzenia_2#"_s).toStdString(), Not(HasSubstr("Zasadnicza")));
    EXPECT_EQ(value(u"#UP_P_Miejsce_wykonywania_pracy#"_s), u"Poznań");

    // The rights are now the other way round: managers' pay may be seen, this contract's may not.
    // Tags keep what was worked out earlier, so they are set again after the switch.
    allowPay(false, true);
    document.SetTagsValues();
    EXPECT_EQ(value(u"#UP_P_01Zadany#"_s), emptyCell);
}

TEST_F(ContractPapers, ChangeIsPrintedOnceItIsSaved) {
    conclude(day(2024, 2, 1));
    // The handler is told the kind of row before Insert() creates it. While that row is unsaved
    // the preview returns false and neither posts nor drops it; the ASSERT guards the Post() that
    // depends on this.
    PDM->UmPracaBeforeInsert(tuZmiana);
    PDM->UmPracaT->Insert();
    PDM->UmPracaT[u"Data_zmiany_warunkow"].SetAsDateTime(day(2024, 5, 1));
    PDM->UmPracaT[u"Etat_licznik"].SetAsInteger(4);
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(2, {}, {}, file));
    ASSERT_EQ(PDM->UmPracaT->State(), TDataSetState::Insert);
    PDM->UmPracaT->Post();
    EXPECT_THAT(print(2), HasSubstr("wymiar czasu pracy: 4/8"));
    EXPECT_EQ(PDM->UmPracaT[u"Etat_licznik"].AsInteger(), 4);
}

TEST_F(ContractPapers, TerminationIsWordedByItsWayAndMode) {
    conclude(day(2024, 2, 1));
    addRow(tuZakonczenie, {{u"Data_wypow_um", day(2024, 5, 10)}, {u"Tryb_wypow_um", 0}});
    const struct {
        // An empty title matches any page, so such cases are judged by the text that must be there
        // and the one that must not. The second and third case differ only in monthsOff: 0 gives a
        // plain notice, 2 a shortened one.
        int way, mode, monthsOff;
        const char *title, *text, *missing;
    } cases[] = {
        {0, 0, 0, "ZA POROZUMIENIEM STRON", "rozwiązują za porozumieniem stron",
         "prawo wniesienia odwołania"},
        {0, 1, 0, "ZA WYPOWIEDZENIEM", "wypowiadam Pani umowę", "skróconego o"},
        {0, 1, 2, "Z ZASTOSOWANIEM SKRÓCONEGO OKRESU", "skróconego o: 2 miesiące", "z okresem wypowiedzenia"},
        {0, 3, 0, "BEZ WYPOWIEDZENIA", "rozwiązuję z Panią umowę", "wypowiadam"},
        {0, 5, 0, "", "w terminie 21 dni", "wypowiadam"},
        {2, 0, 0, "", "w terminie 21 dni", "ROZWIĄZANIE UMOWY"},
    };
    const auto printAs = [&](const QString &terms) {
        // The update finds the termination added above by its Typ_umowy. It bypasses the data set,
        // so the contracts are reopened and Last() goes to the row before printing.
        ExecQuery(u"UPDATE UMPRACA SET %1 WHERE Typ_umowy=3"_s.arg(terms), false, 60);
        PDM->UmPracaT->ForceReopen();
        PDM->UmPracaT->Last();
        return print(4);
    };
    for (const auto &each : cases)
        EXPECT_THAT(
            printAs(u"Sposob_ustania_stos_pracy=%1, Tryb_wypow_um=%2, Skr_okres_wypow_um=%3"_s.arg(each.way)
                        .arg(each.mode)
                        .arg(each.monthsOff)),
            testing::AllOf(HasSubstr(each.title), HasSubstr(each.text), Not(HasSubstr(each.missing))))
            << each.way << ' ' << each.mode;

    // Only within a trial period does a notice need no reason.
    const QString byNotice =
        u"Sposob_ustania_stos_pracy=0, Tryb_wypow_um=1, Skr_okres_wypow_um=0, Rodzaj_umowy=%1"_s;
    // The loop left its last case in the row, so these terms set the way, the mode and the months
    // anew. No reason was entered, which is why dots are printed in its place.
    EXPECT_THAT(printAs(byNotice.arg(ruOkreslony)), HasSubstr("Przyczyną wypowiedzenia umowy jest: ....."));
    EXPECT_THAT(printAs(byNotice.arg(ruOkresProbny)), Not(HasSubstr("Przyczyną")));
}

TEST_F(ContractPapers, NoticeOfTermsTellsUntilWhenToAnswer) {
    conclude(day(2024, 2, 1));
    // The new terms apply from the day after the notice ends: 30 June, so 1 July. The answer is
    // due by the middle of the month of notice, which runs from 1 to 30 June, hence 15 June.
    addRow(tuWypowiedzenie, {{u"Data_wypow_war", day(2024, 5, 10)},
                             {u"Okres_wypow_war", NoticePeriod::oneMonth},
                             {u"Data_konc_wypow_war", day(2024, 6, 30)},
                             {u"Przyczyny_wypow_war", u"reorganizacja"_s}});
    EXPECT_THAT(print(3), testing::AllOf(HasSubstr("tj. od dnia 01-07-2024"), HasSubstr("do dnia 15-06-2024"),
                                         HasSubstr("reorganizacja")));
}

TEST_F(ContractPapers, ServiceUnderTheSameCertificateLengthensTheNotice) {
    conclude(day(2023, 8, 15)); // ten months before the program's day
    // January 2020 to March 2022 makes 27 months. With the 10 of the present contract that is 37,
    // more than three years, and the notice is 3 months. Without the common certificate only the
    // 10 count, and it is 1 month.
    add(*PDM->HistoriaT, {{u"Od", day(2020, 1, 1)},
                          {u"Do", day(2022, 3, 31)},
                          {u"Rodzaj_zatrudnienia", int(Activity::privateSector)},
                          {u"Wspolne_swiadectwo_pracy", true}});
    TRML &document = *RmlDM->document(1);
    document.SetTagsValues();
    EXPECT_EQ(document.Tags.find(u"#Wypowiedzenie_2#"_s)->Value.text, u"3 miesiące");
    change(*PDM->HistoriaT, {{u"Wspolne_swiadectwo_pracy", false}});
    document.SetTagsValues();
    EXPECT_EQ(document.Tags.find(u"#Wypowiedzenie#"_s)->Value.text,
              u"- okres wypowiedzenia umowy o pracę wynosi <b>1 miesiąc</b>");
}

TEST_F(ContractPapers, TeacherHasHisPayAndSeniority) {
    // The years 2000 to 2022 make 23, and the gap until February 2024 adds nothing. The bonus
    // stops short of that number, at 20%. A contract of 15 February 2024 belongs to the school
    // year that began in 2023.
    add(*PDM->HistoriaT, {{u"Od", day(2000, 1, 1)},
                          {u"Do", day(2022, 12, 31)},
                          {u"Rodzaj_zatrudnienia", int(Activity::publicSector)},
                          {u"Zaliczyc_do_stazu", true}});
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2024, 2, 15)},
                     {u"Stopien_awansu_zawodowego", 2},
                     {u"X_01Zadany", 5310}});
    EXPECT_THAT(print(5),
                testing::AllOf(HasSubstr("NAWIĄZANIE STOSUNKU PRACY Z NAUCZYCIELEM MIANOWANYM zawarte dnia"),
                               HasSubstr("roku szkolnym 2023/2024"), HasSubstr("będzie wynosić 5 310,00 zł"),
                               HasSubstr("wynosi 20% na dzień"), HasSubstr("staż pracy 23 lat")));
}

TEST_F(ContractPapers, TemporaryWorkerReadsHisDuties) {
    const int task = add(*BDM->ZadaniaT, {{u"Nazwa", u"kasa & magazyn"_s}});
    const int position =
        add(*BDM->StanowiskaT, {{u"Nazwa", u"Sprzedawca"_s}, {u"NazwaUmowa", u"Sprzedawca"_s}});
    // The row names no position, so it is added while Sprzedawca is the current one. Kierowca then
    // takes that place: printing has to find the position through the contract's X_IStanowiska and
    // leave Kierowca current afterwards.
    add(*BDM->OpisStanowiskaT, {{u"X_IZadania", task}});
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Kierowca"_s}});
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2024, 2, 15)},
                     {u"X_IStanowiska", position},
                     {u"Uwagi", u"równoważnym"_s}});
    EXPECT_THAT(print(7), testing::AllOf(
                              HasSubstr("Umowa o pracę tymczasową"),
                              HasSubstr("w pełnym wymiarze czasu pracy, w systemie czasu pracy równoważnym."),
                              HasSubstr("- kasa &amp; magazyn oraz inne prace zlecone")));
    EXPECT_EQ(BDM->StanowiskaT[u"Nazwa"].AsString(), u"Kierowca");
}

} // namespace
