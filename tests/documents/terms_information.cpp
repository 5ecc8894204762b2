// What an employer tells a new employee of the terms of his contract.

#include "documents/documents_module.h"
#include "documents/employment/notice_outlook.h"
#include "documents/papers.h"
#include "personnel/contracts/contract_kinds.h"
#include "support/print_qstring.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;

namespace {

// Both steps count today as a day of service. From 15 December 2023 to 14 June 2024 is exactly six
// months and gives one month of notice; from 15 June 2021 is exactly three years and gives three
// months. The row with earlier service adds 1 year and 1 year 7 months to the 5 months and 14 days
// since January, which comes to just over three years.
TEST(NoticeOutlook, DependsOnTheContractAndTheService) {
    const TDateTime today = day(2024, 6, 14);
    // The first two texts also name the longer notices still ahead, so a text tells both the
    // present length and what more service will bring. The last one has no step left to name.
    const QStringView weeks = u"2 tygodnie (1 miesiąc po 6 miesiącach, 3 miesiące po 3 latach zatrudnienia)",
                      month = u"1 miesiąc (3 miesiące po 3 latach zatrudnienia)", quarter = u"3 miesiące";
    // Fixed-term and replacement rows lie on both sides of 22 February 2016: a contract ending the
    // day before gets the old wording, one ending on that day gets the seniority steps. Trial
    // periods go by their own length instead: 14 days or an open end give three working days,
    // three months give two weeks. The last two kinds have no notice to tell, hence the empty
    // text.
    const struct {
        NoticeFacts facts;
        QStringView text;
    } cases[] = {
        {{ruNieokreslony, day(2024, 1, 1), 0, day(2024, 1, 1)}, weeks},
        {{ruNieokreslony, day(2024, 1, 1), 0, day(2023, 12, 15)}, month},
        {{ruNieokreslony, day(2024, 1, 1), 0, day(2021, 6, 15)}, quarter},
        {{ruNieokreslony, day(2024, 1, 1), 0, day(2024, 1, 1), {{.Year = 1}, {.Year = 1, .Month = 7}}},
         quarter},
        {{ruNieokreslony, day(2024, 7, 1), 0, day(2024, 7, 1)}, weeks}, // hasn't begun yet
        {{ruOkreslony, day(2015, 1, 1), day(2016, 2, 21), day(2010, 1, 1)},
         u"2 tygodnie jeśli zawarto taką klauzulę"},
        {{ruZastepstwa, day(2015, 1, 1), day(2016, 2, 21), day(2010, 1, 1)}, u"3 dni"},
        {{ruZastepstwaNieokr, day(2015, 1, 1), 0, day(2010, 1, 1)}, quarter},
        {{ruOkreslony, day(2015, 1, 1), day(2016, 2, 22), day(2010, 1, 1)}, quarter},
        {{ruOkresProbny, day(2024, 6, 1), day(2024, 6, 14), day(2010, 1, 1)}, u"3 dni robocze"},
        {{ruOkresProbny, day(2024, 6, 1), 0, day(2010, 1, 1)}, u"3 dni robocze"},
        {{ruOkresProbny, day(2024, 6, 1), day(2024, 8, 31), day(2010, 1, 1)}, u"2 tygodnie"},
        {{ruWykonaniaPracy, day(2024, 1, 1), 0, day(2010, 1, 1)}, u""},
        {{ruPorodu, day(2024, 1, 1), 0, day(2010, 1, 1)}, u""},
    };
    // The kind and the starting day go into the message because many rows share the same expected
    // text.
    for (const auto &each : cases)
        EXPECT_EQ(noticeOutlook(each.facts, today), each.text)
            << each.facts.contractKind << ' ' << each.facts.employedSince;

    // Before the reform such a contract had its notice by itself, so only the days since then count.
    const NoticeFacts older = {ruOkreslony, day(2015, 1, 1), day(2018, 1, 1), day(2010, 1, 1)};
    // Counting starts on 22 February 2016, although he has been employed since 2010. Six months
    // from there are complete on 21 August, so the day before still gives two weeks.
    EXPECT_EQ(noticeOutlook(older, day(2016, 8, 20)), weeks);
    EXPECT_EQ(noticeOutlook(older, day(2016, 8, 21)), month);
}

// The date is fixed at the day that the notice cases above use, so the lengths of service below
// can be reckoned against 14 June 2024.
struct TermsInformation : PapersOf<AtWork> {
    void SetUp() override {
        PapersOf<AtWork>::SetUp();
        MainVar::mainCurDate = day(2024, 6, 14);
        PDM->UmPracaT->Reopen();
    }

