#include "platform/system/window_messages.h"

#include <gtest/gtest.h>

TEST(WindowMessages, ReachTheirWindowOnly) {
    int self = 0;
    self = registerWindow([&](int message, qint64 wParam, qint64 lParam) {
        unregisterWindow(self); // a window may close itself on a message
        return message + wParam * 10 + lParam * 100;
    });
    const int other = registerWindow([](int, qint64, qint64) { return 7; });
    EXPECT_EQ(QByteArray::number(self).size(), 7); // ends names behind another number
    EXPECT_EQ(sendWindowMessage(self, 1, 2, 3), 321);
    EXPECT_EQ(sendWindowMessage(self, 1), 0);
    EXPECT_EQ(sendWindowMessage(0, 1), 0);
    EXPECT_EQ(sendWindowMessage(other, 1), 7);
    unregisterWindow(other);
}
