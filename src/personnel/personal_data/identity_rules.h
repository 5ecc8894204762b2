#pragma once

#include <QString>

// How the sex, the given name and the marital status of one person go together. With the PESEL:
// foundation/pesel.h.

namespace Sex { // Plec
constexpr int woman = 0, man = 1;
}

// Stan_cywilny has a man's and a woman's form of each status; "single" is the first of each.
int singleStatusOf(int sex);
bool statusSuitsSex(int maritalStatus, int sex);

int sexOfGivenName(const QString &polishName); // a woman's ends in "a"
