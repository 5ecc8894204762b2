/*
 * Asks for a day in a modal dialog and returns it, or 0 if the dialog is left without one. A bar
 * of its own, with the month's name between four step buttons, replaces the calendar's navigation
 * bar. The buttons turn the calendar's pages, and its page signal rewrites the name; clicking or
 * activating a day closes the dialog.
 */
#include "forms/house/calendar_dialog.h"

#include <QCalendarWidget>
#include <QDialog>
#include <QHBoxLayout>
#include <QLabel>
#include <QLocale>
#include <QToolButton>

using namespace Qt::StringLiterals;

TDateTime chooseDate(QWidget &control, TDateTime day) {
    // Must be declared before its layouts and widgets: they become its children but live on the
    // stack, so they have to be destroyed before it would delete them.
    QDialog dialog(&control);
    dialog.setAttribute(Qt::WA_WindowPropagation); // in the colour of the form
    dialog.setWindowTitle(u"Wybierz datę"_s);
    QVBoxLayout rows(&dialog);
    QHBoxLayout bar;
    QLabel month;
    QCalendarWidget calendar;
    month.setAlignment(Qt::AlignCenter);
    const QLocale polish(QLocale::Polish);
    calendar.setLocale(polish);
    calendar.setFirstDayOfWeek(Qt::Monday);
    calendar.setNavigationBarVisible(false);
    calendar.setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    const auto showMonth = [&] {
        // The standalone name is the nominative, "styczeń", and not "stycznia" as within a date.
        month.setText(polish.standaloneMonthName(calendar.monthShown()) + u' ' +
                      QString::number(calendar.yearShown()));
    };
    QObject::connect(&calendar, &QCalendarWidget::currentPageChanged, &dialog, showMonth);
    QObject::connect(&calendar, &QCalendarWidget::clicked, &dialog, &QDialog::accept);
    QObject::connect(&calendar, &QCalendarWidget::activated, &dialog, &QDialog::accept);

    static constexpr struct {
        QStringView sign, hint;
        void (QCalendarWidget::*step)();
    } steps[] = {{u"«", u"Poprzedni rok", &QCalendarWidget::showPreviousYear},
                 {u"‹", u"Poprzedni miesiąc", &QCalendarWidget::showPreviousMonth},
                 {u"›", u"Następny miesiąc", &QCalendarWidget::showNextMonth},
                 {u"»", u"Nastepny rok", &QCalendarWidget::showNextYear}};
    std::array<QToolButton, std::size(steps)> buttons;
    for (size_t number = 0; number < buttons.size(); ++number) {
        buttons[number].setText(steps[number].sign.toString());
        buttons[number].setToolTip(steps[number].hint.toString());
        QObject::connect(&buttons[number], &QToolButton::clicked, &calendar, steps[number].step);
        // The name goes in before the third of four buttons and takes all the spare width.
        if (number == buttons.size() / 2)
            bar.addWidget(&month, 1);
        bar.addWidget(&buttons[number]);
    }
    rows.addLayout(&bar);
    rows.addWidget(&calendar);
    calendar.setSelectedDate(day > 0 ? toQDate(day) : QDate::currentDate());
    // Needed by hand, because no page signal comes when the selected day lies in the month already
    // shown.
    showMonth();
    return dialog.exec() == QDialog::Accepted ? fromQDate(calendar.selectedDate()) : 0;
}
