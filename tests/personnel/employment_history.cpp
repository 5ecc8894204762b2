/*
 * Exercises the rules for an employee's earlier employment entries: the seniority they yield, the
 * absences, contracts and benefit periods under them, and what they add to stored and computed
 * totals. The fixture hires one employee and adds a five-year entry, and the tests then work on
 * the current rows of the shared PDM tables, so the order of adds, moves and deletes decides which
 * record a step touches. Refused changes are checked by message text, where an empty string means
 * the change was accepted.
 */
#include "main/data.h"
#include "personnel/period_texts.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

// Nowak worked elsewhere from 2010 to 2014.
class EarlierEmployment : public Staff {
protected:
    // The employee must exist before the entry is added. The key kept in earlier is the one that
    // contract rows later show as X_IAktZatrudnienie.
    void SetUp() override {
        Staff::SetUp();
        hire();
        earlier = add(*PDM->HistoriaT, {{u"Od", day(2010, 1, 1)}, {u"Do", day(2014, 12, 31)}});
    }

    // Reads the current HistoriaT row, one years/months/days text per flagged seniority in the
    // order of flaggedSeniorities, so a test can compare them all at once.
    static QString lengths() {
        QStringList texts;
        for (const FlaggedSeniority &flagged : flaggedSeniorities)
            texts += periodText(PDM->HistoriaT->FieldByName(flagged.length));
        return texts.join(u' ');
    }

    static QString refusalOfAbsence(TDateTime from, TDateTime to) {
        return refusalOf([&] { add(*PDM->OkresHisT, {{u"Od", from}, {u"Do", to}}); });
    }

    int earlier = 0;
};

} // namespace

TEST_F(EarlierEmployment, KeepsItsLengthsByKindLessItsAbsences) {
    EXPECT_EQ(lengths(), u"5/0/0 5/0/0 5/0/0 5/0/0 0/0/0");
    // March and April 2011 take two months off 5/0/0, giving 4/10/0. The third length stays whole
    // because Pomn_staz_urlop is false for this absence.
    add(*PDM->OkresHisT, {{u"Od", day(2011, 3, 1)}, {u"Do", day(2011, 4, 30)}, {u"Pomn_staz_urlop", false}});
    EXPECT_EQ(lengths(), u"4/10/0 4/10/0 5/0/0 4/10/0 0/0/0");
    // Recalculating the lengths after an absence is added must not leave the employment row in
    // edit mode.
    EXPECT_FALSE(PDM->HistoriaT->Editing());
    EXPECT_EQ(PDM->HistoriaT[u"Okres_do_stazu"].DisplayText(), u" 4L10M 0D");

    // The kind of employment picks which lengths are filled: with 2 the fourth drops to zero,
    // while the position flag fills the fifth, still less the two months.
    change(*PDM->HistoriaT, {{u"Zaliczyc_do_stanowiska", true}, {u"Rodzaj_zatrudnienia", 2}});
    EXPECT_EQ(lengths(), u"4/10/0 4/10/0 5/0/0 0/0/0 4/10/0");
    // With the absence gone its two months come back, so the fifth length is 5/0/0 again; kind 0
    // empties the other four.
    PDM->OkresHisT->Delete();
    change(*PDM->HistoriaT, {{u"Rodzaj_zatrudnienia", 0}});
    EXPECT_EQ(lengths(), u"0/0/0 0/0/0 0/0/0 0/0/0 5/0/0");
}

TEST_F(EarlierEmployment, AndItsAbsencesKeepWithinEachOther) {
    add(*PDM->OkresHisT, {{u"Od", day(2011, 3, 1)}, {u"Do", day(2011, 4, 30)}});
    // Both end days count, so sharing only 30 April is already an overlap.
    EXPECT_EQ(refusalOfAbsence(day(2011, 4, 30), day(2011, 5, 5)),
              u"Okresy nieobecności muszą być rozłączne");
    // One day past the entry's end on 31 December 2014 is enough to be refused.
    EXPECT_EQ(refusalOfAbsence(day(2014, 12, 1), day(2015, 1, 1)),
              u"Data nie mieści się w okresie podanym w historii zatrudnienia");
    EXPECT_EQ(refusalOf([] { add(*PDM->OkresHisT, {}); }), u"Nieokreślona data początkowa lub końcowa");
    // Extending an absence must not clash with its own stored dates. It now runs from 1 March to
    // 31 May, the bounds that the next refusals quote.
    EXPECT_EQ(refusalOf([] { change(*PDM->OkresHisT, {{u"Do", day(2011, 5, 31)}}); }), u"");

    EXPECT_EQ(
        refusalOf([] {
            change(*PDM->HistoriaT, {{u"Od", day(2011, 3, 2)}});
        }),
        u"W nieobecnościach istnieje wpis z datą początkową 01-03-2011\r\nmniejszą od daty którą chcesz "
        u"wprowadzić. (02-03-2011)\r\n\r\nZmień najpierw datę w nieobecnościach");
    EXPECT_THAT(refusalOf([] {
                    change(*PDM->HistoriaT, {{u"Do", day(2011, 5, 30)}});
                }).toStdString(),
                StartsWith("W nieobecnościach istnieje wpis z datą końcową 31-05-2011\r\nwiększą"));
    EXPECT_EQ(refusalOf([] { change(*PDM->HistoriaT, {{u"Do", {}}}); }), u"Nieokreślona data DO");
    EXPECT_EQ(refusalOf([] { add(*PDM->HistoriaT, {}); }), u"Nieokreślona data OD");
    // Those bounds are not the schooling's.
    change(*PDM->HistoriaT, {{u"Od", day(2011, 3, 1)}});
    EXPECT_EQ(refusalOf([] {
                  add(*PDM->SzkolaT, {{u"Od", day(2000, 9, 1)}, {u"Do", day(2004, 6, 30)}});
              }),
              u"");

    change(*PDM->HistoriaT, {{u"AzNazwa", u"Dawne"}});
    // These dates lie inside the employment and clear of the other absence, so only the filled
    // AzNazwa can cause the refusal.
    EXPECT_EQ(refusalOfAbsence(day(2012, 1, 1), day(2012, 1, 2)),
              u"Nie możesz modyfikować danych przeniesionych z aktualnego zatrudnienia");
}

