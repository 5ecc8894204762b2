/*
 * Checks the arithmetic of a single stay, in minutes from midnight, where values from 1440 on
 * belong to the next day. Each test feeds a table of cases to plain functions: matching with the
 * plan, reading from two clock times, and overtime.
 */
#include "worktime/registrations/day_analysis.h"

#include <gtest/gtest.h>

namespace {

TEST(DayAnalysis, CountsTimesWithinTheTolerancesAsPlanned) {
    // Planned minute, then the tolerance before and after it: 465 to 485 count as 480. An exit at
    // 475 is lifted to the counted entry, so no stay is negative.
    const PlannedStay days = {PlannedTime{480, 15, 5}, PlannedTime{960, 0, 10}};
    const PlannedStay fromMidnight = {PlannedTime{0, 10, 0}, PlannedTime{480, 0, 0}};
    const struct {
        Stay actual;
        PlannedStay plan;
        int entry, exit;
    } cases[] = {
        {{465, 970}, days, 480, 960}, {{485, 960}, days, 480, 960}, {{464, 971}, days, 464, 971},
        {{486, 959}, days, 486, 959}, {{470, 475}, days, 480, 480}, {{1435, 1920}, fromMidnight, 1440, 1920},
        {{470, 965}, {}, 470, 965},
    };
    for (const auto &[actual, plan, entry, exit] : cases) {
        const Stay counted = countedStay(actual, plan);
        EXPECT_EQ(std::pair(counted.entry, counted.exit), std::pair(entry, exit)) << actual.entry;
    }
}

TEST(DayAnalysis, AStayComesBackFromItsTwoTimes) {
    for (const Stay stay :
         {Stay{480, 960}, Stay{1320, 1800}, Stay{960, 1440}, Stay{420, 1860}, Stay{0, 1440}}) {
        // Equal clock times mean 24 hours and not an empty stay, as for 420 to 1860.
        const Stay read = Stay::between(stay.entryTime(), stay.exitTime());
        EXPECT_EQ(std::pair(read.entry, read.exit), std::pair(stay.entry, stay.exit));
    }
}

TEST(DayAnalysis, OvertimeIsTheEndOfTheDayAndDoubleAtNight) {
    const Stay night = {22 * 60, 30 * 60};
    EXPECT_EQ(nightMinutes({4 * 60, 23 * 60}, night), 180);
    EXPECT_EQ(nightMinutes({0, 1440}, {}), 0);
    const struct {
        Stay stay;
        int before;
        bool allAt100;
        OvertimeMinutes overtime;
    } cases[] = {
        {{480, 960}, 0, false, {0, 0}},      {{480, 1110}, 0, false, {150, 0}},
        {{480, 1110}, 0, true, {0, 150}},    {{720, 1410}, 0, false, {120, 90}},
        {{1200, 1860}, 0, false, {60, 120}}, {{900, 1020}, 420, false, {60, 0}},
        {{1080, 1140}, 600, false, {60, 0}},
    };
    // From 1200 to 1860 the last 180 of 660 minutes are overtime, 120 of them before the night
    // ends at 1800.
    for (const auto &[stay, before, allAt100, overtime] : cases)
        EXPECT_EQ(overtimeOf(stay, before, {480, allAt100, night}), overtime)
            << stay.entry << '-' << stay.exit;
}

} // namespace
