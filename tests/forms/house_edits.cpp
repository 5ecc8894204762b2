// Edits of the earlier windows over a table in memory.

#include "forms/addons/control_values.h"
#include "forms/data/db_memo.h"
#include "forms/house/combo_boxes.h"
#include "forms/house/data_edits.h"
#include "forms/house/db_check_combo_edit.h"
#include "forms/house/db_date_time_picker.h"
#include "forms/on_table.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"

#include <QCalendarWidget>
#include <QDialog>
#include <QTimer>
#include <QToolButton>
#include <QWheelEvent>

using namespace Qt::StringLiterals;

namespace {

// Tests bind controls to the one row of this table, work them by key and mouse, and then compare
// what the control shows with what the field holds.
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
    // Parts count from 0, and each part before the last is two digits and a mark, so part * 3
    // characters stand to the left of the one wanted. For the year of 15-04-2025, part 2, that is
    // the width of "15-04-"; the 4 pixels put the click just inside.
    static void clickPart(TDBDateTimePicker &picker, int part) {
        QPoint place(4, picker.height() / 2);
        place.rx() += picker.fontMetrics().horizontalAdvance(picker.text().left(part * 3));
        QTest::mouseClick(&picker, Qt::LeftButton, {}, place);
    }

    // Whole numbers are days from 30 December 1899 and the fraction is a share of the day, so
    // 14:30 is 14.5 of 24 hours and the two can simply be added.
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
    // DropDown() returns only when its modal dialog has closed, so the steps that work the dialog
    // are queued first and run from its event loop.
    QTimer::singleShot(0, [&] {
        auto *const dialog = dynamic_cast<QDialog *>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->windowTitle(), u"Wybierz datę");
        auto &calendar = *dialog->findChild<QCalendarWidget *>();
        for (QToolButton *button : dialog->findChildren<QToolButton *>())
            if (button->toolTip() == u"Następny miesiąc")
                button->click();
        // The month is read from the page, so this is April only if the click above has turned it.
        // The 19 days left of March and 2 of April make the 21 expected below.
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
    // The picker's DateTime() lies one second past the field's value, even for an empty field,
    // which counts as day 0. The field itself gets no such second, so the date posted below is
    // compared exactly.
    constexpr double second = 1.0 / 86'400;
    EXPECT_EQ(picker.text(), u"30-12-1899");
    EXPECT_EQ(picker.DateTime(), second);
    setOd(day + halfPastTwo);
    EXPECT_EQ(picker.DateTime(), day + halfPastTwo + second);
    // Two digits fill the day and move on to the month, two more move on to the year, part 2. The
    // letter changes nothing and leaves the edit open. From 12 March, 19 days and then 15 make 34.
    QTest::keyClicks(&picker, u"1504"_s);
    EXPECT_EQ(picker.SelectedPart(), 2);
    QTest::keyClicks(&picker, u"x"_s);
    EXPECT_TRUE(table.Editing());
    table.Post();
    EXPECT_EQ(table[u"Od"].AsDateTime(), day + 34 + halfPastTwo); // 15 April
    picker.SelectPart(0);
    // The 5 is a whole day by itself, so 04 already goes to the month and 2004 to the year.
    QTest::keyClicks(&picker, u"5042004"_s); // no day has two digits that begin with 5
    EXPECT_EQ(picker.text(), u"05-04-2004");
    table.Cancel();
    // This one notch of the wheel comes after the cancel, so an edit found afterwards could only
    // have been begun by scrolling.
    QWheelEvent scrolling({}, picker.mapToGlobal(QPointF()), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&picker, &scrolling);
    EXPECT_FALSE(table.Editing());

    auto &clock = bound(new TDBDateTimePicker(&window, TDBDateTimePicker::dtkTime), u"Od"_s);
    QTest::keyClicks(&clock, u"0800"_s);
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), day + 34 + 8.0 / 24, 1e-9);
    QTest::keyClick(&clock, Qt::Key_Delete);
    EXPECT_TRUE(table[u"Od"].IsNull());
}

