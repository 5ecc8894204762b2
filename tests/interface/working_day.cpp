#include "interface/table_host.h"

#include <QScopedValueRollback>

#include <sys/syscall.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

std::time_t secondsAhead = 0;

} // namespace

// The library and whatever it uses ask the program that loads it for the time.
extern "C" [[gnu::visibility("default")]] int clock_gettime(clockid_t clock, timespec *time) noexcept {
    const long failed = ::syscall(SYS_clock_gettime, clock, time);
    if (failed == 0 && clock == CLOCK_REALTIME)
        time->tv_sec += secondsAhead;
    return int(failed);
}
extern "C" [[gnu::visibility("default")]] std::time_t time(std::time_t *place) noexcept {
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    return place ? *place = now.tv_sec : now.tv_sec;
}

TEST_F(HostAtWork, HeWorksOnOverMidnight) {
    const QScopedValueRollback clock(secondsAhead);
    const auto workingDate = [] {
        return QDate::fromString(textOf(ZmienneSpecjalne, u"<CURDATE>"), u"MM.dd.yyyy"_s);
    };
    const QDate begun = workingDate();
    EXPECT_TRUE(begun.isValid());
    secondsAhead += 24 * 60 * 60;
    EXPECT_EQ(workingDate(), begun.addDays(1));
    secondsAhead += 365 * 24 * 60 * 60;
    const int lists = OpenTable(u"LISTY PŁAC", false);
    ASSERT_TRUE(succeeded(TableInsert(lists)));
    const QDate nextYear = begun.addDays(366);
    EXPECT_EQ(GetTableFieldAsDate(lists, u"Data_wyplaty"),
              dateOf(nextYear.year(), nextYear.month(), nextYear.day()));
    TableCancel(lists);
    secondsAhead = 0; // the clock was put right
    EXPECT_EQ(workingDate(), begun);
}
