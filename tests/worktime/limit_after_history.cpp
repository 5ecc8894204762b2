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