// Typing part by part passes through dates that don't exist. The picker has to wait until the
// parts together make a date, and fall back to the stored one if they don't.
TEST_F(HouseEdits, WhatIsTypedThroughAPickerCountsOnceADateStandsThere) {
    auto &picker = bound(new TDBDateTimePicker(&window), u"Od"_s);
    // Plays one case: stores the first date, or null for an empty text, clicks the part to begin
    // with, types, moves the keyboard away and returns what the field holds. Nothing is posted
    // after the typing, so the value must be in the row once the picker is left.
    const auto stored = [&](const QString &from, const QString &typed, int part = 0) {
        setOd(from.isEmpty() ? 0 : strToDate(from) + halfPastTwo);
        if (from.isEmpty()) {
            table.Edit();
            table[u"Od"].SetValue({});
            table.Post();
        }
        QLineEdit next(&window);
        next.show();
        picker.setFocus();
        clickPart(picker, part);
        // Digits are typed as they are, < is Backspace, and d, m or another letter clicks the day,
        // month or year. So 02d28, begun in the month, types 02, clicks the day and types 28.
        for (const QChar key : typed)
            if (key.isDigit())
                QTest::keyClick(&picker, key.toLatin1());
            else if (key == u'<')
                QTest::keyClick(&picker, Qt::Key_Backspace);
            else
                clickPart(picker, key == u'd' ? 0 : key == u'm' ? 1 : 2);
        next.setFocus();
        EXPECT_EQ(picker.hasFocus(), false);
        const QString date = table[u"Od"].IsNull() ? QString() : dateToStr(table[u"Od"].AsDateTime());
        EXPECT_EQ(picker.text(), date.isEmpty() ? u"30-12-1899"_s : QString(date).replace(u'.', u'-'));
        return QString(date).replace(u'.', u'-');
    };
    // The part comes last so that cases beginning with the day can leave it out. In 02d28 February
    // meets the old day 31, which is no date until 28 is typed. In 31052026<5 Backspace takes back
    // the 6 alone and the year ends as 2025. In 3102 the 31 would suit March, but isn't kept when
    // the month typed after it doesn't fit.
    const struct {
        QString from, typed, result;
        int part = 0;
    } cases[] = {
        {u"15-04-2025"_s, u"31052025"_s, u"31-05-2025"_s},
        {u"15-04-2025"_s, u"29022024"_s, u"29-02-2024"_s},
        {u"29-02-2024"_s, u"2025"_s, u"29-02-2024"_s, 2},       // there is none in 2025
        {u"31-05-2025"_s, u"02d28"_s, u"28-02-2025"_s, 1},      // the month first
        {u"15-04-2025"_s, u"31m05"_s, u"31-05-2025"_s},         // with a click between
        {u"28-02-2025"_s, u"2024d29"_s, u"29-02-2024"_s, 2},    // the year first
        {u"15-04-2025"_s, u"31042025"_s, u"15-04-2025"_s},      // no such day
        {u"15-03-2025"_s, u"3102"_s, u"15-03-2025"_s},          // nor one of March
        {u"15-04-2025"_s, u"3105"_s, u"31-05-2025"_s},          // left half-way
        {u"15-04-2025"_s, u"310520"_s, u"15-04-2025"_s},        // within the year
        {u"15-04-2025"_s, u"32<<15052025"_s, u"15-05-2025"_s},  // 2 was refused
        {u"15-04-2025"_s, u"30<<<31052025"_s, u"31-05-2025"_s}, // back into the day
        {u"15-04-2025"_s, u"31052026<5"_s, u"31-05-2025"_s},    //
        {u"15-04-2025"_s, u"01011600"_s, u"15-04-2025"_s},      // the server has no such year
        {{}, u"31052025"_s, u"31-05-2025"_s},                   //
        {{}, u"3105"_s, {}},                                    // of no year
    };
    // One picker plays all the cases in turn, so digits left over from one would spoil the next.
    for (const auto &[from, typed, result, part] : cases)
        EXPECT_EQ(stored(from, typed, part), result) << from.toStdString() << " " << typed.toStdString();
}

TEST_F(HouseEdits, AClickChoosesThePartThatIsTyped) {
    setOd(day + halfPastTwo);
    auto &picker = bound(new TDBDateTimePicker(&window), u"Od"_s);
    clickPart(picker, 1);
    QTest::keyClicks(&picker, u"111999"_s);
    EXPECT_EQ(picker.text(), u"12-11-1999");
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 12) + halfPastTwo, 1e-9);
    // Nothing is posted between the steps, so each starts from the last one, and the Escape below
    // has to undo all three.
    for (const auto &[key, part, shown] : {std::tuple(Qt::Key_Up, 0, u"13-11-1999"),
                                           {Qt::Key_Down, 1, u"13-10-1999"},
                                           {Qt::Key_Up, 2, u"13-10-2000"}}) {
        clickPart(picker, part);
        QTest::keyClick(&picker, key);
        EXPECT_EQ(picker.text(), shown);
    }
    QTest::keyClick(&picker, Qt::Key_Escape);
    EXPECT_EQ(picker.text(), u"12-11-1999");

    auto &edit = bound(new RDBDate(&window), u"Od"_s);
    // From the first place, 02 writes over the day 12 instead of going in before it. The time has
    // to stay 14:30.
    edit.setCursorPosition(0);
    QTest::keyClicks(&edit, u"02"_s);
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 2) + halfPastTwo, 1e-9);
    auto &clock = bound(new TDBDateTimePicker(&window, TDBDateTimePicker::dtkTime), u"Od"_s);
    EXPECT_EQ(clock.text(), u"14:30");
    clickPart(clock, 0);
    QTest::keyClicks(&clock, u"0815"_s);
    table.Post();
    EXPECT_NEAR(table[u"Od"].AsDateTime(), encodeDate(1999, 11, 2) + 8.25 / 24, 1e-9);
}

