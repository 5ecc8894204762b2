#pragma once

#include <QStringView>

class RADOTable;

// Choices that hold from a day on, whatever is computed: a host changes the row, and the former value goes
// into its history.

inline constexpr QStringView reliefOfYoung = u"PITZero26";

// The column began as "no" for everybody, and the law grants this relief without a request. So only a row of
// its history tells that somebody has declined it: one before all pay, as the choice holds at once.
void keepDecisionOfYoung(RADOTable &holder);

// It holds for whole months.
void keepAccidentRate(RADOTable &firms);
