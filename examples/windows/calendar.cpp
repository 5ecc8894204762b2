/*
 * Opens a popup calendar below a date picker that asks for one through a message to the main
 * window, and writes the chosen day back into the picker.
 */
#include "calendar.h"

#include "forms/controls/date_time_picker.h"
#include "forms/x_form.h"

#include <QApplication>
#include <QCalendarWidget>

namespace {

// The message names the picker by a number, and only one that lives may be touched.
TRDateTimePicker *pickerBehind(qint64 parameter) {
    // Compares numbers instead of turning one into a pointer. A picker that is gone, or a widget
    // of another kind, gives null, and no calendar opens.
    for (QWidget *control : QApplication::allWidgets())
        if (asParameter(*control) == parameter)
            return dynamic_cast<TRDateTimePicker *>(control);
    return nullptr;
}

void openCalendar(TRDateTimePicker &picker) {
    // The picker owns the calendar, so the reference kept in choose cannot outlive it.
    auto *const calendar = new QCalendarWidget(&picker);
    calendar->setWindowFlags(Qt::Popup);
    calendar->setAttribute(Qt::WA_DeleteOnClose);
    calendar->setLocale(QLocale(QLocale::Polish));
    calendar->setFirstDayOfWeek(Qt::Monday);
    calendar->setSelectedDate(toQDate(picker.DateTime()));
    calendar->move(picker.mapToGlobal(QPoint(0, picker.height())));
    const auto choose = [&picker, calendar](QDate day) {
        // The date is set before OnChange, so that handlers already read the new day.
        picker.SetDateTime(fromQDate(day));
        picker.OnChange.happen(picker); // as if it had been typed
        calendar->close();
        picker.CloseUp();
    };
    QObject::connect(calendar, &QCalendarWidget::clicked, &picker, choose);
    // Enter on the keyboard chooses a day as a click does.
    QObject::connect(calendar, &QCalendarWidget::activated, &picker, choose);
    calendar->show();
}

} // namespace

void answerWithCalendar(TXForm &mainWindow) {
    mainWindow.answer(openCalendarMessage, [](qint64, qint64 parameter) {
        if (TRDateTimePicker *const picker = pickerBehind(parameter))
            openCalendar(*picker);
        return 0;
    });
}
