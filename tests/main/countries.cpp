#include "main/countries.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

// The places count: an older database is completed from the 199th on.
TEST(Countries, listIsWholeAndInOrder) {
    const auto &all = countries();
    ASSERT_EQ(all.size(), 246u);
    EXPECT_EQ(all[0].name, u"Albania"_s);
    EXPECT_EQ(all[198].code, u"BA"_s);
    EXPECT_EQ(all[245].name, u"Mariany Północne"_s);
    for (const Country &country : all)
        EXPECT_TRUE(country.name.size() > 0 && country.name.size() <= 40) << country.code.toStdString();
}