TEST_F(EarlierEmployment, EndsInAModeOfItsWay) {
    RADOTable &history = *PDM->HistoriaT;
    TField &mode = history[u"Tryb_zakonczenia_pracy"], &basis = history[u"Podst_prawna_zakoncz_prac"];
    EXPECT_EQ(basis.AsString(), u"za porozumieniem stron (art.30 §1 pkt.1 KP)");
    history.Edit();
    history[u"Sposob_ustania_stos_pracy"].SetText(u"wygaśnięcie"_s);
    EXPECT_EQ(mode.Text(), u"z powodu śmierci pracodawcy");
    mode.SetText(u"z powodu śmierci pracownika"_s);
    // Choosing "inne" sets the mode to 3 but leaves the legal basis from the previous choice in
    // place.
    mode.SetText(u"inne"_s);
    EXPECT_EQ(mode.AsInteger(), 3);
    EXPECT_EQ(basis.AsString(), u"z powodu śmierci pracownika (art.63(1) KP)");
    history[u"Sposob_ustania_stos_pracy"].SetAsInteger(4);
    // With 4 as the way of ending, merely reading the mode's text raises the error.
    EXPECT_EQ(refusalOf([&] { mode.Text(); }), u"Nieokreślony 'Sposób ustania stos.pracy'");

    history[u"Wykorzyst_nadg"].SetText(u"31:30"_s);
    // Stored as minutes: 31 * 60 + 30 = 1890.
    EXPECT_EQ(history[u"Wykorzyst_nadg"].AsInteger(), 1890);
    history.Cancel();
}

TEST_F(EarlierEmployment, HasContractsAndBenefitPeriodsThatGoWithIt) {
    ExecQuery(u"INSERT INTO %1 (Nazwa) VALUES ('zdun')"_s.arg(DM->ZawodT->TableName), DM->ZawodT->_Bin, 60);
    change(*PDM->HistoriaT, {{u"Wspolne_swiadectwo_pracy", true}});
    const int second = add(*PDM->HistoriaT, {{u"Od", day(2016, 1, 1)},
                                             {u"Do", day(2016, 6, 30)},
                                             {u"Rodzaj_pracy", u"zdun"},
                                             {u"Ciaglosc_zatr", true},
                                             {u"Wspolne_swiadectwo_pracy", true}});
    // Editing an entry again must not create a second contract for it; the query below still finds
    // one per entry.
    change(*PDM->HistoriaT, {{u"Nazwa_zakladu", u"Piece"}});
    const QString contracts =
        u"SELECT X_IAktZatrudnienie, OkresOd, OkresDo, Etat_licznik FROM UMPRACA ORDER BY X_I"_s;
    const QString ofFirst = u"%1|01-01-2010|31-12-2014|8"_s.arg(earlier);
    EXPECT_THAT(stored(contracts), ElementsAre(ofFirst, u"%1|01-01-2016|30-06-2016|8"_s.arg(second)));
    EXPECT_EQ(PDM->UmPracaHisT[u"Rodzaj_pracy_stanowisko"].AsString(), u"zdun");
    EXPECT_EQ(periodText(PDM->UmPracaHisT[u"Okres"]), u"0/6/0");
    // Both entries carry the shared certificate flag, so the date reaches back to the first
    // despite the gap in 2015. Only the second is flagged as continuous, hence 2016 below.
    EXPECT_EQ(PDM->GetWspolneSwiadectwoDateOd(), day(2010, 1, 1));
    EXPECT_EQ(PDM->GetCiagloscZatrDateOd(), day(2016, 1, 1));
    // The range is cut at the entry's end on 30 June 2016, leaving March to June.
    EXPECT_EQ(periodText(PDM->GetCiagloscZatrOkres(day(2016, 3, 1), day(2020, 1, 1))), u"0/4/0");

    // Given only a start, the benefit period ends the same day and counts one day; clearing the
    // start empties the end and resets the count to 0.
    add(*PDM->KartZasHisT, {{u"OKRES_OD", day(2016, 3, 3)}});
    EXPECT_THAT(stored(u"SELECT OKRES_DO, IL_DNI_ZAS, R_NIEOB FROM KART_ZAS"_s),
                ElementsAre(u"03-03-2016|1|9"_s));
    change(*PDM->KartZasHisT, {{u"OKRES_OD", {}}});
    EXPECT_THAT(stored(u"SELECT OKRES_DO, IL_DNI_ZAS FROM KART_ZAS"_s), ElementsAre(u"|0"_s));

    add(*PDM->OkresHisT, {{u"Od", day(2016, 4, 4)}});
    PDM->HistoriaT->Delete();
    EXPECT_THAT(stored(contracts), ElementsAre(ofFirst));
    EXPECT_THAT(stored(u"SELECT X_I FROM KART_ZAS UNION ALL SELECT X_I FROM OkresHis"_s), IsEmpty());
    // 99999 is the result when no remaining entry is flagged as continuous.
    EXPECT_EQ(PDM->GetCiagloscZatrDateOd(), 99999);
    EXPECT_EQ(refusalOf([] { PDM->HistoriaT->Delete(); }), u""); // her last dated row
}

