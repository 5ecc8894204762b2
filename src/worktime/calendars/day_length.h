#pragma once

#include "platform/system/date_time.h"

#include <QString>

// Durations of the current employment, whose day is as long as its calendar's; an agency worker's always has
// eight hours. A calendar whose day has no length is an error.

// Puts tblLkKalendarz on the calendar of the date's card, else on the employment's. Data may be 0.
void _LocateLkKalendarz(TDateTime Data);
double GetUrlMod(TDateTime Data); // the hours of that calendar's day, also for an agency worker

// UrlMod is the hours of a day; 0 takes them from the calendar on which tblLkKalendarz stands.
QString MinTo8Days(int n, bool Long, bool NoDays, double UrlMod);
QString MinTo8DaysEx(int n, bool Long, bool NoDays, TDateTime Data);

// The minutes, with DaysOnly the days. A text that is no duration is reported and gives 0.
int _8DaysToMin(const QString &s, bool DaysOnly);
int _8DaysToMinEx(const QString &s, bool DaysOnly, TDateTime Data);
