/*
 * Checks when limits of leave come into being and when they are counted anew around the turn of a
 * year. A missing limit is stored on the way, by entering a leave or asking for a balance, and the
 * answer has to be right even where it can't be stored. Later changes of absences, earlier jobs,
 * birth dates and contracts reach computed limits but not typed ones. The first fixture starts in
 * January 2024 with the limit of 2023 alone; the second builds employments from contracts. The
 * card keeps minutes, balances are asked in hours.
 */
#include "personnel/under_contract.h"
#include "platform/ado/ado_connection.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/leave/missing_limits.h"
#include "worktime/leave/renewed_limits.h"
#include "worktime/on_leave.h"

#include <QScopedValueRollback>

#include <thread>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Anna Nowak works here since 2020 and has 20 days a year. It is 2024.
class AtNewYear : public OnLeave {
protected:
    void SetUp() override {
        OnLeave::SetUp();
        MainVar::mainCurDate = day(2024, 1, 10);
        setEmployment({{u"Zaliczyc_do_urlopu", true}});
        // Just 2023 is counted, so 2024 has no limit until a test brings it about.
        dtmTabele->CountLimitsForYear(2023, annual);
    }

    static QStringList card() { return onCard(u"OD, L, POZOSTALO, POZOSTALO_GODZ"); }
    // Asks from the given day to the end of its year. The need tells how far the question may go
    // in creating limits; a plain balance is the default.
    static double hoursLeft(LeaveKind kind, TDateTime from, LimitNeed need = LimitNeed::balance) {
        const TDateTime to = encodeDate(decodeDate(from).year, 12, 31);
        return kind == annual ? LeaveTotals::GetGodzUrlWypPozMinimum(from, to, need)
                              : LeaveTotals::GetGodzUrlDodPoz(from, to, need);
    }
};

} // namespace

// The years after the last one with a limit are missing, up to the year asked for, but at most
// three before it: from 2010 on, 2024 needs 2021 to 2024. Without an earlier limit it depends on
// the need: a balance starts an empty card with 2024, and a leave does so even when 2025 is there
// already, while LimitNeed::card adds nothing to an empty card.
TEST(MissingLimits, AreThoseSinceTheLastYearThatHasOne) {
    const struct {
        const char *name;
        std::set<int> limited;
        int year;
        LimitNeed need;
        std::vector<int> missing;
    } cases[] = {
        {"it has one", {2023, 2024}, 2024, LimitNeed::leave, {}},
        {"a new year", {2023}, 2024, LimitNeed::card, {2024}},
        {"nobody looked for a year", {2022}, 2024, LimitNeed::card, {2023, 2024}},
        {"what is older was forfeited", {2010}, 2024, LimitNeed::card, {2021, 2022, 2023, 2024}},
        {"a payslip begins no card", {}, 2024, LimitNeed::card, {}},
        {"a question does", {}, 2024, LimitNeed::balance, {2024}},
        {"but not before the first year", {2025}, 2024, LimitNeed::balance, {}},
        {"a leave also there", {2025}, 2024, LimitNeed::leave, {2024}},
        {"a leave next year was entered first", {2023, 2025}, 2024, LimitNeed::card, {2024}},
    };
    for (const auto &[name, limited, year, need, missing] : cases)
        EXPECT_EQ(yearsToComplete(limited, year, need), missing) << name;
}

