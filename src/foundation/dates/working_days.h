#pragma once

#include "platform/system/date_time.h"

// Kinds of days by the general calendar.
inline constexpr int workingDay = 1, saturday = 0, sundayOrHoliday = 9999;

// The kind of a day. Companies' own calendars know more: this one lacks Epiphany and whatever came later, and
// knows the movable holidays from 2004 on.
int WhatDay(TDateTime date);
bool isGeneralHoliday(TDateTime date); // on whatever day of the week

TDateTime easterSunday(int year);
