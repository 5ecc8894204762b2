/*
 * Pins ChangeLuminance to a table of colors: luminance 0 gives black, 240 white, and at 120 the
 * color 0x0000FF stays as it is, while 60 darkens it to 0x000080.
 */
#include "foundation/my_lib_system.h"

#include <gtest/gtest.h>

TEST(Luminance, HueAndSaturationStay) {
    const struct {
        int color, luminance, changed;
    } cases[] = {
        {0x0000FF, 120, 0x0000FF}, {0x0000FF, 60, 0x000080},  {0x0000FF, 180, 0x8080FF},
        {0x804020, 240, 0xFFFFFF}, {0x804020, 0, 0x000000},   {0x000000, 120, 0x808080},
        {0x804020, 120, 0xCC6633}, {0xFFFFFF, 300, 0xFFFFFF},
    };
    for (const auto &[color, luminance, changed] : cases)
        EXPECT_EQ(ChangeLuminance(color, luminance), changed)
            << std::hex << color << " at " << std::dec << luminance;
}