TEST_F(AtNewYear, ALimitComesWithTheFirstLeaveOrQuestionOfTheYear) {
    // Four weeks of five days use up the 20 days, so nothing is carried into 2024 and its balance
    // starts at 20.
    take(annual, day(2023, 7, 3), day(2023, 7, 28)); // all of 2023's
    const QStringList withLeave = {u"01-01-2023|1|20|9600"_s, u"03-07-2023|0|0|0"_s,
                                   u"01-01-2024|1|20|9600"_s, u"04-01-2024|0|18|8640"_s};
    take(annual, day(2024, 1, 4), day(2024, 1, 5));
    EXPECT_EQ(reported(), QString()) << "no limit is exceeded";
    EXPECT_EQ(card(), withLeave);

    // Takes back the leave just entered and then its limit, so that the question below has to
    // create the limit by itself.
    leaveCard().Delete();
    sql(u"DELETE FROM KART_URL WHERE OD='20240101'"_s);
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 160);
    EXPECT_EQ(leaveCard().P_RecordCount(), 3) << "the open register shows it";
    take(annual, day(2024, 1, 4), day(2024, 1, 5));
    EXPECT_EQ(card(), withLeave);
    // The two days in January are off: 18 days of 8 hours.
    EXPECT_EQ(hoursLeft(annual, day(2024, 3, 1)), 144) << "what was left before that day";

    // The limit of 2025 adds 20 to the 18 days left, and two are taken from the 38.
    take(annual, day(2025, 1, 2), day(2025, 1, 3)); // entered in advance
    EXPECT_THAT(card().mid(4), ElementsAre(u"01-01-2025|1|38|18240", u"02-01-2025|0|36|17280"));
    // No limits are made for the years up to 2099: the answer is the 36 days already there, and
    // the card keeps its six rows.
    EXPECT_EQ(hoursLeft(annual, day(2099, 1, 1)), 36 * 8) << "a host's day without end";
    EXPECT_EQ(card().size(), 6);
}

TEST_F(AtNewYear, ALimitIsStoredAsByItsRegister) {
    const QString columns = u"R_DNIA, L, LIMIT, LIMIT_GODZ, POZOSTALO, POZOSTALO_GODZ, MOD, STATUS, ANULUJ, "
                            u"KOREKTA, KONTYNUACJA, KOR, EKWIWALENT, KOR_POZOST, WYPL_NA_KOL_L, R_DOD, X_L, "
                            u"WYPL_NM, IL_DNI, IL_GODZ, DO"_s;
    const QStringList computed = onCard(columns);
    // The card is emptied and the same limit typed in through the register, so both ways of
    // storing can be compared column by column.
    sql(u"DELETE FROM KART_URL"_s);
    grant(annual, day(2023, 1, 1), 20);
    EXPECT_EQ(computed, onCard(columns));
}

TEST_F(AtNewYear, OtherKindsHaveLimitsToo) {
    put(u"Niepelno", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                      {u"Stopien_niepelnosprawn", 2},
                      {u"Okres_od", day(2020, 1, 1)}});
    // With LimitNeed::card an empty card of this kind stays empty. The question for 2024 then
    // begins it with 10 days, or 80 hours, after which the same need for 2025 adds another 10.
    EXPECT_EQ(hoursLeft(rdUrlopDodatkowy, day(2023, 1, 1), LimitNeed::card), 0) << "a payslip of last year";
    EXPECT_EQ(hoursLeft(rdUrlopDodatkowy, day(2024, 1, 1)), 80);
    EXPECT_EQ(hoursLeft(rdUrlopDodatkowy, day(2025, 1, 1), LimitNeed::card), 160);

    takeOn(u"Lis", 0); // has no contract of employment
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 0);
    EXPECT_THAT(card(), IsEmpty());
}

// --- Where nothing may be changed

TEST_F(AtNewYear, ABalanceCanBeAskedForAtAnyTime) {
    const auto ask = [] { return hoursLeft(annual, day(2024, 1, 1)); };
    // The card is closed until the end of January and its register allows neither new rows nor
    // edits. A computed limit is stored all the same, as the two rows at the end show.
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartUrlop"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartUrlop"_s, day(2024, 1, 31));
    const QScopedValueRollback noInsert(leaveCard().CanInsert, false), noEdit(leaveCard().CanEdit, false);

    // In a transaction that the host takes back.
    EXPECT_ANY_THROW(allOrNothing([&] {
        // The limit is there within the transaction, 40 days or 320 hours, and goes with it when
        // the exception takes everything back.
        EXPECT_EQ(ask(), 320);
        throw Exception(u"he doesn't want it"_s);
    }));
    EXPECT_EQ(card().size(), 1);

    // While he changes what the limit follows from.
    PDM->ZatrT->Edit();
    PDM->ZatrT[u"Od"].SetAsDateTime(day(2024, 7, 1));
    // The answer to a half-entered change isn't checked. What matters is that the edit stays open
    // and that no limit is stored from a date that is cancelled afterwards.
    ask();
    EXPECT_TRUE(PDM->ZatrT->Editing());
    PDM->ZatrT->Cancel();
    EXPECT_EQ(card().size(), 1);
    EXPECT_EQ(reported(), QString());
    EXPECT_EQ(ask(), 320);
    EXPECT_EQ(card().size(), 2);
    EXPECT_EQ(reported(), QString());
}

