// Edits of the earlier windows over a table in memory.

#include "forms/house/data_edits.h"
#include "forms/on_table.h"
#include "foundation/main_var.h"

#include <QCalendarWidget>
#include <QDialog>
#include <QTimer>
#include <QToolButton>
#include <QWheelEvent>

using namespace Qt::StringLiterals;

namespace {

class HouseEdits : public OnTable {
protected:
    HouseEdits() {
        table.AddField(TFieldType::String, u"Imie"_s, 20);
        table.AddField(TFieldType::DateTime, u"Od"_s);
        openWithRow();
    }
    void setOd(TDateTime moment) {
        table.Edit();
        table[u"Od"].SetAsDateTime(moment);
        table.Post();
    }

    static constexpr TDateTime day = 38058, halfPastTwo = 14.5 / 24; // 12 March 2004
};

} // namespace

TEST_F(HouseEdits, AnEditMayBeginWithACapitalAndHandsItsKeysOn) {
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    edit.FirstLetterBig = true;
    type(edit, u"łucja");
    QTest::keyClick(&edit, Qt::Key_F5);
    EXPECT_EQ(edit.text(), u"Łucja");
    EXPECT_EQ(handedOn.back(), keyNumber(Qt::Key_F5));
    table.Post();
    EXPECT_EQ(table[u"Imie"].AsString(), u"Łucja");
}

TEST_F(HouseEdits, ADateEditHasItsOwnCalendar) {
    setOd(day);
    auto &edit = bound(new RDBDate(&window), u"Od"_s);
    EXPECT_EQ(edit.DateTime(), day);
    QTimer::singleShot(0, [&] {
        auto *const dialog = dynamic_cast<QDialog *>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->windowTitle(), u"Wybierz datę");
        auto &calendar = *dialog->findChild<QCalendarWidget *>();
        for (QToolButton *button : dialog->findChildren<QToolButton *>())
            if (button->toolTip() == u"Następny miesiąc")
                button->click();
        calendar.setSelectedDate({2004, calendar.monthShown(), 2});
        dialog->accept();
    });
    edit.DropDown();
    table.Post();
    EXPECT_EQ(table[u"Od"].AsDateTime(), day + 21); // 2 April

    QTest::keyClick(&edit, Qt::Key_PageDown);
    EXPECT_FALSE(edit.ReturnPressed);
    QTest::keyClick(&edit, Qt::Key_Return);
    EXPECT_TRUE(edit.ReturnPressed);
    EXPECT_EQ(handedOn, QList({keyNumber(Qt::Key_PageDown)}));
}

TEST_F(HouseEdits, APickerChangesTheDateAndLeavesTheTime) {
    auto &picker = bound(new TDBDateTimePicker(&window), u"Od"_s);
    EXPECT_EQ(picker.dateTime(), QDateTime({1899, 12, 30}, {0, 0, 1}));
    setOd(day + halfPastTwo);
    EXPECT_EQ(picker.dateTime(), QDateTime({2004, 3, 12}, {14, 30, 1}));
    picker.setSelectedSection(QDateTimeEdit::DaySection);
    QTest::keyClicks(&picker, u"1504"_s);
    EXPECT_EQ(picker.currentSection(), QDateTimeEdit::YearSection);
    QTest::keyClicks(&picker, u"x"_s);
    EXPECT_TRUE(table.Editing());
    table.Post();
    EXPECT_EQ(table[u"Od"].AsDateTime(), day + 34 + halfPastTwo); // 15 April
    picker.setSelectedSection(QDateTimeEdit::DaySection);
    QTest::keyClicks(&picker, u"5042004"_s); // no day has two digits that begin with 5
    EXPECT_EQ(picker.date(), QDate(2004, 4, 5));
    table.Cancel();
    QWheelEvent scrolling({}, picker.mapToGlobal(QPointF()), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&picker, &scrolling);
    EXPECT_FALSE(table.Editing());

    auto &clock = bound(new TDBDateTimePicker(&window, TDBDateTimePicker::dtkTime), u"Od"_s);
    clock.setTime({8, 0, 1});
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), day + 34 + 8.0 / 24, 1e-9);
    QTest::keyClick(&clock, Qt::Key_Delete);
    EXPECT_TRUE(table[u"Od"].IsNull());
}

