// Certificates of work: how they divide an employment into periods, and what a firm prints.

#include "benefits/sickness/benefit_codes.h"
#include "documents/papers.h"
#include "documents/work_certificate/employment_sections.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/contracts/notice_periods.h"
#include "personnel/seniority/absence_rows.h"
#include "platform/system/format_date.h"
#include "tables/editing.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

TDateTime on(int year, int month, int day) { return encodeDate(year, month, day); }

// A zero date becomes nothing, so a period without an end is written as "2024-07-01/".
QString span(TDateTime from, TDateTime to) {
    const auto text = [](TDateTime date) {
        return date == 0 ? QString() : formatDateTime(u"yyyy-mm-dd", date);
    };
    return text(from) + u'/' + text(to);
}

// Full time until the end of June 2024, then half time, in two contracts of which the second is open.
const std::vector<CertifiedContract> chain = {
    {.contractKind = ruOkresProbny, .from = on(2024, 2, 1), .to = on(2024, 4, 30), .workingTime = {8, 8}},
    {.contractKind = ruOkreslony, .from = on(2024, 5, 1), .to = on(2024, 6, 20), .workingTime = {8, 8}},
    {.rowKind = tuZmiana,
     .contractKind = ruOkreslony,
     .from = on(2024, 7, 1),
     .to = on(2024, 12, 31),
     .workingTime = {4, 8}},
    {.contractKind = ruNieokreslony, .from = on(2025, 1, 1), .workingTime = {4, 8}},
};

// Puts each period on a line with its span, working time and employer. Buk is the present name of
// the firm, and the names passed in are those it had before.
QStringList periodsOf(std::span<const EarlierName> names, PeriodForm form = {},
                      std::span<const CertifiedContract> contracts = chain) {
    QStringList lines;
    for (const EmploymentPeriod &period : employmentPeriods(contracts, u"Buk"_s, names, form))
        lines += u"%1 %2 %3"_s.arg(span(period.from, period.to), period.workingTime, period.employer);
    return lines;
}

TEST(EmploymentPeriods, BeginWhereTheWorkingTimeChanges) {
    // The second contract ends on 20 June and the next row begins on 1 July, yet the first period
    // runs to 30 June: it lasts until the day before the next one. The contract of 2025 keeps the
    // half time of the change before it, so the two are one period.
    EXPECT_THAT(periodsOf({}), ElementsAre(u"2024-02-01/2024-06-30 8/8 (pełny wymiar) Buk"_s, // no gap
                                           u"2024-07-01/ 4/8 Buk"_s));
    // The short form reduces the fraction, 8/8 to 1/1 and 4/8 to 1/2, and full time still gets its
    // remark.
    EXPECT_THAT(periodsOf({}, {.shortWorkingTime = true}),
                ElementsAre(u"2024-02-01/2024-06-30 1/1 (pełny wymiar) Buk"_s, u"2024-07-01/ 1/2 Buk"_s));
    // Divided by kind, the trial and the fixed term come apart although both are full time. The
    // change of July has the kind of the contract before it and is divided off by its working time
    // alone.
    EXPECT_THAT(periodsOf({}, {.splitByKind = true}),
                ElementsAre(u"2024-02-01/2024-04-30 8/8 (pełny wymiar) Buk"_s,
                            u"2024-05-01/2024-06-30 8/8 (pełny wymiar) Buk"_s,
                            u"2024-07-01/2024-12-31 4/8 Buk"_s, u"2025-01-01/ 4/8 Buk"_s));
}

TEST(EmploymentPeriods, LeaveOutTermsThatNeverCameIntoForce) {
    std::vector<CertifiedContract> corrected = {chain[0], chain[2], chain[2]};
    // The middle row now ends on 30 June, a day before it begins, so it was replaced before it
    // could apply. Its half time must leave no trace, and the full-time rows on both sides of it
    // join into one period.
    corrected[1].to = corrected[2].from - 1;
    corrected[2].workingTime = {8, 8};
    EXPECT_THAT(periodsOf({}, {}, corrected), ElementsAre(u"2024-02-01/2024-12-31 8/8 (pełny wymiar) Buk"_s));
}