// As an add-on does.
TEST_F(HouseEdits, TheRowTakesWhatAnotherProgramGivesItsControls) {
    setOd(day + halfPastTwo);
    // Date and name come back in one text, so a control that spoils the field beside its own fails
    // too.
    const auto stored = [this](QWidget &control) {
        enterIntoRow(control);
        table.Post();
        return toQDate(table[u"Od"].AsDateTime()).toString(u"dd-MM-yyyy ") + table[u"Imie"].AsString();
    };
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    setTextOfControl(edit, u"Ewa"_s);
    EXPECT_EQ(stored(edit), u"12-03-2004 Ewa");
    auto &names = bound(new RDBComboBox(&window), u"Imie"_s);
    names.SetItems({u"Anna"_s, u"Ewa"_s});
    setTextOfControl(names, u"Anna"_s);
    EXPECT_EQ(stored(names), u"12-03-2004 Anna");
    auto &picker = bound(new TDBDateTimePicker(&window), u"Od"_s);
    setTextOfControl(picker, u"15-04-2025"_s);
    EXPECT_EQ(integerOfControl(picker), int(encodeDate(2025, 4, 15)));
    EXPECT_EQ(stored(picker), u"15-04-2025 Anna");
    setTextOfControl(picker, u"31-02-2025"_s); // no date: nothing changes
    EXPECT_EQ(stored(picker), u"15-04-2025 Anna");
    // Only the date of this text is taken: the check on the time further down finds 14:30 and not
    // 08:00.
    setTextOfControl(picker, u"16-04-2025 08:00"_s);
    EXPECT_EQ(stored(picker), u"16-04-2025 Anna");
    auto &date = bound(new RDBDate(&window), u"Od"_s);
    setIntegerOfControl(date, int(day));
    EXPECT_EQ(stored(date), u"12-03-2004 Anna");
    EXPECT_NEAR(timeOf(table[u"Od"].AsDateTime()), halfPastTwo, 1e-9);

    auto &options = bound(new TRDBCheckComboEdit(&window), u"Imie"_s);
    options.ListaItems = {u"Emerytalne"_s, u"Rentowe"_s, u"Chorobowe"_s};
    options.ListaChars = {u"A"_s, u"B"_s, u"C"_s};
    // Case doesn't matter, and the letters are stored in the order of ListaChars, so ca becomes
    // AC.
    setTextOfControl(options, u"ca"_s);
    EXPECT_EQ(stored(options), u"12-03-2004 AC");
    options.VirtualClick(); // the list has the keyboard, and the last word at the post
    setTextOfControl(options, u"B"_s);
    EXPECT_EQ(stored(options), u"12-03-2004 B");

    auto &memo = bound(new TDBMemo(&window), u"Imie"_s);
    setTextOfControl(memo, u"Jan"_s);
    EXPECT_EQ(stored(memo), u"12-03-2004 Jan");
    memo.FDataLink.SetReadOnly(true);
    setTextOfControl(memo, u"Piotr"_s);
    EXPECT_EQ(memo.toPlainText(), u"Jan");
    EXPECT_FALSE(table.Editing());
}

// Reading the place in the list and setting the same number again mustn't change the row. Ewa is
// at place 1, counted from 0. Łucja isn't in the list and reads as -1, and giving back -1, or 99,
// keeps the text.
TEST_F(HouseEdits, AnotherProgramMayGiveBackWhatItHasRead) {
    auto &names = bound(new RDBComboBox(&window), u"Imie"_s);
    names.SetItems({u"Anna"_s, u"Ewa"_s});
    for (const auto &[text, place] : {std::pair(u"Ewa"_s, 1), {u"Łucja"_s, -1}}) {
        table.Edit();
        table[u"Imie"].SetAsString(text);
        table.Post();
        EXPECT_EQ(integerOfControl(names), place);
        for (const int given : {place, 99}) { // the list has no such place
            setIntegerOfControl(names, given);
            enterIntoRow(names);
            table.Post();
            EXPECT_EQ(table[u"Imie"].AsString(), text) << given;
        }
    }
    setIntegerOfControl(names, 0);
    type(*names.lineEdit(), u"x"_s);
    EXPECT_EQ(integerOfControl(names), -1);
    table.Cancel();
}

TEST_F(HouseEdits, AQuestionBeforeTheEditTakesTheKeyboardAlone) {
    auto &edit = bound(new RDBEdit(&window), u"Imie"_s);
    QLineEdit answer(&window);
    answer.show();
    // This runs at the first key, before the table is in edit, so the control loses the keyboard
    // in the middle of its own key. The letter still has to arrive, and without an error.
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
    // The second post is the one that matters: had the first refusal dropped the text, it would
    // pass with the old name. Escape gives the text up, and then the post succeeds with the field
    // still empty.
    EXPECT_THROW(table.Post(), Exception);
    EXPECT_THROW(table.Post(), Exception);
    QTest::keyClick(&edit, Qt::Key_Escape);
    table.Post();
    EXPECT_EQ(table[u"Imie"].AsString(), QString());
}

TEST_F(HouseEdits, AnEditShowsWordsForCodes) {
    // Whatever isn't K reads as mężczyzna, the empty field of the new row too, hence the first
    // check below. On the way back the first letter, raised, is the code: kobieta becomes K.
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