TEST_F(HouseEdits, AClickChoosesThePartThatIsTyped) {
    setOd(day + halfPastTwo);
    auto &picker = bound(new TDBDateTimePicker(&window), u"Od"_s);
    QWidget &digits = *picker.findChild<QLineEdit *>();
    const auto clickAndType = [&](int letter, const QString &typed) {
        QPoint place(2, digits.height() / 2);
        place.rx() += picker.fontMetrics().horizontalAdvance(picker.text().left(letter));
        QTest::mouseClick(&digits, Qt::LeftButton, {}, place);
        QTest::keyClicks(&picker, typed);
    };
    clickAndType(1, u"25082006"_s);
    EXPECT_EQ(picker.date(), QDate(2006, 8, 25));
    clickAndType(1, u"1"_s); // and then people go on elsewhere
    clickAndType(4, u"111999"_s);
    EXPECT_EQ(picker.date(), QDate(1999, 11, 1));
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 1) + halfPastTwo, 1e-9);

    auto &edit = bound(new RDBDate(&window), u"Od"_s);
    edit.setCursorPosition(0);
    QTest::keyClicks(&edit, u"02"_s);
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 2) + halfPastTwo, 1e-9);
    auto &clock = bound(new TDBDateTimePicker(&window, TDBDateTimePicker::dtkTime), u"Od"_s);
    EXPECT_EQ(clock.text(), u"14:30");
    clock.setSelectedSection(QDateTimeEdit::HourSection);
    QTest::keyClicks(&clock, u"0815"_s);
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 2) + 8.25 / 24, 1e-9);
}

TEST_F(HouseEdits, AQuestionBeforeTheEditTakesTheKeyboardAlone) {
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    QLineEdit answer(&window);
    answer.show();
    table.BeforeEdit = [&](TDataSet &) { answer.setFocus(); };
    MainVar::mainLastError.clear();
    type(edit, u"E"_s);
    EXPECT_EQ(MainVar::mainLastError, u"");
    table.Post();
    EXPECT_EQ(table[u"Imie"].AsString(), u"E");
}

TEST_F(HouseEdits, WhatTheFieldRefusesIsNotForgottenByTheNextPost) {
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    table[u"Imie"].OnValidate = [](TField &entered) {
        if (entered.AsString() == u"?")
            throw Exception(u"Błędne imię"_s);
    };
    auto &next = bound(new RDBEdit(&window), u"Imie"_s);
    edit.setFocus();
    type(edit, u"?"_s);
    next.setFocus();
    EXPECT_TRUE(edit.hasFocus());
    EXPECT_EQ(edit.text(), u"?");
    EXPECT_THROW(table.Post(), Exception);
    EXPECT_THROW(table.Post(), Exception);
    QTest::keyClick(&edit, Qt::Key_Escape);
    table.Post();
    EXPECT_EQ(table[u"Imie"].AsString(), QString());
}

TEST_F(HouseEdits, AnEditShowsWordsForCodes) {
    table[u"Imie"].OnGetText = [](TField &code, QString &text, bool) {
        text = code.AsString() == u"K" ? u"kobieta"_s : u"mężczyzna"_s;
    };
    table[u"Imie"].OnSetText = [](TField &code, const QString &text) {
        code.SetAsString(text.left(1).toUpper());
    };
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    EXPECT_EQ(edit.text(), u"mężczyzna");
    edit.selectAll();
    type(edit, u"kobieta"_s);
    table.Post();
    EXPECT_EQ(table[u"Imie"].AsString(), u"K");
    EXPECT_EQ(edit.text(), u"kobieta");
}

TEST_F(HouseEdits, AWindowMayWatchADateThatIsStored) {
    auto &edit = bound(new RDBDate(&window), u"Od"_s);
    TDateTime heard = 0;
    edit.OnChange = [&](QObject &) { heard = edit.DateTime(); };
    QTest::keyClicks(&edit, u"12032004"_s);
    table.Post();
    EXPECT_EQ(heard, day);
    EXPECT_EQ(table[u"Od"].AsDateTime(), day);
}
