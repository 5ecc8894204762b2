#pragma once

#include "payroll/system_fields/system_field.h"

// What an hour, or a day, of leave is worth by the pay of the wage month alone.

// All: also the components that are paid as they come out. DokUrl3: rounded as annual leave is. Ekw: agency
// workers are paid for unused leave.
double SrDzAktMies(TCompiler &compiler, bool All, bool DokUrl3, bool Ekw);
double _SrDzAktMies(TCompiler &compiler);

inline constexpr int daysOfOutworker = 22; // he has no working hours, so each month counts alike

// The decimals of averages, as exponents of ten: of annual leave, and of any other. They stay as the last
// average has set them, and the next explanation is rounded by them.
inline int dokl_url = -2, dokl_urla = -2;
int roundingOf(int field, ParameterKey option); // "jak_zaokr_url3" or "jak_zaokr_urla"