TEST_F(EarlierEmployment, OfMoreThanAHundredYearsIsReportedButPosted) {
    // Cleared first so that the text checked comes from this add. The complaint goes to
    // mainLastError instead of stopping the post, so both rows remain.
    MainVar::mainLastError.clear();
    add(*PDM->HistoriaT, {{u"Od", day(2014, 12, 31) - 36516}});
    EXPECT_THAT(MainVar::mainLastError.toStdString(), testing::EndsWith("nie może być więcej niż 100 lat"));
    EXPECT_EQ(PDM->HistoriaT->RecordCount(), 2);

    // Her years are nothing to the next employee's schooling.
    hire(u"Lis", u"Ewa");
    // Editing the long history just before moving on would expose any total carried over to the
    // other employee.
    PDM->PracownikT->First();
    change(*PDM->HistoriaT, {{u"Nazwa_zakladu", u"Piece"}});
    PDM->PracownikT->Last();
    MainVar::mainLastError.clear();
    add(*PDM->SzkolaT, {{u"Od", day(2016, 9, 1)}, {u"Do", day(2020, 6, 30)}});
    EXPECT_EQ(MainVar::mainLastError, u"");
}

TEST_F(EarlierEmployment, CountsIntoTheStoredSeniorityOfAllEmployees) {
    employ(day(2020, 1, 1));
    hire(u"Bez", u"Umowy");
    hire(u"Pominięty", u"Jan");
    employ(day(2020, 1, 1));
    // The filter leaves out Jan, whose columns stay null, while the employee without a contract
    // gets zeros. For the first, 5 earlier years plus 1.5 from January 2020 to June 2021 make 6,5.
    PDM->UpdateStaze(day(2021, 6, 30), u"[Imie]<>'Jan'"_s);
    EXPECT_THAT(stored(u"SELECT StA1, StH1, StA5, StH5 FROM HISTORIA WHERE AktZatrudnienie=1 ORDER BY X_I"_s),
                ElementsAre(u"6,5|5|1,5|0"_s, u"0|0|0|0"_s, u"|||"_s));
    // The run must give back the current record and must not leave its filter on the table.
    EXPECT_EQ(PDM->PracownikT[u"Imie"].AsString(), u"Jan");
    EXPECT_EQ(PDM->PracownikT->RecordCount(), 3);
}

TEST_F(EarlierEmployment, DoesNotCountForAnAgencysTemporaryWorker) {
    employ(day(2020, 1, 1));
    change(*PDM->ZatrT, {{u"Tymczasowy", true}});
    // Computed anew at each call, so it shows every settings change made between the checks.
    const auto general = [] { return periodText(PDM->seniorityOn(day(2020, 12, 31))->Okres[stazStaz]); };
    EXPECT_EQ(general(), u"5/0/0"); // the firm is no agency
    change(*DM->FirmT, {{u"Rodzaj_jednostki", 3}});
    // In an agency only the year 2020 counts for a temporary worker; the option below adds the
    // five earlier years back, making six.
    EXPECT_EQ(general(), u"1/0/0");
    PDM->LiczCalyStazLacznieZHistoriaZatrudnienia = true;
    EXPECT_EQ(general(), u"6/0/0");
}
