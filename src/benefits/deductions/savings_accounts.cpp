#include "benefits/deductions/savings_accounts.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/rounding.h"

#include <algorithm>

using namespace SavingsOperationKind;

namespace {

bool isActive(const TWkladBufor &membership, const SavingsClaim &claim) {
    return membership.DATA <= claim.to && claim.to < membership.DATA_LIKW &&
           !CommonPeriods(claim.from, claim.to, membership.ZAW_OD, membership.ZAW_DO);
}

template <typename Operations>
auto contributionOf(Operations &operations, int position) {
    return std::ranges::find_if(operations, [position](const SavingsOperation &each) {
        return each._RODZAJ == contribution && each.I_POZ_L == position;
    });
}

void giveBack(SavingsOperation &operation) {
    operation.I_L = operation.I_POZ_L = 0;
    operation.KWOTAPLUS = {};
    operation.DATA_OPER = 0;
}

// The one that the position has claimed, else a free one; none when the account is full.
SavingsOperation *claimable(TWkladBufor &membership, int position) {
    auto &operations = membership.operations;
    for (const int owner : {position, 0})
        if (const auto found = contributionOf(operations, owner); found != operations.end())
            return &*found;
    return operations.size() < mostSavingsOperations ? &operations.emplace_back() : nullptr;
}

Money inWhole(Money amount) { return Money::fromDouble(MyRound(amount.toDouble(), -2)); }

} // namespace

Money takeContributions(std::span<TWkladBufor> memberships, const SavingsClaim &claim, const Money *amount) {
    Money sum, left = amount ? *amount : Money();
    for (TWkladBufor &membership : memberships) {
        if (membership.RODZAJ != claim.fund)
            continue;
        if (!isActive(membership, claim)) {
            if (const auto own = contributionOf(membership.operations, claim.position);
                own != membership.operations.end()) {
                giveBack(*own);
                membership.CHANGED = true;
            }
            continue;
        }
        SavingsOperation *const operation = claimable(membership, claim.position);
        if (!operation)
            continue;
        operation->I_L = claim.list;
        operation->I_POZ_L = claim.position;
        operation->KWOTAPLUS = amount ? std::exchange(left, Money()) : membership.WKLAD;
        operation->DATA_OPER = claim.paid;
        membership.CHANGED = true;
        sum += operation->KWOTAPLUS;
    }
    return inWhole(sum);
}

Money contributionsOf(std::span<const TWkladBufor> memberships, const SavingsClaim &claim) {
    Money sum;
    for (const TWkladBufor &membership : memberships)
        if (membership.RODZAJ == claim.fund && isActive(membership, claim))
            sum += membership.WKLAD;
    return inWhole(sum);
}

void emptyContributions(std::span<TWkladBufor> memberships, const SavingsClaim &claim) {
    for (TWkladBufor &membership : memberships)
        if (membership.RODZAJ == claim.fund && isActive(membership, claim))
            for (SavingsOperation &each : membership.operations)
                if (each._RODZAJ == contribution && each.I_POZ_L == claim.position) {
                    each.KWOTAPLUS = {};
                    membership.CHANGED = true;
                }
}

Money takeOperations(std::span<TWkladBufor> memberships, const SavingsClaim &claim, int kind) {
    Money sum;
    for (TWkladBufor &membership : memberships) {
        if (membership.RODZAJ != claim.fund || !isActive(membership, claim))
            continue;
        for (SavingsOperation &each : membership.operations) {
            const bool free = each.I_POZ_L == 0 && each.WKOL;
            if (each._RODZAJ != kind || dateOf(each.DATA_OPER) > claim.to ||
                !(free || each.I_POZ_L == claim.position))
                continue;
            sum += kind == increase ? each.KWOTAPLUS : kind == reduction ? each.KWOTAMINUS : Money();
            each.I_L = claim.list;
            each.I_POZ_L = claim.position;
            membership.CHANGED = true;
        }
    }
    return inWhole(sum);
}

Money savingsAfterPosition(std::span<const TWkladBufor> memberships, int fund, int position, int corrected,
                           TDateTime upTo) {
    const TWkladBufor *first = nullptr;
    for (const TWkladBufor &membership : memberships) {
        if (membership.RODZAJ != fund)
            continue;
        if (!first)
            first = &membership;
        const SavingsOperation *own = nullptr;
        Money before, after;
        for (const SavingsOperation &each : membership.operations) {
            if (each.I_POZ_L != 0 && (each.I_POZ_L == position || each.I_POZ_L == corrected)) {
                own = &each;
                after = before + each.change(); // its stored balance may be that of the last computation
            }
            if (dateOf(each.DATA_OPER) <= upTo)
                before = each._SALDO;
        }
        if (own)
            return inWhole(after);
    }
    return first ? inWhole(first->SALDO) : Money();
}

Money settleAccount(std::vector<SavingsOperation> &operations) {
    // Stable: new ones stand behind the others, and get the greatest keys.
    std::ranges::stable_sort(operations, {}, &SavingsOperation::DATA_OPER);
    Money balance;
    for (SavingsOperation &each : operations)
        each._SALDO = balance += each.change();
    return balance;
}