TEST(EmploymentPeriods, HaveTheNameOfTheEmployerAtTheirEnd) {
    const EarlierName oak = {.to = on(2024, 4, 30), .name = u"Dąb"_s},
                      fir = {.from = on(2024, 5, 1), .to = on(2024, 12, 31), .name = u"Jodła"_s},
                      within = {.to = on(2024, 5, 15), .name = u"Olcha"_s};
    // The old name ends together with the trial contract, so the period is divided there although
    // the working time stays the same.
    EXPECT_THAT(periodsOf({{oak}}),
                ElementsAre(u"2024-02-01/2024-04-30 8/8 (pełny wymiar) Dąb"_s,
                            u"2024-05-01/2024-06-30 8/8 (pełny wymiar) Buk"_s, u"2024-07-01/ 4/8 Buk"_s));
    // The second name lasts through the change to half time and ends with the year, which divides
    // the half-time period that would otherwise be one.
    EXPECT_THAT(periodsOf(std::vector{oak, fir}),
                ElementsAre(u"2024-02-01/2024-04-30 8/8 (pełny wymiar) Dąb"_s,
                            u"2024-05-01/2024-06-30 8/8 (pełny wymiar) Jodła"_s,
                            u"2024-07-01/2024-12-31 4/8 Jodła"_s, u"2025-01-01/ 4/8 Buk"_s));
    // The name ends on 15 May, in the middle of a contract, so it divides nothing and the count
    // stays at two.
    EXPECT_EQ(periodsOf({{within}}).size(), 2); // known only where a contract ends
    // The firm was renamed after he had left.
    EXPECT_THAT(periodsOf(std::vector{oak, fir}, {}, std::span(chain).first(2)),
                ElementsAre(u"2024-02-01/2024-04-30 8/8 (pełny wymiar) Dąb"_s,
                            u"2024-05-01/2024-06-20 8/8 (pełny wymiar) Jodła"_s));
}

TEST(EmploymentPeriods, OfATemporaryWorkerFollowHisUserEmployers) {
    // Uses the two full-time contracts, 1 February to 20 June. Huta is the present user employer,
    // and the earlier ones are listed by the day on which they ended.
    const auto workOf = [](std::vector<EarlierName> earlier, bool isThroughAgency = true) {
        CertifiedEmployment employment;
        employment.contracts = {chain[0], chain[1]};
        employment.isThroughAgency = isThroughAgency;
        employment.userEmployer = {u"Huta"_s, std::move(earlier)};
        QStringList lines;
        for (const TemporaryWork &work : temporaryWork(employment))
            lines += span(work.from, work.to) + u' ' + work.userEmployer;
        return lines;
    };
    const EarlierName mill = {.to = on(2024, 3, 10), .name = u"Młyn"_s},
                      yard = {.to = on(2024, 5, 5), .name = u"Port"_s};
    EXPECT_TRUE(workOf({mill}, false).isEmpty());
    // The border between the two contracts doesn't matter here: one user employer gives one line.
    EXPECT_THAT(workOf({}), ElementsAre(u"2024-02-01/2024-06-20 Huta"_s));
    // Unlike the names of the employer, these divide in the middle of a contract. An entry starts
    // on the day after the one before it ended, so Port begins on 11 March and Huta on 6 May.
    EXPECT_THAT(workOf({mill, yard}),
                ElementsAre(u"2024-02-01/2024-03-10 Młyn"_s, u"2024-03-11/2024-05-05 Port"_s,
                            u"2024-05-06/2024-06-20 Huta"_s));
    EXPECT_THAT(workOf({{.to = on(2024, 3, 10), .name = u"Huta"_s}}), // only the department has changed
                ElementsAre(u"2024-02-01/2024-06-20 Huta"_s));
    EXPECT_THAT(
        workOf({{.to = on(2023, 3, 10), .name = u"Młyn"_s}, {.to = on(2024, 6, 20), .name = u"Port"_s}}),
        ElementsAre(u"2024-02-01/2024-06-20 Port"_s));
}

