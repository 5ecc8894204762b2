#pragma once

class TCompiler;

// Work abroad: the allowances for its days lower the bases of contributions, and a part of them the taxed
// income.

inline int IlDniDeleg = 0; // the days of posting that TIsOddelegowany has counted; arrDelDays tells which

// The base of contributions, or with PZ of health insurance, which replaces the usual one. Fetches the
// exchange rates of the position, and leaves its parts in Source. 0 in a firm that posts nobody.
double PodstZUSOddel(TCompiler &compiler, bool PZ);

// What is left of a posted worker's income to tax; of all others the whole. Users may type in another number
// of days or link a component that holds the allowances; not every rule takes these.
enum class TypedAllowances { daysOnly, daysAndAmount };
double incomeWithoutAllowances(TCompiler &compiler, double income, TypedAllowances typed);
