#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

// How the PESEL, the day of birth, the sex and the marital status of one person go together.

namespace Sex { // Plec
constexpr int woman = 0, man = 1;
}

// Stan_cywilny has a man's and a woman's form of each status; "single" is the first of each.
int singleStatusOf(int sex);
bool statusSuitsSex(int maritalStatus, int sex);

int sexOfGivenName(const QString &polishName); // a woman's ends in "a"
int sexInPesel(const QString &pesel);          // of at least ten characters

// The six digits with which the PESEL of somebody born on that day begins. None from the year 2100 on.
std::optional<QString> peselBeginning(TDateTime birth);

// "płeć <> PESEL" goes before "data urodzenia <> PESEL"; empty when all agrees.
QString disagreementWithPesel(const QString &pesel, TDateTime birth, int sex);