    // Works out the tags without printing. The lines of the paper are emptied and the old values
    // cleared first, so a text left by an earlier call can't be taken for a new one. The tag must
    // be one that the document has, as the result of the search is used at once.
    static QString value(int document, QStringView tag) {
        TRML &paper = *RmlDM->document(document);
        paper.Lines = {};
        paper.Tags.clearValues();
        paper.SetTagsValues();
        return paper.Tags.find(tag.toString())->Value.text;
    }
    // The limit is given in minutes, though it goes to LIMIT_GODZ, and the length of a day in
    // hours: 480 with 8 is one day.
    static void putLimit(int minutes, double hoursOfDay, Values more = {}) {
        const int limit = putLeave(rdUrlopWypoczynkowy, day(2020, 1, 1), 0, more);
        sql(u"UPDATE KART_URL SET L=1, LIMIT_GODZ=%1, MOD=%2 WHERE X_I=%3"_s.arg(minutes)
                .arg(hoursOfDay)
                .arg(limit));
    }
};

TEST_F(TermsInformation, TellsAWomanEmployedSince2020HerTerms) {
    for (const int document : {36, 72})
        EXPECT_THAT(print(document),
                    AllOf(HasSubstr("3 miesiące"), HasSubstr("Oświadczam, iż zapoznałam się"),
                          HasSubstr("norma dobowa czasu pracy wynosi"), HasSubstr("8 godz.")))
            << document;
    // With the sex changed, both the address and the verb of the declaration must turn masculine.
    change(*PDM->PracDaneT, {{u"Plec", 1}});
    EXPECT_THAT(print(36), AllOf(HasSubstr("informuję Pana Nowak"), HasSubstr("zapoznałem")));

    // Another employer counts only where the certificate of work goes on.
    sql(u"UPDATE HISTORIA SET Od='2024-01-01'"_s);
    // The SQL went past the open table of employments, so it has to be read again. From 1 January
    // to 14 June is less than six months, which alone gives two weeks.
    PDM->ZatrT->Requery();
    const int earlier = put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                                          {u"Od", day(2019, 1, 1)},
                                          {u"Do", day(2023, 12, 31)},
                                          {u"AktZatrudnienie", false}});
    EXPECT_TRUE(value(36, u"#Wypowiedzenie_2#").startsWith(u"2 tygodnie"));
    // The mark joins the years 2019 to 2023 to the present employment, and together they pass
    // three years.
    sql(u"UPDATE HISTORIA SET Wspolne_swiadectwo_pracy=1 WHERE X_I=%1"_s.arg(earlier));
    EXPECT_EQ(value(36, u"#Wypowiedzenie_2#"), u"3 miesiące");

    // Nor does a second employment that has only a mandate, where a day would make the month.
    sql(u"DELETE FROM HISTORIA WHERE X_I=%1"_s.arg(earlier));
    // From 16 December to 14 June is one day short of six months, so a single day taken from the
    // mandate would change the answer.
    sql(u"UPDATE HISTORIA SET Od='2023-12-16'"_s);
    put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                      {u"AktZatrudnienie", true},
                      {u"AzNazwa", u"Zlecenie"_s}});
    EXPECT_TRUE(value(36, u"#Wypowiedzenie_2#").startsWith(u"2 tygodnie"));

    // Each day with the firm counts once, also of jobs that go on side by side with this one.
    const TDateTime threeYearsInTwoJobs = day(2022, 6, 1);
    // The jobs pile up from round to round. Two of them since June 2022 would make over four years
    // if added together, but the same days counted once make two years and two weeks, hence still
    // one month. The third job begins in 2020 and really passes three years.
    for (const auto &[from, text] : {std::pair(threeYearsInTwoJobs, u"1 miesiąc"),
                                     {threeYearsInTwoJobs, u"1 miesiąc"},
                                     {day(2020, 1, 1), u"3 miesiące"}}) {
        put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                          {u"Od", from},
                          {u"AktZatrudnienie", true},
                          {u"AzNazwa", u"Etat"_s}});
        EXPECT_TRUE(value(36, u"#Wypowiedzenie_2#").startsWith(QStringView(text)));
    }
}

