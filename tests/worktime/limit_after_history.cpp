#include "worktime/on_leave.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

// By the end of 2024 she has five years here; 26 days need ten.
TEST_F(OnLeave, TheLimitFollowsEarlierWorkAndUnpaidLeave) {
    const QScopedValueRollback currentDay(MainVar::mainCurDate, day(2024, 3, 1));
    const auto thisYear = [](int days) { return ElementsAre(u"01-01-2024|%1"_s.arg(days)); };
    add(*PDM->HistoriaT, {{u"Od", day(2009, 1, 1)}, {u"Do", day(2014, 12, 31)}});
    EXPECT_THAT(onCard(u"OD, LIMIT"), thisYear(26));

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
    const auto limitWith = [](int kind, TDateTime from, TDateTime to) {
        add(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", kind}, {u"Od", from}, {u"Do", to}});
        const QStringList limits = onCard(u"LIMIT");
        PDM->OkresZatrT->Delete();
        EXPECT_THAT(onCard(u"LIMIT"), ElementsAre(u"20"_s, u"20"_s));
        return limits.value(1).toInt();
    };
    dtmTabele->CountLimitsForYear(2024, annual);
    EXPECT_EQ(limitWith(unexcused, day(2024, 4, 1), day(2024, 6, 30)), 15);
    EXPECT_EQ(limitWith(military, day(2024, 1, 1), day(2024, 6, 30)), 10);
    EXPECT_EQ(limitWith(excused, day(2024, 4, 1), day(2024, 6, 30)), 20);
    EXPECT_EQ(limitWith(unexcused, day(2024, 4, 2), day(2024, 4, 3)), 20);
}
