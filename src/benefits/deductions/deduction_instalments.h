#pragma once

#include "platform/system/money.h"

#include <optional>
#include <span>
#include <vector>

// A part of a deduction: still to be taken, taken by a position of a pay list, or paid outside of one.
struct DeductionInstalment {
    int X_I = 0; // 0: not stored yet
    Money KWOTA;
    int I_POZ_L = 0, I_L = 0;
    bool ZAPL = false, KOR = false; // paid outside; entered as a correction, so its amount stays
    int IKomor = 0;
    std::optional<Money> _SALDO; // of the deduction after it; none while it is open

    bool isSettled() const { return I_POZ_L > 0 || ZAPL; }
    void release() { I_POZ_L = I_L = 0; }
};

// What a deduction still takes: its total less all that is settled. Gives each instalment its balance.
Money settleBalance(std::span<DeductionInstalment> instalments, Money total);

// A plan: so many instalments that repay the total.
struct InstalmentPlan {
    Money total;
    int count = 0;
};
inline constexpr int mostInstalments = 120;

// The amounts of those that are missing beside the settled ones. They are equal but for the last, which takes
// the rounding.
std::vector<Money> missingInstalments(const InstalmentPlan &plan,
                                      std::span<const DeductionInstalment> instalments);
// The open instalments get these amounts: rows are kept, added or dropped as it takes.
std::vector<DeductionInstalment> withOpenAmounts(std::span<const DeductionInstalment> instalments,
                                                 std::span<const Money> amounts, int bailiff);
// All instalments are settled, and yet they don't repay the total. Or more are settled than there are to be:
// lists would no longer find the last ones.
bool hasTooFewInstalments(const InstalmentPlan &plan, std::span<const DeductionInstalment> instalments);

// Fits the others to an instalment whose amount was changed by hand: the open ones behind it, or for the last
// one all open ones. Either they share what is left, or they keep their amounts but for the last. False, and
// nothing changes, when too little is left for them.
bool fitOtherInstalments(std::span<DeductionInstalment> instalments, const InstalmentPlan &plan,
                         size_t changed, bool shareEqually);

// A total over parts, in proportion to their amounts. The last takes the rounding, or all when none has any.
void shareInProportion(Money total, const std::vector<Money *> &parts);
