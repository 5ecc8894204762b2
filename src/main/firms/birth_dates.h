#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

// The day with which a PESEL begins: months 1 to 12 are those of the 1900s, 21 to 32 those of the 2000s. None
// for any other text.
std::optional<TDateTime> birthDateInPesel(const QString &pesel);

// Mode 2 counts years of 365.25 days. Mode 1 counts a year from the month after that of the birthday, any
// other mode from 1 January.
int ageOn(TDateTime day, TDateTime birth, int mode);