TEST(PartialCertificate, IsAboutOneContractWithItsChanges) {
    CertifiedWork work;
    work.isPartial = true;
    // The rows are numbered from 0 in the order they are added, so the numbers below are also
    // their positions.
    for (const int kind : {tuUmowa, tuZmiana, tuUmowa, tuZmiana, tuZakonczenie, tuUmowa})
        work.employment.contracts.push_back({.ide = int(work.employment.contracts.size()), .rowKind = kind});
    const struct {
        size_t chosen;
        int first, last;
    } cases[] = {{0, 0, 1}, {1, 1, 1}, {2, 2, 4}, {4, 2, 4}, {5, 5, 5}};
    // A chosen contract takes its changes and its ending along, up to the next contract: row 2
    // gives 2 to 4. A chosen change starts with itself, as row 1 shows, but the ending in row 4
    // reaches back to the contract that it ends.
    for (const auto &each : cases) {
        work.chosen = each.chosen;
        const auto certified = work.certifiedContracts();
        EXPECT_EQ(certified.front().ide, each.first) << each.chosen;
        EXPECT_EQ(certified.back().ide, each.last) << each.chosen;
    }
    // The last case has left row 5 chosen, which no longer matters once the certificate isn't
    // partial: all six rows are back.
    work.isPartial = false;
    EXPECT_EQ(work.certifiedContracts().size(), 6u);
}

TEST(EmploymentRows, ShareACellForEachNameOfTheEmployer) {
    CertifiedEmployment employment;
    employment.employer = u"Dąb & Syn"_s;
    // Three periods under the same name share one row, in which the name is written once.
    std::vector<EmploymentPeriod> periods(3, {.from = on(2024, 1, 1), .employer = employment.employer});
    const QString joined = swiadectwoOkresyUmow(employment, periods);
    EXPECT_EQ(joined.count(u"<tr>"_s), 1);
    EXPECT_EQ(joined.count(u"Dąb &amp; Syn"_s), 1);

    // With another name for the first period the cells split: one spans a single row, the other
    // spans the two periods that still have the same name. That name is again written once, not
    // for each period.
    periods[0].employer = u"Dąb"_s;
    const QString apart = swiadectwoOkresyUmow(employment, periods);
    EXPECT_EQ(apart.count(u"<tr>"_s), 4);
    EXPECT_EQ(apart.count(u"Dąb &amp; Syn"_s), 1);
    EXPECT_TRUE(apart.contains(u"rowspan=1") && apart.contains(u"rowspan=2"));
}

class WorkCertificates : public Papers {
protected:
    // Full time from April 2023, half time from January 2024, dismissed as of the end of March.
    static void dismiss() {
        conclude(day(2023, 4, 1));
        addRow(tuZmiana, {{u"Data_zmiany_warunkow", day(2024, 1, 1)}, {u"Etat_licznik", 4}});
        addRow(tuZakonczenie,
               {{u"Data_wypow_um", day(2024, 3, 12)}, {u"Podst_prawna_wypow_um", u"art. 30 § 1 pkt 1 KP"_s}});
        change(*PDM->UmPracaT, {{u"Data_zakonczenia_pracy", day(2024, 3, 31)}});
    }
};

TEST_F(WorkCertificates, CoverEarlierEmploymentsAndTheEmployersEarlierName) {
    // The mark for a common certificate decides whether an earlier employment is covered. The
    // second one, at Obcy, has no such mark and must not be printed.
    add(*PDM->HistoriaT, {{u"Od", day(2020, 1, 1)},
                          {u"Do", day(2022, 3, 31)},
                          {u"Nazwa_zakladu", u"Buk & Syn"_s},
                          {u"Wspolne_swiadectwo_pracy", true}});
    add(*PDM->HistoriaT,
        {{u"Od", day(2022, 4, 1)}, {u"Do", day(2022, 12, 31)}, {u"Nazwa_zakladu", u"Obcy"_s}});
    dismiss();
    // The page gives the columns of the table one after the other: both first days, then both last
    // days, then both working times.
    EXPECT_THAT(print(10),
                AllOf(HasSubstr("Buk &amp; Syn od 01-01-2020 do 31-03-2022"),
                      HasSubstr("od 01-04-2023 01-01-2024 do 31-12-2023 31-03-2024 wymiar czasu "
                                "pracy 8/8 (pełny wymiar) 4/8"),
                      HasSubstr("rozwiązania stosunku pracy art. 30 § 1 pkt 1 KP"), Not(HasSubstr("Obcy"))));

    // Of two firms that were renamed on that day only his own counts.
    for (const int firm : {2, 1})
        ExecQuery(u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, Do, Value) VALUES ('FIRM', "
                  u"'NazwaPelna', %1, '2023-12-31', 'Firma %1')"_s.arg(firm),
                  false, 60);
    // The old name ended on the last day of the full-time period, so that period bears it. The row
    // of firm 2 differs in nothing but its key and the name.
    EXPECT_THAT(print(10), AllOf(HasSubstr("Firma 1 01-04-2023 31-12-2023 8/8 (pełny wymiar)"),
                                 Not(HasSubstr("Firma 2"))));
}