TEST_F(AtNewYear, ALimitWhoseBalanceCantBeStoredCountsOnce) {
    // The limit of 2024 would have a balance of 20 and 20 days. This row of another employment
    // takes the 40 first, so the index refuses that balance.
    sql(u"INSERT INTO KART_URL (X_I_HISTORII, POZOSTALO) VALUES (0, 40)"_s);
    sql(u"CREATE UNIQUE INDEX IX_ONE_BALANCE ON KART_URL (POZOSTALO)"_s); // so no other row may have 40 days
    // Dropped even when a check throws, as the index would disturb whatever uses the table next.
    const Finally dropIndex([] { sql(u"DROP INDEX IX_ONE_BALANCE ON KART_URL"_s); });
    // The limit counts in the answer though its row can't stay. Were it counted both from the card
    // and from memory, the answer would be 480.
    allOrNothing([] { EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 320); });
    EXPECT_THAT(card(), ElementsAre(u"01-01-2023|1|20|9600"));
}

TEST_F(AtNewYear, AQuestionLeavesTheHostsEditAlone) {
    leaveCard().Edit();
    leaveCard()[u"OPIS"].SetAsString(u"half typed"_s);
    // Opens a second edit, that of the work card, whose days lie in a shared array. Computing a
    // limit must neither close the edit nor overwrite the array.
    editCard(2024, 2);
    arrDniNominalne[5].NGP = 60;
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 320);
    EXPECT_TRUE(leaveCard().Editing() && dtmTabele->tblKartaPracy->Editing());
    EXPECT_EQ(arrDniNominalne[5].NGP, 60);
    // Posting still works after the question and stores the text in the row of 2023, beside the
    // new limit of 2024.
    leaveCard().Post();
    EXPECT_THAT(onCard(u"OPIS, LIMIT"), ElementsAre(u"half typed|20", u"|20"));
}

TEST_F(AtNewYear, TwoProgramsStoreALimitOnce) {
    std::atomic<bool> written = false;
    // The text and the flag are declared before the thread that refers to them, so they outlive
    // it. 19200 minutes are the 40 days the question has to find.
    const QString limitOf2024 =
        u"INSERT INTO KART_URL (X_I_HISTORII, R_DNIA, L, OD, LIMIT, LIMIT_GODZ, POZOSTALO_GODZ, MOD) "
        u"VALUES (%1, 0, 1, '20240101', 20, 9600, 19200, 8)"_s.arg(employment());
    // The connection string is copied, so the thread doesn't read the global one, and it opens a
    // session of its own. The commit is delayed to let the question run into the open transaction.
    std::jthread other([&, connection = MainVar::mainDaneXConnection->ConnectionString] {
        const auto session = ado::openSession(connection);
        session->begin();
        session->execute(limitOf2024);
        written = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        session->commit();
    });
    // Waits until the other limit is written but not yet committed; asking earlier would test
    // nothing.
    while (!written)
        std::this_thread::yield();
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 320);
    // The other transaction has to be over before the rows are counted.
    other.join();
    EXPECT_EQ(card().size(), 2);
}

TEST_F(AtNewYear, ABusyDatabaseIsNoReasonForAnotherBalance) {
    const auto other = ado::openSession(MainVar::mainDaneXConnection->ConnectionString);
    other->begin();
    // Changes every row and doesn't commit, so the card stays locked while the balance is asked
    // for. The answer is the usual one, but no limit is stored.
    other->execute(u"UPDATE KART_URL SET OPIS='import'"_s);
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 320);
    other->rollback();
    EXPECT_EQ(card().size(), 1);
}

// --- What is entered late

