#include "benefits/deductions/deduction_instalments.h"

#include "foundation/rounding.h"

#include <algorithm>

namespace {

Money wholeGrosze(double amount) { return Money::fromDouble(MyRound(amount, -2)); }

template <typename Instalments>
Money sumOfSettled(const Instalments &instalments) {
    Money sum;
    for (const DeductionInstalment &each : instalments)
        if (each.isSettled())
            sum += each.KWOTA;
    return sum;
}

int numberOfSettled(std::span<const DeductionInstalment> instalments) {
    return int(std::ranges::count_if(instalments, &DeductionInstalment::isSettled));
}

// The last one takes the rounding, and there are no debts to the employee. Of very small shares, rounded up,
// the others would take more than there is.
std::vector<Money> equalShares(Money total, int count) {
    if (count < 1)
        return {};
    total = std::max(total, Money());
    Money share = wholeGrosze(total.toDouble() / count);
    if (share * qint64(count - 1) > total)
        share = Money::fromDouble(MyFloor(total.toDouble() / count, -2));
    std::vector<Money> shares(size_t(count), share);
    shares.back() = total - share * qint64(count - 1);
    return shares;
}

} // namespace

Money settleBalance(std::span<DeductionInstalment> instalments, Money total) {
    Money balance = total;
    for (DeductionInstalment &each : instalments) {
        each._SALDO.reset();
        if (each.isSettled())
            each._SALDO = balance -= each.KWOTA;
    }
    return balance;
}

std::vector<Money> missingInstalments(const InstalmentPlan &plan,
                                      std::span<const DeductionInstalment> instalments) {
    return equalShares(plan.total - sumOfSettled(instalments), plan.count - numberOfSettled(instalments));
}

std::vector<DeductionInstalment> withOpenAmounts(std::span<const DeductionInstalment> instalments,
                                                 std::span<const Money> amounts, int bailiff) {
    std::vector<DeductionInstalment> result;
    size_t used = 0;
    for (DeductionInstalment each : instalments) {
        if (!each.isSettled()) {
            if (used == amounts.size())
                continue;
            each.KWOTA = amounts[used++];
        }
        result.push_back(each);
    }
    for (; used < amounts.size(); ++used)
        result.push_back({.KWOTA = amounts[used], .IKomor = bailiff});
    return result;
}

bool hasTooFewInstalments(const InstalmentPlan &plan, std::span<const DeductionInstalment> instalments) {
    const int settled = numberOfSettled(instalments);
    return settled > plan.count ||
           (settled > 0 && settled == plan.count && plan.total > sumOfSettled(instalments));
}

bool fitOtherInstalments(std::span<DeductionInstalment> instalments, const InstalmentPlan &plan,
                         size_t changed, bool shareEqually) {
    const bool isLastOfPlan = changed + 1 == size_t(plan.count);
    std::vector<DeductionInstalment *> others;
    Money left = plan.total;
    for (size_t i = 0; i < instalments.size(); ++i) {
        const bool follows = i != changed && (isLastOfPlan || i > changed);
        if (follows && !instalments[i].isSettled())
            others.push_back(&instalments[i]);
        else
            left -= instalments[i].KWOTA;
    }
    if (left < Money())
        return false;
    if (isLastOfPlan) {
        const Money share = others.empty() ? Money() : wholeGrosze(left.toDouble() / double(others.size()));
        for (DeductionInstalment *other : others) {
            other->KWOTA = share;
            left -= share;
        }
        instalments[changed].KWOTA += left; // so that they add up to the total
        return true;
    }
    if (others.empty())
        return true;
    std::vector<Money> amounts = equalShares(left, int(others.size()));
    if (!shareEqually)
        for (size_t i = 0; i + 1 < others.size(); ++i) {
            amounts[i] = others[i]->KWOTA;
            amounts.back() = left -= amounts[i];
        }
    if (amounts.back() < Money())
        return false;
    for (size_t i = 0; i < others.size(); ++i)
        others[i]->KWOTA = amounts[i];
    return true;
}

void shareInProportion(Money total, const std::vector<Money *> &parts) {
    if (parts.empty())
        return;
    Money sum, left = total;
    for (const Money *part : parts)
        sum += *part;
    for (Money *part : parts) {
        *part = part == parts.back() ? left
                : sum == Money()     ? Money()
                                     : wholeGrosze(total.toDouble() * part->toDouble() / sum.toDouble());
        left -= *part;
    }
}
