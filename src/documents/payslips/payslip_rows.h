#pragma once

#include "documents/values/payslip_lines.h"
#include "platform/system/money.h"

#include <array>
#include <optional>

// The rows of a payslip's tables: markup made of plain values. In each a label stands beside its value.

// Pay and deductions in three columns, cut behind the lines of these places.
std::array<QString, 3> salaryColumns(const PayslipLines &lines, int firstEnd, int secondEnd);

// What is left of the employee's leave: "5", "5D 4G".
struct LeaveLeft {
    QString annual, additional;
};
// Kinds of sums (temp_godz::mode).
enum TimeKind { daysOfKind, hoursOfKind, hoursOnDaysOfKind };
QString workingTimeRows(const PayslipSums &sums, const std::optional<LeaveLeft> &leave);

// Loans, savings and garnishments; what is settled has no row.
inline constexpr size_t balanceCount = 10;
using PayslipBalances = std::array<Money, balanceCount>;
QString balanceRows(const PayslipBalances &balances);

// Income and tax, the employer's contributions, the employee's, health insurance and benefits.
inline constexpr size_t summaryGroups = 4;
std::array<QString, summaryGroups> summaryRows(const PayslipSummary &summary);