TEST_F(AtNewYear, WhatIsEnteredInJanuaryReachesLastYearsLimit) {
    const auto limits = [] { return onCard(u"OD, LIMIT"); };
    // Asked just to have the limit of 2024 stored; its answer isn't needed.
    hoursLeft(annual, day(2024, 1, 1));
    ASSERT_THAT(limits(), ElementsAre(u"01-01-2023|20", u"01-01-2024|20"));

    // Two months of unpaid leave: ten twelfths are 16.7.
    add(*PDM->OkresZatrT, {{u"Od", day(2023, 11, 1)}, {u"Do", day(2023, 12, 31)}});
    // 16.7 is rounded up to 17, and the limit of 2024 stays as it was.
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2023|17", u"01-01-2024|20"));
    PDM->OkresZatrT->Delete();
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2023|20", u"01-01-2024|20"));

    // Ten years at work in June 2023, by an earlier job.
    add(*PDM->HistoriaT, {{u"Od", day(2013, 7, 1)}, {u"Do", day(2019, 12, 31)}});
    // Six and a half earlier years and three and a half here make ten on the last of June. The old
    // limit stays and the 6 days up to 26 come as a row of that day; 2024 has 26 from the start.
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2023|20", u"30-06-2023|6", u"01-01-2024|26"));
}

TEST_F(AtNewYear, ALeaveBeforeTheFirstLimitChangesNoBalance) {
    take(annual, day(2022, 12, 21), day(2022, 12, 23));
    EXPECT_EQ(reported(), QString()) << "nobody knows what was left then";
    EXPECT_THAT(onCard(u"OD, POZOSTALO"), ElementsAre(u"21-12-2022|0", u"01-01-2023|20"));
    EXPECT_EQ(hoursLeft(annual, day(2024, 1, 1)), 320);
    // The leave of 2022 is the first row by date. Taking it back must not give the later balances
    // three days more.
    leaveCard().First();
    leaveCard().Delete();
    EXPECT_THAT(onCard(u"OD, POZOSTALO"), ElementsAre(u"01-01-2023|20", u"01-01-2024|40"));
}

