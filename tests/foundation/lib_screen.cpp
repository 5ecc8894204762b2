/*
 * Checks the scaling of sizes, the numbers for key states and the path of start-up messages.
 * SplashInfo is tested with one registered window in both roles, so the message number tells which
 * way the text went.
 */
#include "foundation/lib_screen.h"

#include "foundation/main_var.h"
#include "platform/system/window_messages.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

TEST(LibScreen, ScalesUpwards) {
    EXPECT_EQ(Lib::Spp(10), 10);
    // A size grows by 120/96, so 10 gives 12.5 and is rounded up.
    const QScopedValueRollback screen(MainVar::mainPixelsPerInch, 120);
    EXPECT_EQ(Lib::Spp(10), 13); // 12.5
}

TEST(LibScreen, KeyStates) {
    // The expected sum follows the order of the flags: shift 2, alt 64, ctrl 4.
    EXPECT_EQ(Lib::ShiftStateToInteger(ssShift | ssAlt | ssCtrl), 2 + 64 + 4);
    EXPECT_EQ(Lib::ShiftStateToInteger(ssMiddle | ssDouble), 32);
}

TEST(LibScreen, TellsTheStartToTheWindowThatShowsIt) {
    int received = 0;
    const int window = registerWindow([&](int message, int, int) { return received = message; });
    const QScopedValueRollback main(MainVar::MainFormHandle, window);
    SplashInfo(u"a"_s);
    EXPECT_EQ(received, 0) << "no start-up window and nothing in progress";

    // A caption means that something is in progress, so the main window is told with message 1116.
    const QScopedValueRollback progress(MainVar::ProgresCaption, u"Otwieranie bazy danych"_s);
    SplashInfo(u"b"_s);
    EXPECT_EQ(received, 1116);
    EXPECT_EQ(MainVar::mainProgres.Text, u"b"_s);

    // The caption is still set here, so the start-up window takes precedence over the main one.
    const QScopedValueRollback splash(MainVar::SplashFormHandle, window);
    SplashInfo(u"c"_s);
    EXPECT_EQ(received, 1073);
    EXPECT_EQ(MainVar::SplashText, u"c"_s);
    // The handler refers to a local variable and must not outlive the test.
    unregisterWindow(window);
}
