#pragma once

// Codes of the pay components (SKLADNIK).

namespace ComponentKind { // Kod_RSK
enum : int {
    basicPay = 1,
    basicPayLessLeave = 2,
    hourlyPay = 6,
    piecework = 7,
    overtime = 8,
    extraHours = 9,
    fixedAllowance = 11,
    fixedAllowanceLessLeave = 12,
    varyingAllowance = 13,
    varyingAllowanceLessLeave = 14,
    publicSectorAllowance = 15,
    hourlyAllowance = 16,
    bonus = 31,
    bonusOutsideLeavePay = 32,
    oneOffPayment = 41,
    otherPay = 51,
    deduction = 61,
    untaxedAllowance = 71,
    other = 99,
};
} // namespace ComponentKind

namespace ValueSource { // bits of Kod_POB: where the given value comes from
enum : int {
    firstEngagement = 1,
    anyEngagement = 127, // a bit for each row of Angaz
    calculationData = 128,
    otherRegisters = 256,
    periodicComponents = 512,
    dynamicEngagement = 1024,
};
} // namespace ValueSource

namespace PrintedValue { // DD: which of its values documents print
enum : int { none, given, computed };
} // namespace PrintedValue

namespace ContributionBase { // bits of Kod_WPN, by the letters that people enter
enum : int { E = 1, R = 2, C = 4, W = 8, F = 16, G = 32, P = 64, M = 128, X = 256, Y = 512 };
} // namespace ContributionBase

// Rows of the tables whose n-th row stands for the n-th bit of a code.
inline constexpr int mostEngagementKinds = 7, mostCalculationGroups = 16;
inline constexpr int mostSummaries = 26, mostPayCards = 8, mostCostStatements = 8;

inline constexpr int costKindOnStatement = 127; // Kod_WKO: not one kind of cost, the statement decides

namespace IncomeKind { // Kod_WPO
enum : int { none, pay, payWithAuthorsCosts, mandate, specificWork, statutoryBody, otherSources, rest };
} // namespace IncomeKind