TEST_F(WorkCertificates, ListOnlyAbsencesThatWereTaken) {
    dismiss();
    // Writes an absence from the 1st to the 20th of a month in 2023 straight into the table. The
    // mark adds the column that makes it rejected or cancelled.
    const auto absence = [](AbsenceKind kind, int month, const SqlParameters &mark = {}) {
        SqlParameters values = {{u"X_IHistoria"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                                {u"Rodzaj_nieobecnosci"_s, int(kind)},
                                {u"Od"_s, Variant::dateTime(day(2023, month, 1))},
                                {u"Do"_s, Variant::dateTime(day(2023, month, 20))}};
        values.insert(values.end(), mark.begin(), mark.end());
        insertInto(u"OkresHis"_s, values, false);
    };
    absence(AbsenceKind::parentalLeave, 5, {{u"Status"_s, 2}}); // rejected
    absence(AbsenceKind::unpaidLeave, 6, {{u"Anuluj"_s, 1}});
    // Checked before the valid absences are added, since the same kinds follow, and their texts
    // would replace the denials.
    EXPECT_THAT(print(10), AllOf(HasSubstr("urlopu wychowawczego nie wykorzystała"),
                                 HasSubstr("jego udzielenia nie korzystała")));
    // The same two kinds without a mark now appear with their dates. It shows that the rows above
    // were left out for their marks, not for their kinds.
    absence(AbsenceKind::parentalLeave, 7);
    absence(AbsenceKind::unpaidLeave, 8);
    EXPECT_THAT(print(10), AllOf(HasSubstr("od 01-07-2023 do 20-07-2023 (w 1 części)"),
                                 HasSubstr("od 01-08-2023 do 20-08-2023")));
}

TEST_F(WorkCertificates, TellOfNoDayBehindTheEnd) {
    dismiss();
    const int employment = PDM->ZatrT[u"X_I"].AsInteger();
    // The unpaid leave runs on to the end of April, but the employment ended on 31 March, so the
    // certificate cuts it there.
    insertInto(u"OkresHis"_s,
               {{u"X_IHistoria"_s, employment},
                {u"Rodzaj_nieobecnosci"_s, int(AbsenceKind::unpaidLeave)},
                {u"Od"_s, Variant::dateTime(day(2024, 3, 18))},
                {u"Do"_s, Variant::dateTime(day(2024, 4, 30))}},
               false);
    // Of the benefit from 29 March to 11 April only the 29th, 30th and 31st lie within the
    // employment, hence three days instead of fourteen.
    insertInto(u"KART_ZAS"_s,
               {{u"X_I"_s, 1},
                {u"X_I_HISTORII"_s, employment},
                {u"R_NIEOB"_s, BenefitAbsence::parental60},
                {u"OKRES_OD"_s, Variant::dateTime(day(2024, 3, 29))},
                {u"OKRES_DO"_s, Variant::dateTime(day(2024, 4, 11))},
                {u"X_KORZAS"_s, 0},
                {u"X_ZAMIEN_NA_URLOP"_s, 0}},
               false);
    EXPECT_THAT(print(10),
                AllOf(HasSubstr("od 18-03-2024 do 31-03-2024"), HasSubstr("urlop rodzicielski 3 dni")));
}

TEST_F(WorkCertificates, OfASingleContractAreThoseThatTheHostHasChosen) {
    // Two contracts in a row that differ in kind and working time, so the 4/8 shows whether the
    // second one got onto a page. Document 57 is about the chosen contract, document 10 about the
    // whole employment.
    const int trial = addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2023, 1, 1)},
                                       {u"Rodzaj_umowy", ruOkresProbny},
                                       {u"Data_zakonczenia_pracy", day(2023, 3, 31)}});
    const int second = addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2023, 4, 1)},
                                        {u"Rodzaj_umowy", ruOkreslony},
                                        {u"Data_zakonczenia_pracy", day(2024, 3, 31)},
                                        {u"Etat_licznik", 4}});
    const auto expectAll = [] {
        EXPECT_THAT(print(10), HasSubstr("od 01-01-2023 01-04-2023 do 31-03-2023 31-03-2024 wymiar"));
    };
    contract(trial);
    // The filter hides the second contract from the host. The full certificate must list it all
    // the same, so it can't rely on the rows that the table shows.
    PDM->UmPracaT->SetFilter(u"[X_I]=%1"_s.arg(trial), {});
    EXPECT_THAT(print(57), AllOf(HasSubstr("od 01-01-2023 do 31-03-2023 wymiar"), Not(HasSubstr("4/8"))));
    expectAll();
    // Printing has to leave the filter of the host in place.
    EXPECT_EQ(PDM->UmPracaT->RecordCount(), 1);

    // The filter goes first, because the second contract can't be found while it is hidden.
    PDM->UmPracaT->SetFilter({}, {});
    contract(second);
    EXPECT_THAT(print(57), HasSubstr("od 01-04-2023 do 31-03-2024 wymiar czasu pracy 4/8"));
    expectAll();
    // After both prints the table must still stand on the contract that the host chose.
    EXPECT_EQ(PDM->UmPracaT[u"X_I"].AsInteger(), second);
}

