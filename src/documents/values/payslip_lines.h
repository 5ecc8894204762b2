#pragma once

#include "foundation/main_var.h"

#include <vector>

using MainVar::temp_godz;
using MainVar::temp_list;

// What a payslip prints: a line for each thing that was paid or charged, at the place of its column in
// KolSkl.
using PayslipLines = std::vector<temp_list>;
PayslipLines emptyPayslip();

// Later lists with a position of the same employment. What they compute anew no longer counts here.
struct LaterCorrections {
    bool any = false;     // CheckKorOrWyrList
    bool adjusts = false; // CheckWyrList
    static LaterCorrections of(int list, int employment);
};

// Adds to the line of that name, or begins one. With Zeruj the line begins anew.
void AddPasekLine(PayslipLines &Lines, temp_list line, const LaterCorrections &corrections = {},
                  bool Zeruj = false);

// Days and hours, summed up by their names and kinds.
using PayslipSums = std::vector<temp_godz>;
void AddPasekSum(PayslipSums &Sums, const QString &Name, double Amount, int Kind);

// Income, contributions and tax, each system field in a place of its own; others are left out.
inline constexpr int payslipSummaryPlaces = 21;
using PayslipSummary = std::vector<temp_list>;
void AddPasekSysSum(PayslipSummary &Slots, int field, const QString &Label, double Amount);