TEST_F(AtNewYear, AnAbsenceOfNextYearReachesItsLimit) {
    const auto limits = [] { return onCard(u"OD, LIMIT"); };
    const auto beAbsent = [] {
        add(*PDM->OkresZatrT, {{u"Od", day(2025, 1, 1)}, {u"Do", day(2025, 2, 28)}});
    };
    // A leave in 2025 stores the limits of 2024 and 2025, so the absence finds a limit of next
    // year to lower.
    take(annual, day(2025, 3, 3), day(2025, 3, 3));
    ASSERT_THAT(limits(), ElementsAre(u"01-01-2023|20", u"01-01-2024|20", u"01-01-2025|20", u"03-03-2025|"));
    beAbsent(); // ten twelfths
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2023|20", u"01-01-2024|20", u"01-01-2025|17", u"03-03-2025|"));
    constexpr int unpaid = 0, excused = 3;
    // The kind of absence alone decides: excused it costs nothing and the limit is 20 again,
    // unpaid it is back at 17.
    change(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", excused}});
    EXPECT_EQ(limits().at(2), u"01-01-2025|20"_s);
    change(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", unpaid}});
    EXPECT_EQ(limits().at(2), u"01-01-2025|17"_s);
    PDM->OkresZatrT->Delete();
    EXPECT_EQ(limits().at(2), u"01-01-2025|20"_s);
}

TEST_F(AtNewYear, ALimitOfOnesOwnGoesBeforeTheComputedOne) {
    const QStringList own = {u"01-01-2023|20"_s, u"01-01-2024|46"_s, u"08-01-2024|45"_s};
    grant(annual, day(2024, 1, 1), 26);
    take(annual, day(2024, 1, 8), day(2024, 1, 8));
    EXPECT_EQ(onCard(u"OD, POZOSTALO"), own);

    // The same entries in the other order: the leave creates a computed limit first, and the typed
    // one has to replace it. Added to it, it would give 65 instead of 45.
    sql(u"DELETE FROM KART_URL WHERE OD>='20240101'"_s);
    leaveCard().Requery();
    take(annual, day(2024, 1, 8), day(2024, 1, 8));
    grant(annual, day(2024, 1, 1), 26);
    EXPECT_EQ(onCard(u"OD, POZOSTALO"), own);
    // A row marked as a correction replaces nothing, so its one day comes on top of the 45.
    grant(annual, day(2024, 1, 1), 1, {{u"KOREKTA", true}});
    EXPECT_EQ(onCard(u"POZOSTALO").last(), u"46"_s) << "a correction is added";
}

TEST_F(AtNewYear, OnlyAComputedLimitGivesWay) {
    const QScopedValueRollback ratesOnCard(MainVar::mainSrKartUrl, true); // explained on every new row
    // The second typed limit doesn't replace the first, though day and kind are the same.
    for (int times = 0; times < 2; ++times)
        grant(rdUrlopSzkoleniowy, day(2024, 1, 1), 6);
    EXPECT_THAT(onCard(u"R_DNIA, LIMIT"), ElementsAre(u"0|20", u"7|6", u"7|6"));

    // Ten days a year by a mandate.
    setEmployment({{u"EnableLimUrl", true}, {u"LimUrl", 10}});
    updateRow(*PDM->PracownikT, PDM->PracownikT[u"X_I"].AsInteger(),
              {{u"Umowa_zlecenie"_s, true}, {u"BOd"_s, Variant::dateTime(day(2020, 1, 1))}});
    PDM->PracownikT->Requery();
    dtmTabele->CountLimitsForYear(2023, annual);
    EXPECT_THAT(yearsToRenew(2023, annual), ElementsAre(2023, 2024));
    // The typed 12 days take the place of the computed limit of 2023, which leaves one annual row
    // on the card.
    grant(annual, day(2023, 1, 1), 12);
    EXPECT_THAT(onCard(u"R_DNIA, LIMIT"), ElementsAre(u"0|12", u"7|6", u"7|6"));
    EXPECT_THAT(yearsToRenew(2023, annual), ElementsAre(2024)) << "his own stands";
}

// Such as the end of an employment, entered before somebody has asked for this year's leave.
TEST_F(AtNewYear, AChangeOfNextYearLeavesNoYearWithoutItsLimit) {
    EXPECT_THAT(onCard(u"YEAR(OD)"), ElementsAre(u"2023"_s));
    // 2024 has no limit yet, so it is counted together with 2025. Starting at 2025 would leave a
    // gap.
    EXPECT_THAT(yearsToRenew(2025, annual), ElementsAre(2024, 2025));
}

TEST_F(AtNewYear, AnOldJobGivesNoForfeitedLeaveBackAndLeavesClosedYearsAlone) {
    const auto limits = [] { return onCard(u"YEAR(OD), LIMIT"); };
    MainVar::mainCurDate = day(2025, 1, 10);
    // 2023 is there from the set-up, so the card has four years in a row.
    for (const int year : {2021, 2022, 2024})
        dtmTabele->CountLimitsForYear(year, annual);
    ASSERT_THAT(limits(), ElementsAre(u"2021|20", u"2022|20", u"2023|20", u"2024|20"));

    add(*PDM->HistoriaT, {{u"Od", day(2005, 1, 1)}, {u"Do", day(2019, 12, 31)}});
    // With fifteen more years 26 days are due throughout, but the count goes back just three years
    // from 2025, so 2021 keeps its 20. The limit of 2025 is added on the way.
    EXPECT_THAT(limits(), ElementsAre(u"2021|20", u"2022|26", u"2023|26", u"2024|26", u"2025|26"));

    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartUrlop"_s, true);
    // With the card closed until the end of 2022, deleting the job lowers the limits from 2023 on,
    // while 2022 keeps its 26.
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartUrlop"_s, day(2022, 12, 31));
    PDM->HistoriaT->Delete();
    EXPECT_THAT(limits(), ElementsAre(u"2021|20", u"2022|26", u"2023|20", u"2024|20", u"2025|20"));
}

// --- Contracts around New Year

class ContractAtNewYear : public UnderContract {
protected:
    // Reads the limits of all employees and employments together. Rows of the same day come in the
    // order of X_I, so tests with several people pick theirs by position.
    static QStringList limits() {
        return stored(u"SELECT OD, LIMIT FROM KART_URL WHERE L=1 ORDER BY OD, X_I"_s);
    }
    static void leaveOn(TDateTime lastDay) {
        addRow(tuZakonczenie, {{u"Data_wypow_um", lastDay}, {u"Data_zakonczenia_pracy", lastDay}});
    }
};

TEST_F(ContractAtNewYear, WhoeverWasHiredOrLeftLastYearHasThatYearsLimit) {
    MainVar::mainCurDate = day(2025, 1, 10);
    // One month of a first year brings a twelfth of 20 days, 1.7, rounded up to 2.
    conclude(day(2024, 12, 1)); // a first job: its first month ends on New Year's Eve
    EXPECT_THAT(limits(), ElementsAre(u"31-12-2024|2", u"01-01-2025|20"));

    hire(u"Lis");
    conclude(day(2020, 1, 1));
    EXPECT_THAT(limits().mid(2), ElementsAre(u"01-01-2025|20")) << "what was left before is entered by hand";
}

// 26 days a year: 13 until June, of which he has taken 20, and 11 from August on.
TEST_F(ContractAtNewYear, WhoComesBackWithinTheYearHasOnlyWhatHeHasNotTaken) {
    conclude(day(2010, 1, 1));
    // Four weeks from Monday to Friday are the 20 days taken.
    add(*dtmTabele->tblKartUrl, {{u"OD", day(2024, 3, 4)}, {u"DO", day(2024, 3, 29)}});
    leaveOn(day(2024, 6, 30));
    const int first = PDM->ZatrT[u"X_I"].AsInteger();
    add(*PDM->ZatrT, {{u"AzNazwa", u"Drugie"_s}});
    const int second = PDM->ZatrT[u"X_I"].AsInteger();
    conclude(day(2024, 8, 1));
    // Five months from August bring 11 of 26 days. He has taken 7 more than the 13 due until June,
    // and 11 less 7 are 4.
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|13", u"01-08-2024|4"));

    ASSERT_TRUE(PDM->ZatrT->Locate(u"X_I"_s, first));
    // The first employment is no longer active, but its surplus of leave still has to count when
    // the second is counted anew.
    change(*PDM->ZatrT, {{u"AktZatrudnienie", false}});
    ASSERT_TRUE(PDM->ZatrT->Locate(u"X_I"_s, second));
    dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|13", u"01-08-2024|4")) << "the first one is history";
}

// Seven days at half time, of which he has taken ten halves, so all eleven are left for five months of full
// time.
TEST_F(ContractAtNewYear, APartTimersDaysOfLeaveCountByTheirHoursInTheNextEmployment) {
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2010, 1, 1)}, {u"Etat_licznik", 4}});
    add(*dtmTabele->tblKartUrl, {{u"OD", day(2024, 3, 4)}, {u"DO", day(2024, 3, 15)}});
    leaveOn(day(2024, 6, 30));
    add(*PDM->ZatrT, {{u"AzNazwa", u"Drugie"_s}});
    conclude(day(2024, 8, 1));
    // Ten half days are five full ones, less than the 7 due, so nothing is deducted. Taken for
    // full days they would cost 3 of the 11.
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|7", u"01-08-2024|11"));
}