// The table of contracts stands on the first one of whoever is looked up.
TEST_F(WorkCertificates, AndOtherPapersAreTheSameHoweverTheEmployeeWasFound) {
    const int seller =
        add(*BDM->StanowiskaT, {{u"Nazwa", u"Sprzedawca"_s}, {u"NazwaUmowa", u"Sprzedawca"_s}});
    dismiss();
    change(*PDM->UmPracaT, {{u"X_IStanowiska", seller}});
    const int last = PDM->UmPracaT[u"X_I"].AsInteger();
    // Prints the same document twice, from the last row and from the first, and compares the whole
    // pages. No text is expected by name; what counts is that the row on which the table stands
    // makes no difference.
    for (const int document : {10, 54, 55, 74, 131, 132}) {
        contract(last);
        const std::string page = print(document);
        PDM->UmPracaT->First();
        EXPECT_EQ(print(document), page) << document;
        // Also proves that the second print began away from the last row and didn't move the table
        // there.
        EXPECT_NE(PDM->UmPracaT[u"X_I"].AsInteger(), last);
    }
}

TEST_F(WorkCertificates, SayNothingOfTermsThatTheEmployeeRefused) {
    const int seller =
        add(*BDM->StanowiskaT, {{u"Nazwa", u"Sprzedawca"_s}, {u"NazwaUmowa", u"Sprzedawca"_s}});
    const int guard = add(*BDM->StanowiskaT, {{u"Nazwa", u"Dozorca"_s}, {u"NazwaUmowa", u"Dozorca"_s}});
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2023, 4, 1)}, {u"X_IStanowiska", seller}});
    // The notice would make her a guard at half time once it runs out on 30 April. The employment
    // ends on that very day, so the new terms never applied.
    addRow(tuWypowiedzenie, {{u"Data_wypow_war", day(2024, 3, 10)},
                             {u"Okres_wypow_war", NoticePeriod::oneMonth},
                             {u"Data_konc_wypow_war", day(2024, 4, 30)},
                             {u"X_IStanowiska", guard},
                             {u"Etat_licznik", 4}});
    addRow(tuZakonczenie,
           {{u"Data_wypow_um", day(2024, 3, 20)}, {u"Data_zakonczenia_pracy", day(2024, 4, 30)}});
    for (const int document : {10, 57})
        EXPECT_THAT(print(document),
                    AllOf(HasSubstr("od 01-04-2023 do 30-04-2024 wymiar czasu pracy 8/8 (pełny wymiar) 2."),
                          HasSubstr("pełnione funkcje Sprzedawca"), Not(HasSubstr("Dozorca"))));
}

