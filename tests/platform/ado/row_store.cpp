/*
 * Fills a store with 300 rows of numbers, texts and nulls, and reads them back only after the last
 * one is written, so that later rows could have damaged earlier ones.
 */
#include "platform/ado/row_store.h"

#include <QByteArray>

#include <gtest/gtest.h>

// Rows keep their values whatever their size: over a block's end, and larger than a block.
TEST(RowStore, KeepsNumbersTextsAndNulls) {
    ado::RowStore store(70);
    const QByteArray large(200'000, 'x');
    for (int row = 0; row < 300; ++row) {
        store.beginRow();
        // Columns 0 to 66 hold null where the number divides by 3, so 66 is null and 65 is not;
        // row 2 has 1935 in column 65. The real and two byte values fill 67 to 69.
        for (int column = 0; column < 67; ++column) {
            if (column % 3 == 0)
                store.putNull();
            else
                store.putInteger(qint64(row) * 1000 - column);
        }
        store.putReal(row / 8.0);
        store.putBytes(QByteArray::number(row));
        store.putBytes(row == 150 ? large : QByteArray());
        store.endRow();
    }
    ASSERT_EQ(store.rowCount(), 300);
    for (int row = 0; row < 300; ++row) {
        EXPECT_TRUE(store.isNull(row, 66));
        EXPECT_FALSE(store.isNull(row, 65));
        EXPECT_EQ(store.integer(row, 65), qint64(row) * 1000 - 65);
        EXPECT_EQ(store.real(row, 67), row / 8.0);
        EXPECT_EQ(store.bytes(row, 68), QByteArray::number(row));
        EXPECT_EQ(store.bytes(row, 69).size(), row == 150 ? large.size() : 0);
    }
}