TEST_F(ContractAtNewYear, LeaveOfTheFirstEmploymentReachesTheSecondOneLate) {
    conclude(day(2010, 1, 1));
    const int first = PDM->ZatrT[u"X_I"].AsInteger();
    add(*PDM->ZatrT, {{u"AzNazwa", u"Drugie"_s}});
    conclude(day(2024, 8, 1));
    // Goes back to the first employment, so that its leave and its end are entered when the second
    // one already has a limit.
    ASSERT_TRUE(PDM->ZatrT->Locate(u"X_I"_s, first));
    add(*dtmTabele->tblKartUrl, {{u"OD", day(2024, 3, 4)}, {u"DO", day(2024, 3, 29)}});
    leaveOn(day(2024, 6, 30));
    EXPECT_EQ(limits().last(), u"01-08-2024|4"_s) << "as when he leaves before he comes back";
    EXPECT_EQ(PDM->ZatrT[u"X_I"].AsInteger(), first);

    // Finds the leave, not the limit. Without it nothing was taken too much, and the second
    // employment gets its full 11 days; entering it again brings the 4 back.
    ASSERT_TRUE(dtmTabele->tblKartUrl->Locate(u"L"_s, false));
    dtmTabele->tblKartUrl->Delete();
    EXPECT_EQ(limits().last(), u"01-08-2024|11"_s);
    add(*dtmTabele->tblKartUrl, {{u"OD", day(2024, 3, 4)}, {u"DO", day(2024, 3, 29)}});
    EXPECT_EQ(limits().last(), u"01-08-2024|4"_s);
    EXPECT_EQ(dtmTabele->tblKartUrl[u"OD"].AsDateTime(), day(2024, 3, 4)) << "the host stays on his entry";
}

