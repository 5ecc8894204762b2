#pragma once

#include "platform/system/date_time.h"

#include <QString>

class QWidget;

// The values of all input controls of a window as one text, "Aktywny=-1;Opis=abc;", so that a dialog's
// settings can be stored and given back. A stored date may follow the calendar: see dateByTemplate.
QString GetControlParams(const QWidget &form);
void SetControlParams(QWidget &form, const QString &CParams); // what doesn't fit a control leaves it as it is

// "01.PM.YYYY": YYYY is the year, MM the month, PM and NM the ones before and after, with their years, LD the
// last day.
std::optional<TDateTime> dateByTemplate(const QString &text, TDateTime today);
