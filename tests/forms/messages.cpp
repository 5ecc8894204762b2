// What a desktop program shows of messages and of long work.

#include "foundation/messages.h"
#include "forms/messages/install_windows.h"
#include "forms/messages/progress_form.h"
#include "forms/messages/switchable_warning.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "foundation/progress.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "printouts/printout.h"
#include "support/page_text.h"

#include <QScopedValueRollback>
#include <QScreen>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

// Runs message calls with real windows and plays the user who closes them. A message call blocks
// until its window is answered, so each test first queues the answer with `next` and then makes
// the call, whose own event loop runs the queued step. The windows are installed after the session
// is set up and removed before it is torn down. Where a test queues no answer, it expects that no
// window opens.
class ShownMessages : public Session {
protected:
    void SetUp() override {
        Session::SetUp();
        installWindows();
    }
    void TearDown() override {
        removeWindows();
        Session::TearDown();
    }

    // What the user does with the window that the next call opens.
    static void next(const std::function<void(QWidget &)> &use) {
        // A zero timer fires only when an event loop turns, here the one of the modal window.
        // `use` is captured by value because `next` has returned by then; what `use` itself refers
        // to must live until the window is closed.
        QTimer::singleShot(0, [use] {
            QWidget *const shown = QApplication::activeModalWidget();
            ASSERT_TRUE(shown);
            use(*shown);
        });
    }
    static void answer(QWidget &window, Qt::Key key) {
        // The key goes to the child that has the focus, as a real key press would, and to the
        // window itself if no child has it.
        QWidget *const focused = window.focusWidget();
        QTest::keyClick(focused ? focused : &window, key);
    }
    static QStringList buttonsOf(const QWidget &window) {
        QStringList captions;
        for (const auto *button : window.findChildren<TRButton *>())
            if (button->isVisible())
                captions += button->text();
        return captions;
    }
};

} // namespace

TEST_F(ShownMessages, AQuestionIsAnsweredByItsDefaultButton) {
    QStringList buttons;
    QString shown;
    QPoint fromMiddle;
    next([&](QWidget &window) {
        fromMiddle = window.geometry().center() - window.screen()->availableGeometry().center();
        buttons = buttonsOf(window);
        shown = window.findChildren<QLabel *>().back()->text();
        answer(window, Qt::Key_Return);
    });
    // The default is combined with the set of buttons as a flag. Return presses No here, although
    // Yes comes first in the question.
    EXPECT_EQ(Confirm(u"Usunąć <wszystko>?"_s, buttonsYesNoCancel | defaultNo), answerNo);
    EXPECT_EQ(buttons.size(), 3);
    EXPECT_LE(fromMiddle.manhattanLength(), 60); // with room for the frame
    EXPECT_EQ(shown, u"Usunąć <wszystko>?");

    // Escape means Cancel where the question offers it, and No where only Yes and No are offered.
    for (const auto &[choice, given] :
         {std::pair(buttonsYesNoCancel, answerCancel), std::pair(buttonsYesNo, answerNo)}) {
        next([](QWidget &window) { answer(window, Qt::Key_Escape); });
        EXPECT_EQ(Confirm(u"Wprowadzić zmiany?"_s, choice), given);
    }

    // With the windows removed the call returns the default of the question at once, which is why
    // nothing is queued for it. `TearDown` removes them a second time, so a repeated removal has
    // to be harmless.
    removeWindows();
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNoCancel | defaultCancel), answerCancel);
}

TEST_F(ShownMessages, AFailureIsToldWhenTheDatabaseHasFailed) {
    // The message must come up although these two tables can no longer be read.
    for (const QStringView table : {u"V_CONTROLS", u"LABELINIT"})
        ExecQuery(u"DROP TABLE %1"_s.arg(table), true, 60);
    QString shown;
    next([&](QWidget &window) {
        shown = window.findChildren<QLabel *>().back()->text();
        answer(window, Qt::Key_Return);
    });
    // `shielded` catches the exception, shows its text and reports the failure by returning false.
    EXPECT_FALSE(shielded([] { throw Exception(u"Brak serwera"_s); }));
    EXPECT_EQ(shown, u"Brak serwera");
}

TEST_F(ShownMessages, AQuestionMayNameItsAnswers) {
    QStringList buttons;
    const auto ask = [&] {
        next([&](QWidget &window) {
            buttons = buttonsOf(window);
            answer(window, Qt::Key_Return);
        });
        // Only Yes gets a name of its own, so No keeps its usual caption. The second `ask` shows
        // that the given Polish name gives way to "&Yes" when the language is English.
        Confirm(u"Brak połączenia"_s, buttonsYesNo, false, {.Yes = u"Ponów"_s});
    };
    ask();
    EXPECT_EQ(buttons, QStringList({u"Ponów"_s, u"&Nie"_s}));
    // The cast gives both arguments the type quint8, as the template deduces a single type from
    // them.
    const QScopedValueRollback english(MainVar::mainLanguageIde, quint8(1));
    ask();
    EXPECT_EQ(buttons, QStringList({u"&Yes"_s, u"&No"_s}));
}

