// Fields for dates and times.

#include "forms/controls/date_time_picker.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace {

class Dates : public OnScreen {
protected:
    static TDateTime on(int year, int month, int day) { return encodeDate(year, month, day); }

    static void press(TRDateTimePicker &picker, Qt::Key key, int place) {
        // The part that is stepped depends on where the cursor stands, so it is placed anew before
        // each key.
        picker.setCursorPosition(place);
        QTest::keyClick(&picker, key);
    }
};

} // namespace

TEST_F(Dates, ThePartUnderTheCursorIsStepped) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    int changes = 0;
    picker.OnChange = [&](QObject &) { ++changes; };
    // In 15-03-2024 places 0 and 1 lie in the day, 3 in the month and 7 in the year.
    for (const auto &[place, key, expected] : {std::tuple(3, Qt::Key_Up, on(2024, 4, 15)),
                                               {7, Qt::Key_Up, on(2025, 3, 15)},
                                               {0, Qt::Key_Up, on(2024, 3, 16)},
                                               {1, Qt::Key_Down, on(2024, 3, 14)}}) {
        picker.SetDateTime(on(2024, 3, 15));
        press(picker, key, place);
        EXPECT_EQ(picker.DateTime(), expected) << place;
    }
    picker.SetDateTime(on(2024, 3, 31));
    press(picker, Qt::Key_Down, 4);
    // February 2024 has no 31st, so the day falls back to the last one of that month.
    EXPECT_EQ(picker.DateTime(), on(2024, 2, 29));
    // Four steps in the loop and one after it: setting the date from code is not counted.
    EXPECT_EQ(changes, 5);

    // Delete empties the whole field, not just the sign under the cursor.
    press(picker, Qt::Key_Delete, 0);
    EXPECT_EQ(picker.DateTime(), 0);
    picker.setCursorPosition(0);
    QTest::keyClicks(&picker, u"0503201"_s);
    EXPECT_EQ(picker.DateTime(), 0); // half typed
    QTest::keyClicks(&picker, u"9"_s);
    EXPECT_EQ(picker.DateTime(), on(2019, 3, 5));
    // To the 5 changes the Delete adds one and each of the eight digits another: 5 + 1 + 8 = 14.
    EXPECT_EQ(changes, 14);
}

TEST_F(Dates, WhoComesByTabStepsTheDay) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    picker.SetDateTime(on(2024, 3, 15));
    // Selecting everything leaves the cursor at the end, in the year, yet the day must be stepped,
    // and at the second key again.
    picker.selectAll();
    QTest::keyClick(&picker, Qt::Key_Up);
    QTest::keyClick(&picker, Qt::Key_Up);
    EXPECT_EQ(picker.DateTime(), on(2024, 3, 17));
    picker.CloseUp(); // selects the day
    QTest::keyClick(&picker, Qt::Key_Down);
    EXPECT_EQ(picker.DateTime(), on(2024, 3, 16));
}

TEST_F(Dates, WhatIsHalfTypedGoesWhenTheFieldIsLeft) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    picker.SetDateTime(on(2024, 3, 15));
    picker.setCursorPosition(0);
    // The digits overwrite 15-03 and give 31-02-2024. The picker keeps the old date meanwhile, and
    // on leaving it shows that date again and reports the one it refused.
    QTest::keyClicks(&picker, u"3102"_s);
    EXPECT_EQ(picker.DateTime(), on(2024, 3, 15)); // there is no 31 February, and nobody meant 31 March
    picker.clearFocus();
    EXPECT_EQ(picker.text(), dateToStr(on(2024, 3, 15)));
    EXPECT_TRUE(MainVar::mainLastError.startsWith(u"Nieprawidłowa data: 31-02-2024"_s))
        << MainVar::mainLastError.toStdString();
    picker.setCursorPosition(6);
    // The 1 replaces the first digit of 2024, and the year 1024 this makes is not taken over as a
    // value.
    QTest::keyClicks(&picker, u"1"_s); // on the way to 1999
    EXPECT_EQ(picker.DateTime(), on(2024, 3, 15));
    // Numbers that are no usable date, too large, negative or not a number, leave the field empty.
    for (const double other : {1e300, -5.0, std::nan("")}) { // from another program
        picker.SetDateTime(other);
        EXPECT_EQ(picker.DateTime(), 0);
    }
}

