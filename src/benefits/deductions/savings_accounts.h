#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <span>
#include <vector>

namespace SavingsOperationKind {
constexpr int contribution = 0, increase = 1, reduction = 2; // the latter two are entered by hand
}

// A movement on the account of a member of a savings fund.
struct SavingsOperation {
    int X_I = 0; // 0: not stored yet
    int I_POZ_L = 0, I_L = 0;
    Money KWOTAPLUS, KWOTAMINUS;
    int _RODZAJ = SavingsOperationKind::contribution;
    TDateTime DATA_OPER = 0;
    bool WKOL = false; // the next list settles it
    Money _SALDO;      // of the account after it

    Money change() const { return KWOTAPLUS - KWOTAMINUS; }
};
inline constexpr size_t mostSavingsOperations = 480;

// A membership while a position of a pay list may claim its operations.
struct TWkladBufor {
    int I = 0, RODZAJ = 0;
    TDateTime DATA = 0, DATA_LIKW = 0;
    Money WKLAD;
    TDateTime ZAW_OD = 0, ZAW_DO = 0; // suspended
    bool CHANGED = false;             // claimed, so to be written back
    Money SALDO;
    std::vector<SavingsOperation> operations, asRead;
};

struct SavingsClaim {
    int fund = 0, list = 0, position = 0;
    TDateTime from = 0, to = 0; // the wage period
    TDateTime paid = 0;
};

// What the position takes for the fund: each active membership's standing contribution, or with an amount
// that for the first of them, and nothing for the others.
Money takeContributions(std::span<TWkladBufor> memberships, const SavingsClaim &claim, const Money *amount);
Money contributionsOf(std::span<const TWkladBufor> memberships, const SavingsClaim &claim); // only looks
// Another list of the period has taken them: the position's contributions stay claimed, with nothing.
void emptyContributions(std::span<TWkladBufor> memberships, const SavingsClaim &claim);
// What was entered by hand for the next list.
Money takeOperations(std::span<TWkladBufor> memberships, const SavingsClaim &claim, int kind);

// The account after the position, or after the one that it corrects (0 for none).
Money savingsAfterPosition(std::span<const TWkladBufor> memberships, int fund, int position, int corrected,
                           TDateTime upTo);

// Orders the operations by their dates, and gives each the balance that it leaves. Gives the last.
Money settleAccount(std::vector<SavingsOperation> &operations);
