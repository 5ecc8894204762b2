/*
 * Stored dates read as day-month-year and times by the 24-hour clock, so month 31 and hour 24 have
 * to throw and are neither swapped nor rolled over.
 */
#include "foundation/dates/fixed_dates.h"

#include "platform/system/exception.h"

#include <gtest/gtest.h>

TEST(FixedDates, ReadStoredTextsWhateverTheRegion) {
    EXPECT_EQ(FixedStrToDate(u"31-12-2024"), encodeDate(2024, 12, 31));
    EXPECT_EQ(FixedStrToTime(u"23:59:59"), encodeTime(23, 59, 59));
    EXPECT_THROW(FixedStrToDate(u"12-31-2024"), Exception);
    EXPECT_THROW(FixedStrToTime(u"24:00:00"), Exception);
}