TEST_F(Dates, AnySignMayStandBetweenTheParts) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    // Days and months of one digit are allowed, so it is the sign that ends a part, and 1.4.2026
    // means the same as 01.04.2026.
    for (const QString &typed : {u"1.4.2026"_s, u"01/4/2026"_s, u"1-04-2026"_s, u"01.04.2026"_s}) {
        picker.SetDateTime(0);
        picker.setCursorPosition(0);
        QTest::keyClicks(&picker, typed);
        picker.clearFocus();
        EXPECT_EQ(picker.DateTime(), on(2026, 4, 1)) << typed.toStdString();
        // The focus is given back because the next round again ends its typing by taking it away.
        picker.setFocus();
    }
}

TEST_F(Dates, AnEmptyOneIsTypedFromItsBeginningWhereverItIsClicked) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    // The click lands well to the right of the first place, but in an empty field typing must
    // still begin with the day.
    QTest::mouseClick(&picker, Qt::LeftButton, {}, {70, 12});
    QTest::keyClicks(&picker, u"15032024"_s);
    EXPECT_EQ(picker.DateTime(), on(2024, 3, 15));
}

TEST_F(Dates, ATimeThatWasTakenAwayCanBeSetAgain) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>(nullptr, TRDateTimePicker::time));
    QTest::keyClick(&picker, Qt::Key_Delete);
    // An emptied time shows just its colon, and a new value must fill both sides of it again.
    EXPECT_EQ(picker.text(), u":");
    picker.SetDateTime(encodeTime(8, 0, 0));
    EXPECT_EQ(picker.text(), u"08:00");
}

TEST_F(Dates, AnHourBeforeHalfPastMidnightIsLateEvening) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>(nullptr, TRDateTimePicker::time));
    // An hour before 0:30 lies on the day before, and for day 0 the plain difference would be
    // negative, about -0.02. Both with and without a date the clock must go round to 23:30.
    for (const TDateTime day : {0.0, on(2024, 3, 15)}) {
        picker.SetDateTime(day + encodeTime(0, 30, 0));
        press(picker, Qt::Key_Down, 0);
        EXPECT_EQ(picker.text(), u"23:30");
    }
    // Place 3 is behind the colon, so the minutes are stepped.
    press(picker, Qt::Key_Up, 3);
    EXPECT_EQ(picker.text(), u"23:31");
    EXPECT_EQ(picker.width(), 54);
    EXPECT_EQ(picker.childAt(20, 12), nullptr); // nothing covers the time
}

TEST_F(Dates, TheHostShowsTheCalendar) {
    TRDateTimePicker &picker = shown(std::make_unique<TRDateTimePicker>());
    std::vector<qint64> asked;
    MainVar::MainFormHandle = registerWindow([&](int message, qint64 day, qint64 sender) {
        asked = {message, day, sender == asParameter(picker)};
        return 0;
    });
    // With Alt the arrow asks for the calendar instead of stepping the day.
    QTest::keyClick(&picker, Qt::Key_Down, Qt::AltModifier);
    // The field is empty, so today is sent as the day to begin with, along with the sender.
    EXPECT_EQ(asked, std::vector<qint64>({openCalendarMessage, qint64(today()), 1}));
    setTag(picker, beingModified);
    asked.clear();
    // A picker being modified doesn't ask the host for a calendar.
    picker.DropDown();
    EXPECT_TRUE(asked.empty());
    unregisterWindow(std::exchange(MainVar::MainFormHandle, 0));
}
