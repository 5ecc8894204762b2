#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

// A person's number, the PESEL: six digits for the day of birth, three to tell people apart, one for the sex
// and one to check the others. Whoever enters a day of birth first gets a number that only begins so, and
// completes it.

inline constexpr int peselLength = 11;
// What foreigners without a number are given; it doesn't pass the check.
inline constexpr QStringView peselOfForeigners = u"99999999999";

// An empty one is valid, as the field may stay empty. Callers word their own messages.
bool ValidatePESEL(const QString &text);

// Months 1 to 12 are those of the 1900s, 21 to 32 those of the 2000s. None for any other text.
std::optional<TDateTime> birthDateInPesel(const QString &pesel);
int sexInPesel(const QString &pesel); // as Plec holds it; of at least ten characters

// The six digits with which the PESEL of somebody born on that day begins. None from the year 2100 on.
std::optional<QString> peselBeginning(TDateTime birth);
bool isOnlyBegun(const QString &pesel);    // nobody has completed it
QString wholePesel(const QString &stored); // without blanks; none when it isn't complete

// "płeć <> PESEL" goes before "data urodzenia <> PESEL"; empty when all agrees.
QString disagreementWithPesel(const QString &pesel, TDateTime birth, int sex);