TEST_F(ContractAtNewYear, ALimitThatWasTypedInStandsWhenABirthDateIsEntered) {
    conclude(day(2020, 1, 1));
    add(*dtmTabele->tblKartUrl, {{u"L", true}, {u"OD", day(2024, 1, 1)}, {u"LIMIT", 30}});
    // A birth date or a change of the employment has the limits counted again, and the typed 30
    // days must come through both.
    change(*PDM->PracDaneT, {{u"Data_urodzenia", day(1985, 5, 20)}});
    EXPECT_EQ(limits().last(), u"01-01-2024|30"_s);
    change(*PDM->ZatrT, {{u"Nakladczy", true}});
    EXPECT_EQ(limits().last(), u"01-01-2024|30"_s);
}

TEST_F(ContractAtNewYear, WhatIsEnteredAfterTheContractReachesTheLimit) {
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2023, 9, 1)},
                     {u"Rodzaj_pracownika", int(WorkerKind::juvenileFirstYear)}});
    // After six months the juvenile has 12 days, after a year 20, as no birth date is known yet.
    EXPECT_THAT(limits(), ElementsAre(u"01-03-2024|12", u"01-09-2024|20"));
    // He is still 17 at the end of 2024, so the second limit rises to 26 days.
    change(*PDM->PracDaneT, {{u"Data_urodzenia", day(2007, 10, 10)}});
    EXPECT_THAT(limits(), ElementsAre(u"01-03-2024|12", u"01-09-2024|26"));
    change(*PDM->PracDaneT, {{u"Data_urodzenia", day(2006, 10, 10)}});
    EXPECT_THAT(limits(), ElementsAre(u"01-03-2024|12", u"01-09-2024|20")) << "he comes of age this year";

    constexpr int temporaryWorkAgency = 3;
    ExecQuery(u"UPDATE FIRM SET Rodzaj_jednostki=%1"_s.arg(temporaryWorkAgency), true, 60);
    // The kind of firm was changed past the open table, which has to be read again.
    DM->FirmT->Requery();
    hire(u"Lis");
    conclude(day(2024, 3, 1));
    // Kept before the change below, since that counts the limits anew and replaces this row.
    const QString decembersOfEmployee = limits().last();
    change(*PDM->ZatrT, {{u"Tymczasowy", true}});
    EXPECT_EQ(decembersOfEmployee, u"31-12-2024|2"_s);
    EXPECT_EQ(limits().last(), u"31-08-2025|2"_s) << "he earns two days a month for 18 months";
}

TEST_F(ContractAtNewYear, TheSameAbsenceLowersEverybodysLimit) {
    // Enters the absence for whoever is the current employee, so the place in PracownikT decides
    // whose limit falls.
    const auto beAbsent = [] {
        add(*PDM->OkresZatrT, {{u"Od", day(2024, 3, 1)}, {u"Do", day(2024, 4, 30)}});
    };
    const int nowak = PDM->PracownikT[u"X_I"].AsInteger();
    conclude(day(2020, 1, 1));
    hire(u"Lis");
    conclude(day(2020, 1, 1));
    beAbsent();
    ASSERT_TRUE(PDM->PracownikT->Locate(u"X_I"_s, nowak));
    beAbsent();
    // Two of twelve months are lost, so 16.7 is rounded up to 17 for both. The second entry has to
    // count although the first employee has the same dates.
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|17", u"01-01-2024|17"));
}

TEST_F(ContractAtNewYear, ATerminationReachesTheYearsAroundIt) {
    conclude(day(2020, 1, 1));
    std::vector<LeaveRow> card;
    // Stores the limit of 2025 in advance, as a leave in that year would, so the termination has a
    // later year to correct.
    dtmTabele->provideLimits(card, rdUrlopWypoczynkowy, 2025, LimitNeed::leave);
    ASSERT_THAT(limits(), ElementsAre(u"01-01-2024|20", u"01-01-2025|20"));

    MainVar::mainCurDate = day(2024, 12, 20);
    leaveOn(day(2025, 1, 31)); // a twelfth of 20 days
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|20", u"01-01-2025|2"));
    PDM->UmPracaT->Delete();
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|20", u"01-01-2025|20"));

    MainVar::mainCurDate = day(2025, 1, 10);
    // The end lies in last year: eleven twelfths of 20 days are 18.3, rounded up to 19, and the
    // limit of 2025 disappears instead of being lowered.
    leaveOn(day(2024, 11, 30));
    EXPECT_THAT(limits(), ElementsAre(u"01-01-2024|19"));
}
