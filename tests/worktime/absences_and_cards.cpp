/*
 * Checks how absences and work cards bear on each other: what unexcused days do to seniority, when
 * an accepted card bars a new absence, and whether a card in edit keeps its hours while an absence
 * is entered. Rows that are only given are stored directly, while the step under test goes through
 * the tables and their rules.
 */
#include "benefits/on_sick_leave.h"
#include "personnel/period_texts.h"

using namespace Qt::StringLiterals;

using AbsencesAndCards = AtWork;

TEST_F(AbsencesAndCards, UnexcusedDaysOnCardsReduceSeniorityWhereTheFirmSaysSo) {
    const TDateTime yearEnd = day(2021, 12, 31);
    setEmployment({{u"Zaliczyc_do_stazu", true}});
    putAbsence(4, day(2021, 3, 2), day(2021, 3, 4));
    // The three days of absence need this card to count against seniority until the absence itself
    // carries the flag.
    workMonth(2021, 3);
    EXPECT_EQ(periodText(PDM->seniorityOn(yearEnd)->Okres[stazStaz]), u"2/0/0");

    // Two stretches are added up: 1/2/1 to 1 March 2021 and 0/9/27 from 5 March give 1/11/28. The
    // employment's own field takes three days off 2/0/0 instead, which gives 1/11/27.
    setOptions({u"NiePomnStazWych"});
    // 1 January 2020, and the time from the 5th on.
    EXPECT_EQ(periodText(PDM->seniorityOn(yearEnd)->Okres[stazStaz]), u"1/11/28");
    change(*PDM->ZatrT, {{u"Do", yearEnd}});
    EXPECT_EQ(periodText(PDM->ZatrT[u"Okres_do_stazu"]), u"1/11/27");

    // An absence whose flags say so has no need of the card.
    sql(u"UPDATE OkresHis SET Pomn_staz_staz=1, Okres=3"_s);
    EXPECT_EQ(periodText(PDM->seniorityOn(yearEnd)->Okres[stazStaz]), u"1/11/28");
}

TEST_F(AbsencesAndCards, NoAbsenceBeginsInAMonthAcceptedForPay) {
    workMonth(2021, 3);
    sql(u"UPDATE NKART_PR SET DONALICZ=1"_s);
    setOptions({u"KPD"});
    // The month in which the absence begins decides: 31 March falls under the accepted card, 1
    // April does not.
    EXPECT_EQ(refusalOf([] {
                  add(*PDM->OkresZatrT, {{u"Od", day(2021, 3, 31)}});
              }),
              u"Karta pracy za 2021'03 została już zaakceptowana do naliczeń");
    EXPECT_EQ(refusalOf([] { add(*PDM->OkresZatrT, {{u"Od", day(2021, 4, 1)}}); }), u"");
}

TEST_F(OnSickLeave, HoursOfACardInEditOutliveAnAbsenceThatIsEnteredMeanwhile) {
    const std::pair<const char *, std::function<void()>> entries[] = {
        {"absence",
         [] {
             add(*PDM->OkresZatrT,
                 {{u"Rodzaj_nieobecnosci", 0}, {u"Od", in2024(6, 17)}, {u"Do", in2024(6, 18)}});
         }},
        {"sick note", [] { enter(in2024(6, 19), in2024(6, 20)); }},
    };
    RADOTable &cards = *dtmTabele->tblKartaPracy;
    for (const auto &[name, enterIt] : entries)
        for (const bool isNew : {true, false}) {
            sql(u"DELETE FROM NKART_PR"_s);
            cards.Requery();
            if (!isNew)
                workMonth(2024, 6);
            editCard(2024, 6);
            // The 600 minutes exist only in the buffer, not in the table. Entering an absence must
            // not load the card over them, and day 5 lies outside both absences.
            arrKartaPracy[5].elements = {0, kpDniPracy, 600};
            enterIt();
            EXPECT_EQ(arrKartaPracy[5][workedRow], 600) << name << isNew;
            // The entry may have posted the card already. Reading the month again then shows that
            // the hours were stored and not just left in the buffer.
            if (cards.Editing())
                cards.Post();
            read(2024, 6);
            EXPECT_EQ(arrKartaPracy[5][workedRow], 600) << name << isNew;
            sql(u"DELETE FROM KART_ZAS"_s);
            sql(u"DELETE FROM OkresHis"_s);
        }
}
