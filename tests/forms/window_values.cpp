// A window's values as a text, and its place in the host's main window.

#include "forms/addons/control_parameters.h"
#include "forms/controls/date_time_picker.h"
#include "forms/embedding.h"
#include "forms/house/data_edits.h"
#include "forms/messages/message_form.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

using WindowValues = OnScreen;

TEST_F(WindowValues, AreGivenBackFromTheirText) {
    QCheckBox active(&window);
    QLineEdit from(&window), dateFrom(&window);
    active.setObjectName(u"Aktywny"_s);
    dateFrom.setObjectName(u"DataOd"_s);
    from.setObjectName(u"Od"_s);
    active.setChecked(true);
    dateFrom.setText(u"a;b"_s);
    from.setText(u"x=1"_s);
    const QString stored = GetControlParams(window);
    EXPECT_EQ(stored, u"Aktywny=-1;Od=x=1;DataOd=a\u0163b;");
    active.setChecked(false);
    from.clear();
    dateFrom.clear();
    SetControlParams(window, stored);
    EXPECT_TRUE(active.isChecked());
    EXPECT_EQ(dateFrom.text(), u"a;b");
    EXPECT_EQ(from.text(), u"x=1");

    SetControlParams(window, u"DataOd=2;Aktywny=maybe;"_s);
    EXPECT_EQ(from.text(), u""); // not the value of "DataOd"
    EXPECT_TRUE(active.isChecked());
}

TEST_F(WindowValues, BelongToTheWindowItself) {
    QDialog question(&window);
    QLineEdit answer(&question);
    answer.setObjectName(u"Odpowiedz"_s);
    QComboBox plain(&window);
    plain.setEditable(true); // has an edit within
    QLineEdit password(&window);
    password.setObjectName(u"Haslo"_s);
    password.setEchoMode(QLineEdit::Password);
    password.setText(u"tajne"_s); // nothing for a text that others keep
    TRDateTimePicker time(&window, TRDateTimePicker::time);
    time.setObjectName(u"Godzina"_s);
    time.SetDateTime(encodeTime(8, 30, 0));
    RDBEdit name(&window);
    name.setObjectName(u"Imie"_s); // belongs to a row
    const QString stored = GetControlParams(window);
    EXPECT_EQ(stored, u"Godzina=%1;"_s.arg(dateToStr(0)));
    SetControlParams(window, stored);
    EXPECT_EQ(time.text(), u"08:30"); // only the day was stored
}

TEST_F(WindowValues, StoredDatesFollowTheCalendar) {
    const auto on = [](int year, int month, int day) { return encodeDate(year, month, day); };
    const TDateTime january = on(2025, 1, 15), december = on(2024, 12, 15);
    for (const auto &[text, today, date] : {std::tuple(u"01.MM.YYYY"_s, january, on(2025, 1, 1)),
                                            {u"LD.MM.YYYY"_s, on(2024, 2, 3), on(2024, 2, 29)},
                                            {u"01.PM.YYYY"_s, january, on(2024, 12, 1)},
                                            {u"ld.nm.yyyy"_s, december, on(2025, 1, 31)},
                                            {u"05-03-2019"_s, january, on(2019, 3, 5)}})
        EXPECT_EQ(dateByTemplate(text, today), date) << text.toStdString();
    EXPECT_EQ(dateByTemplate(u"LD.03.YYYY"_s, january), std::nullopt); // no month is named
}

TEST_F(WindowValues, AFormOutsideTheHostsWindowIsNotSeen) {
    const QScopedValueRollback mode(Embedding::mainMDIMode, true);
    const QScopedValueRollback<std::array<int, 13>> values(
        Embedding::mainMDIValue, {800, 300, 1000, 500, 250, 700, 60, 30, 0, 8, 8, 5, 5});
    struct Inner : TXForm {
        Inner() : TXForm(u"frmInner"_s) { MDIForm = true; }
    };
    const auto form = TXForm::Create<Inner>();
    form->show();
    form->setGeometry(5, 111, 200, 100);
    EXPECT_EQ(form->mask().boundingRect(), QRect(100, 0, 100, 100));
    form->setGeometry(5000, 111, 200, 100);
    EXPECT_FALSE(form->mask().isEmpty());
    EXPECT_FALSE(form->mask().intersects(form->rect()));

    form->showMaximized();
    QApplication::processEvents();
    EXPECT_EQ(form->geometry(), QRect(97, 72, 991, 640));
    EXPECT_EQ(form->mask().boundingRect(), QRect(8, 39, 983, 601)); // the area, from the form's corner
}

TEST_F(WindowValues, AQuestionStandsOverTheHostsWindow) {
    const QScopedValueRollback mode(Embedding::mainMDIMode, true);
    struct Plain : TXForm {
        explicit Plain(const QString &name) : TXForm(name) {}
    };
    const auto host = TXForm::Create<Plain>(u"PMainF"_s), question = TXForm::Create<Plain>(u"frmAsk"_s);
    const QScopedValueRollback handle(MainVar::MainFormHandle, handleOf(*host));
    int moves = 0;
    host->answer(1130, [&](qint64, qint64) { return ++moves; });
    host->setGeometry(300, 200, 400, 300);
    host->show();
    question->resize(100, 50);
    question->setModal(true);
    question->show();
    EXPECT_LE((question->geometry().center() - host->geometry().center()).manhattanLength(), 4);
    for (int step = 0; step < 5; ++step)
        question->move(10 * step, 0);
    EXPECT_TRUE(QTest::qWaitFor([&] { return moves > 0; }));
    EXPECT_EQ(moves, 1); // once it rests

    const auto error = TXForm::Create<MessageForm>(MessageForm::error);
    error->Msg = u"Nie można usunąć pracownika. "_s.repeated(20);
    error->setModal(true);
    error->show();
    EXPECT_GT(error->width(), 300);
    EXPECT_LE((error->geometry().center() - host->geometry().center()).manhattanLength(), 4);
}

TEST(WorkingAreas, KeepAFormInside) {
    // The host's window: 1000 x 700 at (100, 50), with borders and bars.
    const WorkingArea working({800, 300, 1000, 500, 250, 700, 60, 30, 0, 8, 8, 5, 5});
    EXPECT_EQ(working.area(), QRect(105, 111, 990, 638));
    EXPECT_EQ(working.corrected({0, 0}), QPoint(97, 72));
    EXPECT_EQ(working.corrected({5000, 5000}), QPoint(1062, 687));
    EXPECT_EQ(working.maximised({}, {}, 1), QRect(97, 72, 991, 640));
}