TEST_F(WorkCertificates, ASpecialCaseStillSaysHowTheEmploymentEnded) {
    dismiss();
    const struct {
        int way;
        const char *text;
    } cases[] = {{0, "a) rozwiązania tryb i podstawa prawna rozwiązania stosunku pracy art. 30"},
                 {1, "a) rozwiązania tryb i podstawa prawna rozwiązania stosunku pracy art. 30"},
                 {2, "b) wygaśnięcia podstawa prawna wygaśnięcia stosunku pracy art. 30"}};
    // The legal basis is the same in all three; only the way decides whether it stands under a) or
    // b). A way of 0, with nothing chosen, is treated like 1.
    for (const auto &each : cases) {
        ExecQuery(u"UPDATE UMPRACA SET Sposob_ustania_stos_pracy=%1 WHERE Typ_umowy=3"_s.arg(each.way), false,
                  60);
        // The way was changed past the open table, which therefore has to be read again before it
        // goes to the last row.
        PDM->UmPracaT->ForceReopen();
        PDM->UmPracaT->Last();
        EXPECT_THAT(print(10), HasSubstr(each.text)) << each.way;
    }
}

TEST_F(WorkCertificates, NameForWhomATemporaryWorkerWorked) {
    conclude(day(2023, 4, 1), day(2024, 3, 31));
    // The name printed is P_Nazwa, not the short Nazwa; its ampersand has to come out escaped.
    const int mill = add(*PDM->DzialT, {{u"Nazwa", u"D1"_s}, {u"P_Nazwa", u"Młyn & Syn"_s}});
    const int yard = add(*PDM->DzialT, {{u"Nazwa", u"D2"_s}, {u"P_Nazwa", u"Port"_s}});
    change(*PDM->ZatrT, {{u"Tymczasowy", true}, {u"X_IDzial", yard}});
    // The history is emptied first, so the inserted row is its only entry. It says that the
    // department was the mill until the end of 2023; from the next day the present one, the yard,
    // counts. The key of the old department is kept as text.
    ExecQuery(u"DELETE FROM FIELDHIST; INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, Do, Value) "
              u"VALUES ('HISTORIA', 'X_IDzial', %1, '2023-12-31', '%2')"_s.arg(PDM->ZatrT[u"X_I"].AsInteger())
                  .arg(mill),
              false, 60);
    EXPECT_THAT(print(10), HasSubstr("pracodawca Młyn &amp; Syn Port w okresie od 01-04-2023 01-01-2024 "
                                     "do 31-12-2023 31-03-2024"));
}

TEST_F(WorkCertificates, AreRefusedUntilAContractHasAnEnd) {
    // Takes the message and empties it in one step, so a later refusal can't pass on the text of
    // an earlier one.
    const auto refusal = [](int document) {
        QString file;
        EXPECT_FALSE(RApi::PreviewMakieta(document, {}, {}, file));
        return std::exchange(MainVar::mainLastError, {});
    };
    // Without a contract the reason is a different one from that for a contract still open, so
    // this is checked before one is concluded.
    EXPECT_EQ(refusal(10), u"Brak umów o pracę w aktualnym zatrudnieniu"_s);
    const int contract = conclude(day(2023, 4, 1));
    for (const int document : {10, 57})
        EXPECT_EQ(refusal(document),
                  u"Świadectwo pracy można wydrukować po wprowadzeniu daty zakończenia pracy"_s);
    // The local variable hides the method of the same name, hence the this. No row for the ending
    // is added: a fixed term with its last day is enough, and the certificate itself supplies the
    // legal basis for a contract that has run out.
    change(this->contract(contract),
           {{u"Rodzaj_umowy", ruOkreslony}, {u"Data_zakonczenia_pracy", day(2024, 3, 31)}});
    for (const int document : {10, 57})
        EXPECT_THAT(print(document),
                    HasSubstr("z upływem czasu, na który została zawarta (art.30 §1 pkt.4 KP)"));
}

} // namespace
