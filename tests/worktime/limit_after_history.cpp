/*
 * Checks that the limit of annual leave on the card follows changes of what it is computed from:
 * earlier jobs, absences and the end of a contract. The tests post or delete rows in those tables
 * and read the card afterwards without asking for a new count. Deleting a cause has to bring the
 * former limit back.
 */
#include "personnel/contracts/contract_kinds.h"
#include "tables/rows_by_sql.h"
#include "worktime/on_leave.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

// By the end of 2024 she has five years here; 26 days need ten.
TEST_F(OnLeave, TheLimitFollowsEarlierWorkAndUnpaidLeave) {
    // The current day is global, so it is put back when the test ends.
    const QScopedValueRollback currentDay(MainVar::mainCurDate, day(2024, 3, 1));
    const auto thisYear = [](int days) { return ElementsAre(u"01-01-2024|%1"_s.arg(days)); };
    // Six earlier years and five here make eleven, which is enough for 26 days.
    add(*PDM->HistoriaT, {{u"Od", day(2009, 1, 1)}, {u"Do", day(2014, 12, 31)}});
    EXPECT_THAT(onCard(u"OD, LIMIT"), thisYear(26));

    // Fifteen months of unpaid leave bring the eleven years down to nine and three quarters, below
    // the ten needed.
    add(*PDM->OkresZatrT, {{u"Od", day(2021, 1, 1)}, {u"Do", day(2022, 3, 31)}});
    EXPECT_THAT(onCard(u"OD, LIMIT"), thisYear(20));
    PDM->OkresZatrT->Delete();
    EXPECT_THAT(onCard(u"OD, LIMIT"), thisYear(26));

    PDM->HistoriaT->Delete();
    EXPECT_THAT(onCard(u"OD, LIMIT"), thisYear(20));
}

// Unexcused absence reduces no seniority, but whole months of it bring no leave.
TEST_F(OnLeave, TheLimitFollowsLongAbsencesOfItsYear) {
    const QScopedValueRollback currentDay(MainVar::mainCurDate, day(2024, 3, 1));
    grant(annual, day(2023, 1, 1), 20); // typed in
    constexpr int military = 2, excused = 3, unexcused = 4;
    // Returns the limit of 2024, the second row after the typed one of 2023, and checks that both
    // are back at 20 once the absence is gone. A missing row would give 0.
    const auto limitWith = [](int kind, TDateTime from, TDateTime to) {
        add(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", kind}, {u"Od", from}, {u"Do", to}});
        const QStringList limits = onCard(u"LIMIT");
        PDM->OkresZatrT->Delete();
        EXPECT_THAT(onCard(u"LIMIT"), ElementsAre(u"20"_s, u"20"_s));
        return limits.value(1).toInt();
    };
    dtmTabele->CountLimitsForYear(2024, annual);
    // Three whole months bring nothing, so 9/12 of 20 days are 15. Six months of military service
    // leave 10, while two days in April fill no month and cost nothing.
    EXPECT_EQ(limitWith(unexcused, day(2024, 4, 1), day(2024, 6, 30)), 15);
    EXPECT_EQ(limitWith(military, day(2024, 1, 1), day(2024, 6, 30)), 10);
    EXPECT_EQ(limitWith(excused, day(2024, 4, 1), day(2024, 6, 30)), 20);
    EXPECT_EQ(limitWith(unexcused, day(2024, 4, 2), day(2024, 4, 3)), 20);
}

// Each count makes the limit's row anew, also that on which the leave card stands.
TEST_F(OnLeave, ACorrectedContractLeavesAsMuchLeaveAsOneThatWasRightAtOnce) {
    const QScopedValueRollback currentDay(MainVar::mainCurDate, day(2024, 3, 1));
    const auto endOn = [](TDateTime last) {
        PDM->UmPracaBeforeInsert(tuZakonczenie);
        add(*PDM->UmPracaT, {{u"Tryb_wypow_um", 0}, {u"Data_zakonczenia_pracy", last}});
    };
    const auto endOnInstead = [](TDateTime last) {
        PDM->UmPracaT->Last();
        change(*PDM->UmPracaT, {{u"Data_zakonczenia_pracy", last}});
    };
    const auto takeBack = [] {
        PDM->UmPracaT->Last();
        PDM->UmPracaT->Delete();
    };
    // Different ways to an employment that ends in September: 9/12 of 20 days are 15, or 7200
    // minutes. An end in June would give 10, so a limit left over from the first entry would show.
    const std::function<void()> roads[] = {
        [&] { endOn(day(2024, 9, 30)); },
        [&] {
            endOn(day(2024, 6, 30));
            endOnInstead(day(2024, 9, 30));
        },
        [&] {
            endOn(day(2024, 6, 30));
            takeBack();
            endOn(day(2024, 9, 30));
        },
        [&] {
            endOn(day(2024, 6, 30));
            // Deletes the very row the card stands on, so the next count can't find the row it
            // would replace.
            const int held = leaveCard()[u"X_I"].AsInteger();
            changeRows(u"DELETE FROM KART_URL WHERE X_I=:Row"_s, {{u"Row"_s, held}});
            leaveCard().Requery();
            endOnInstead(day(2024, 9, 30));
        }};
    for (size_t road = 0; road < std::size(roads); ++road) {
        // A new employee for each road, so that none starts from the rows of the one before.
        takeOn(u"Lis", day(2020, 1, 1));
        dtmTabele->CountLimitsForYear(2024, annual);
        EXPECT_THAT(onCard(u"LIMIT, POZOSTALO, POZOSTALO_GODZ"), ElementsAre(u"20|20|9600"_s));
        EXPECT_NE(leaveCard()[u"X_I"].AsInteger(), 0);
        roads[road]();
        EXPECT_THAT(onCard(u"LIMIT, POZOSTALO, POZOSTALO_GODZ"), ElementsAre(u"15|15|7200"_s)) << road;
        EXPECT_NE(leaveCard()[u"X_I"].AsInteger(), 0) << road;
    }
}
