#pragma once

#include "worktime/tables/card_codes.h"

#include <span>
#include <vector>

struct THarmonogram;
struct TPracownik;

// The pattern that a row has on that day; none for an empty one.
const THarmonogram *patternOn(std::span<const THarmonogram> patterns, const TPracownik &employee, int day);
int ownMinutes(const TPracownik &employee, int day); // between the day's own entry and exit
// What an absence takes of the day: its own time, or the pattern's at the employee's fraction of full time.
int plannedMinutes(const TPracownik &employee, int day, const THarmonogram &pattern);
constexpr bool isAbsence(int dayCode) { return dayCode > kpDelegacje && dayCode < kpDniNieobjUm; }

// Counts over the first so many days how often each pattern is used, by whom in which variant, and what each
// row has worked or is planned to work in the month (day 32 of its card).
void countUses(std::vector<THarmonogram> &patterns, std::span<TPracownik> employees, int days);
