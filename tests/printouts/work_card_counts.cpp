// What a printed work card counts on its days.

#include "printouts/work_card/card_days.h"
#include "worktime/tables/card_codes.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

TDateTime at(int hour, int minute = 0) { return encodeTime(hour, minute, 0); }

// The counted times equal the registered ones, so no rounding affects the expected minutes.
CardRegistration registered(TDateTime entry, TDateTime exit) {
    return {.entry = entry, .exit = exit, .countedEntry = entry, .countedExit = exit};
}

// One shift with its registrations and the expected minutes of work, lateness and early exit; what
// names the case when it fails.
struct ShiftCase {
    const char *what;
    PlannedShift shift;
    std::vector<CardRegistration> registrations;
    int time, late, early;
};

} // namespace

TEST(PrintedCardDays, OnlyTheFirstComesLateAndOnlyTheLastLeavesEarly) {
    // Minutes from midnight: 480 to 960 is 8:00 to 16:00. A night runs on past 1440, so 1800 is
    // 6:00 of the next day. In tolerant, 10 minutes of lateness and 20 of early exit are forgiven.
    const PlannedShift byDay = {.stay = {480, 960}, .hasEntry = true, .hasExit = true},
                       byNight = {.stay = {1320, 1800}, .hasEntry = true, .hasExit = true},
                       tolerant = {{480, 960}, true, true, 10, 20}, usual = {.stay = {480, 960}};
    // In the first case 180 + 225 = 405 minutes; 8:15 is 15 late, 15:30 is 30 early, and the break
    // between counts as neither. With tolerances, 15 - 10 = 5 and 30 - 20 = 10 remain. At night,
    // 22:05 comes before 1:30, and leaving at 5:00 is 60 early. An entry without an exit adds no
    // time and no early exit.
    const ShiftCase cases[] = {
        {"two parts in the wrong order",
         byDay,
         {registered(at(12, 30), at(15, 30)), registered(at(8, 15), at(12))},
         405,
         15,
         30},
        {"on time", byDay, {registered(at(8), at(16))}, 480, 0, 0},
        {"beyond the tolerances", tolerant, {registered(at(8, 15), at(15, 30))}, 435, 5, 10},
        {"no schedule", usual, {registered(at(9), at(15))}, 360, 0, 0},
        {"over midnight", byNight, {registered(at(22), at(6))}, 480, 0, 0},
        {"a break after midnight",
         byNight,
         {registered(at(1, 30), at(5)), registered(at(22, 5), at(1))},
         385,
         5,
         60},
        {"nobody has left yet", byDay, {{.entry = at(14)}, registered(at(8, 5), at(12))}, 235, 5, 0},
    };
    for (const auto &[what, shift, registrations, time, late, early] : cases) {
        PrintedCardDay day = {.kind = dnNomDniPracy, .shift = shift, .registrations = registrations};
        const CardMinutes total = countDay(day);
        EXPECT_THAT((std::vector{total[actualTime], total[lateness], total[earlyExit]}),
                    ElementsAre(time, late, early))
            << what;
    }
}

TEST(PrintedCardDays, AddUpByKindOfDayAndCode) {
    const auto minutes = minutesByCode({
        {.kind = dnNomDniPracy, .code = kpDniPracy, .nominalMinutes = 480, .workedMinutes = 630},
        {.kind = dnDniPracyWolne, .code = kpUrlopWyp, .nominalMinutes = 1440},
        {.kind = dnNomWolne, .code = kpDniPracy, .nominalMinutes = 60, .workedMinutes = 90},
        {.kind = dnSwietaDniPracy, .code = kpChorobowe, .nominalMinutes = 60},
        {.kind = dnNomDniPracy, .code = kpDniNieobjUm, .nominalMinutes = 480},
        {.kind = dnNomDniPracy, .code = -5, .nominalMinutes = 1},
        {.kind = 77, .code = 300, .nominalMinutes = 1},
    });
    // dnDniPracyWolne counts as a working day with its 1440, and even the unknown code -5 adds its
    // minute. The unknown kind 77 adds nothing.
    EXPECT_EQ(minutes[printedWorkingDay][kpNominalne], 480 + 1440 + 480 + 1);
    // Work is counted by the minutes worked, an absence by the nominal ones.
    EXPECT_EQ(minutes[printedWorkingDay][kpDniPracy], 630);
    EXPECT_EQ(minutes[printedWorkingDay][kpUrlopWyp], 1440);
    EXPECT_EQ(minutes[printedDayOff][kpDniPracy], 90);
    // The nominal 60 minutes of a day off are left out, though its 90 worked ones count.
    EXPECT_EQ(minutes[printedDayOff][kpNominalne], 0);
    EXPECT_EQ(minutes[printedHoliday][kpChorobowe], 60);
}