TEST_F(ShownMessages, AnErrorThatPeopleSawStandsInTheUserLog) {
    next([](QWidget &window) { answer(window, Qt::Key_Return); });
    ErrorMsg(u"Brak danych\r\nw oknie"_s);
    const auto rows = ParseSQL(u"SELECT [VALUE] FROM USERLOG WHERE [TITLE]='Error Message'"_s, true, 60);
    ASSERT_EQ(rows->RecordCount(), 1);
    // The line break inside the message is stored as one space, so the text stays on one line of
    // the entry; the break that follows it ends that line.
    EXPECT_TRUE(rows->FieldByName(u"VALUE").AsString().contains(u"Message%Brak danych w oknie\r\n"));
}

TEST_F(ShownMessages, AWarningThatWasSwitchedOffDoesNotComeAgain) {
    // The fourth argument is Yes, while the test answers No. A second result of No can therefore
    // come only from the remembered answer.
    const auto ask = [] { return CondWarnMsg(33, u"Brak PESEL"_s, cwUserIni, answerYes, cwmConfirm); };
    next([](QWidget &window) {
        window.findChild<QCheckBox *>()->setChecked(true);
        window.findChildren<TRButton *>().back()->click(); // no
    });
    EXPECT_EQ(ask(), answerNo);
    EXPECT_EQ(ask(), answerNo); // opens no window, as nobody would close it
}

TEST_F(ShownMessages, LongWorkTellsHowFarItIsAndMayBeBroken) {
    BeginStripe(1, 200, u"Przeliczanie"_s, false, false, prgBreakEnable, u"Kowalska"_s);
    auto &form = dynamic_cast<TProgress &>(*progressWindow());
    // A stripe begun inside another must leave the outer one as it was: its single step adds
    // nothing to the outer count, and the outer title is back at the end. The 100 outer steps of
    // 200 then give 50%.
    BeginStripe(1, 5, u"W środku"_s);
    GoStripe();
    EndStripe();
    for (int step = 0; step < 100; ++step)
        GoStripe(u"Nowak"_s);
    EXPECT_EQ(form.lblProc.text(), u"50%");
    EXPECT_EQ(form.windowTitle(), u"Przeliczanie");
    EXPECT_FALSE(isWorkBroken());

    QString question;
    next([&](QWidget &window) {
        question = window.findChildren<QLabel *>().back()->text();
        answer(window, Qt::Key_Return);
    });
    // The click opens a question and returns only after it is answered, so the answer is queued
    // above. Return accepts the default, which here means to break the work.
    form.BreakBtn.click();
    EXPECT_EQ(question, u"Przerwać operację?");
    EXPECT_TRUE(isWorkBroken());
    // `form` refers to the window that this call takes away, so it must not be used below.
    EndStripe();
    EXPECT_EQ(progressWindow(), nullptr);
}

TEST_F(ShownMessages, WorkOnATableSaysWhetherItMayBeBroken) {
    for (const auto &[setting, mayBeBroken] : {std::pair(prgBreakEnable, true), {prgBreakDisable, false}}) {
        DM->UserT->BeginStripe(1, 5, true, setting, u"Krok"_s, u"Praca"_s);
        EXPECT_EQ(dynamic_cast<TProgress &>(*progressWindow()).BreakBtn.isEnabled(), mayBeBroken);
        DM->UserT->EndStripe();
    }
}

TEST_F(ShownMessages, WorkThatCollectsReportsIsHeldUpByForcedOnesAlone) {
    const QScopedValueRollback collects(MainVar::mainUserCommLog, true);
    BeginStripe(1, 2, u"Wprowadzanie"_s);
    // While reports are collected, the question returns Yes without a window, even though its
    // default is No.
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNo | defaultNo), answerYes); // nobody would answer a window
    EXPECT_EQ(CondWarnMsg(33, u"Brak PESEL"_s, cwUserIni, answerNo, cwmConfirm), answerYes);
    next([](QWidget &window) { answer(window, Qt::Key_Return); });
    // The last argument forces the window open in spite of the collecting, and Return then gives
    // the default, No.
    EXPECT_EQ(Confirm(u"Usunąć?"_s, buttonsYesNo | defaultNo, true), answerNo);
    EndStripe();
}

TEST_F(ShownMessages, ReportsOfLongWorkAreCollectedAndPrinted) {
    MainVar::mainUserCommLog = true;
    BeginStripe(1, 2, u"Wprowadzanie"_s, false, false, prgBreakEnable, u"Kowalska"_s);
    WarningMsg(u"<błędna wartość>"_s);
    GoStripe();
    // One step of two is only half of the work; ending the stripe brings it to 100%. The window
    // stays open because it holds a collected report, whereas work without reports leaves no
    // window behind.
    EndStripe();
    auto *const form = dynamic_cast<TProgress *>(progressWindow());
    ASSERT_TRUE(form && form->isVisible());
    EXPECT_EQ(form->lblProc.text(), u"100%");
    for (TRButton *button : form->findChildren<TRButton *>())
        if (button->text() == u"&Drukuj")
            button->click();
    const QString page = pageIn(temporaryPage(u"_rl"_s, 0, 1));
    // The page is HTML, so the angle brackets of the message have to be escaped, or the text would
    // be taken for a tag.
    EXPECT_TRUE(page.contains(u"&lt;błędna wartość&gt;"));
    EXPECT_TRUE(page.contains(u"OSTRZEŻENIE"));
    MainVar::mainUserCommLog = false;
}
