/*
 * Checks that mileage entries are grouped by vehicle and that their kilometres add up, both within
 * a group and over all entries.
 */
#include "printouts/mileage/mileage_entries.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(MileageEntries, AreAddedUpForEachVehicle) {
    const auto leg = [](const QString &vehicle, int kilometres) {
        return MileageEntry{.vehicle = vehicle, .kilometres = Money::fromInteger(kilometres)};
    };
    // The first two names differ only in letter case and must share one run, 10 + 5 = 15.
    const std::vector<MileageEntry> entries = {leg(u"WX 1 motocykl"_s, 10), leg(u"wx 1 motocykl"_s, 5),
                                               leg(u" pociąg  "_s, 300)};
    const auto runs = byVehicle(entries);
    ASSERT_EQ(runs.size(), 2);
    EXPECT_EQ(sumOf(runs[0]).kilometres, Money::fromInteger(15));
    EXPECT_EQ(sumOf(entries).kilometres, Money::fromInteger(315));
    EXPECT_TRUE(byVehicle({}).empty());
}
