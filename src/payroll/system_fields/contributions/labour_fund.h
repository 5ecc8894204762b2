#pragma once

class TCompiler;

// The Labour Fund gets nothing for pay below the minimum wage, of all jobs and contracts of the month
// together. For a part of the month its part of that wage is enough.
//
// Each position settles the fund for the whole month, so all must measure it alike: by the days that any of
// them pays, and the minimum wage of the first month that they pay. In January that can be December.
bool isFreeOfLabourFund(TCompiler &compiler, double baseOfMonth);