TEST_F(TermsInformation, WritesWorkingTimeInHours) {
    const auto setContract = [](double numerator, double denominator, int hoursOf) {
        sql(u"UPDATE UMPRACA SET Etat_licznik=%1, Etat_mianownik=%2, Etat_okres=%3"_s.arg(numerator)
                .arg(denominator)
                .arg(hoursOf));
        PDM->UmPracaT->Requery();
    };
    // What matters is the fraction, not its numerator: 3.75 of 7.5 is half, so 4 of 8 hours a day
    // and 20 of 40 a week. The full weekly norm stays at 40.
    setContract(3.75, 7.5, 0);
    EXPECT_EQ(value(36, u"#WymiarCzasuPracy#"), u"norma dobowa czasu pracy wynosi <b> 4 godz.</b>");
    EXPECT_EQ(value(72, u"#WymiarCzasuPracy_2#"), u"norma tygodniowa czasu pracy wynosi: <b> 20 godz.</b>");
    EXPECT_EQ(value(72, u"#NormaTygodniowa#"),
              u"Obowiązująca norma tygodniowa czasu pracy wynosi: <b> 40 godz.</b>");
    // With 1 as the last argument the numerator is already the hours of a week and is written as
    // it stands, without a unit.
    setContract(30, 40, 1);
    EXPECT_EQ(value(72, u"#WymiarCzasuPracy#"), u"norma tygodniowa czasu pracy wynosi: <b>30</b>");
    // A zero denominator gives no fraction to reckon with, so the cells stay empty.
    setContract(1, 0, 0);
    EXPECT_EQ(value(36, u"#WymiarCzasuPracy#"), emptyCell);
    EXPECT_EQ(value(36, u"#WymiarCzasuPracy_2#"), emptyCell);
}

TEST_F(TermsInformation, AddsUpTheLeaveOfTheContractsYear) {
    EXPECT_EQ(value(36, u"#Urlop#"), u"<b>20 dni</b>"); // by law, as her card has no limit of that year
    putLimit(480, 8, {{u"WYJ", u"LRZ=20|WA=12|"_s}});
    EXPECT_EQ(value(36, u"#Urlop#"), u"<b>1 dzień</b>");
    // Limits are turned into days with their own length of day and then added: 480 minutes at 8
    // hours make 1, 8400 at 7 hours make 20, and the correction of 240 at 8 hours adds a half. The
    // sum of 21.5 is shown as 22.
    putLimit(20 * 420, 7, {{u"WYJ", u"LRZ=20|LNZ=26|WA=6|"_s}});
    putLimit(240, 8, {{u"KOREKTA", true}, {u"WYJ", u"LNZ=1|"_s}}); // 21.5 days now
    // Its minutes can't be turned into days, so it must neither change the sum nor cause a
    // division by zero.
    putLimit(480, 0, {{u"KOREKTA", true}});                        // a day without length
    EXPECT_EQ(value(36, u"#Urlop#"), u"<b>22 dni</b>");
    // The 26 and the 6 stand in the WYJ of the second limit. Neither the 12 of the first limit nor
    // the 1 of the correction may take their place.
    EXPECT_EQ(value(36, u"#UrlopLimit#"), u"26");
    EXPECT_EQ(value(36, u"#UrlopMies#"), u"6");
}

TEST_F(TermsInformation, TellsTheNightOfTheBranchOrElseOfTheEmploymentsCalendar) {
    const QString unknown(36, u'.');
    const int own = putCalendar(u"Nocny", 8);
    // Times are fractions of a day. The divisor is written 24.0 because 22 / 24 in whole numbers
    // would be 0. The year has to be that of the fixed date.
    put(u"LATA_KAL", {{u"X_I_KALENDARZA", own}, {u"ROK", 2024}, {u"GNOD", 22 / 24.0}, {u"GNDO", 6 / 24.0}});
    setEmployment({{u"X_IKalendarz", own}});
    // The calendar has its night already, but without the option the paper keeps the dots to be
    // filled in by hand.
    EXPECT_EQ(value(72, u"#PoraNocna#"), unknown);
    setOptions({u"ECP"});
    EXPECT_EQ(value(72, u"#PoraNocna#"), u"<b>od 22:00 do 06:00</b>");

    const int branch = put(u"Dzial", {{u"Nazwa", u"Zakład"_s}, {u"GNOD", 21 / 24.0}, {u"GNDO", 5 / 24.0}});
    setEmployment({{u"X_IOddzial", branch}});
    // A branch with hours of its own isn't enough: until it is marked as Indywidualne, the night
    // of the calendar stays.
    EXPECT_EQ(value(72, u"#PoraNocna#"), u"<b>od 22:00 do 06:00</b>");
    sql(u"UPDATE Dzial SET Indywidualne=1"_s);
    EXPECT_EQ(value(72, u"#PoraNocna#"), u"<b>od 21:00 do 05:00</b>");
}

} // namespace
