#include "foundation/pictures/bitmap_copy.h"

#include <gtest/gtest.h>

namespace {

constexpr int side = 10;

// Each pixel has a value of its own, as far as its bits allow.
Bitmap checkered(int bits, int seed) {
    Bitmap bitmap{.width = side, .height = side, .bitsPerPixel = bits, .palette = {}, .rows = {}};
    for (qsizetype i = 0; i < bitmap.rowSize() * side; ++i)
        bitmap.rows.append(char(i * 7 + seed));
    return bitmap;
}

int pixel(const Bitmap &bitmap, int x, int y) { // of at most 8 bits
    const int at = x * bitmap.bitsPerPixel;
    const uint byte = quint8(bitmap.rows[y * bitmap.rowSize() + at / 8]);
    return int(byte >> (8 - at % 8 - bitmap.bitsPerPixel) & ((1u << bitmap.bitsPerPixel) - 1));
}

} // namespace

TEST(BitmapCopy, ChangesTheRectangleAndNothingElse) {
    for (const int bits : {1, 4, 8}) {
        const Bitmap source = checkered(bits, 3), before = checkered(bits, 90);
        Bitmap target = before;
        BitmapCopyEx(target, source, 3, 2, 6, 4, 1, 5, CopyMode::sourceInvert);
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const bool inside = x >= 3 && x < 9 && y >= 2 && y < 6;
                EXPECT_EQ(pixel(target, x, y),
                          pixel(before, x, y) ^ (inside ? pixel(source, x - 2, y + 3) : 0))
                    << bits << " bits, " << x << ", " << y;
            }
    }
}

TEST(BitmapCopy, KeepsToBothBitmaps) {
    const Bitmap source = checkered(24, 3), before = checkered(24, 90);
    Bitmap target = before;
    BitmapCopyEx(target, source, -1, 0, side, side, 0, 0, CopyMode::source);
    BitmapCopyEx(target, source, 0, 0, side, -1, 0, 0, CopyMode::source);
    BitmapCopyEx(target, source, side, 0, side, side, 0, 0, CopyMode::source);
    EXPECT_EQ(target, before);
    BitmapCopyEx(target, source, 0, 0, side, side, -8, 9, CopyMode::source);
    EXPECT_EQ(colorAt(target, 8, 0), colorAt(source, 0, 9));
    EXPECT_EQ(colorAt(target, 7, 0), colorAt(before, 7, 0));
    EXPECT_EQ(colorAt(target, 8, 1), colorAt(before, 8, 1));
    BitmapCopyEx(target, source, 0, 0, 2 * side, 2 * side, 0, 0, CopyMode::source);
    EXPECT_EQ(colorAt(target, side - 1, side - 1), colorAt(source, side - 1, side - 1));
}

TEST(BitmapCopy, ScrollsABitmapWithinItself) {
    const Bitmap before = checkered(8, 3);
    Bitmap bitmap = before;
    BitmapCopyEx(bitmap, bitmap, 0, 1, side, side - 1, 0, 0, CopyMode::source);
    for (int y = 1; y < side; ++y)
        EXPECT_EQ(pixel(bitmap, 4, y), pixel(before, 4, y - 1));
}
