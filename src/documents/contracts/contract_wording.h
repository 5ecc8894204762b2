#pragma once

#include "foundation/dates/okres.h"
#include "personnel/contracts/working_time_text.h"

// How papers put the terms of an employment contract into words.

QString contractKindText(int kind); // "na czas określony"; empty for what is no kind

// "norma tygodniowa czasu pracy wynosi <b> 40 godz.</b>"; markup.
QString normOfWork(QStringView period, const QString &length, QStringView verb = u"wynosi");
// How long the employee works, of whom the calendar asks so many minutes a day. Empty where the fraction of
// full time or the calendar is missing.
QString workingTimeNorm(WorkingTime time, int minutesOfDay, QStringView verb = u"wynosi");

// The notice that the law asks for. Counted is the service with the employer, of a trial its length.
QString noticeText(int contractKind, TOkres counted);

QString leaveDaysText(int days); // "1 dzień", "26 dni"

QString schoolYear(TDateTime day); // "2023/2024"
int seniorityAllowance(int years); // of a teacher, in percent of the basic pay

// "poprzedni rodzaj umówionej pracy: ... na stanowisku ..."; markup.
QString previousWorkText(const QString &work, const QString &position);
