#include "personnel/civil_contracts/instalment_rules.h"

#include "foundation/rounding.h"

#include <algorithm>

namespace {

Money inWholeGrosze(double amount) { return Money::fromDouble(MyRound(amount, -2)); }

} // namespace

Money sumOfInstalments(std::span<const Instalment> instalments, bool paid) {
    Money sum;
    for (const Instalment &instalment : instalments)
        if (instalment.isPaid() == paid)
            sum += instalment.amount;
    return sum;
}

void spreadOverInstalments(std::span<Instalment> instalments, Money total, int changedId) {
    Money left = total;
    std::vector<Instalment *> sharing;
    Instalment *lastUnpaid = nullptr;
    for (Instalment &instalment : instalments) {
        if (!instalment.isPaid())
            lastUnpaid = &instalment;
        if (instalment.isPaid() || instalment.id <= changedId)
            left -= instalment.amount;
        else
            sharing.push_back(&instalment);
    }
    const Money share = sharing.empty() ? Money() : inWholeGrosze(left.toDouble() / double(sharing.size()));
    for (Instalment *instalment : sharing) {
        instalment->amount = share;
        left -= share;
    }
    if (lastUnpaid && inWholeGrosze((total - left).toDouble()) != total)
        lastUnpaid->amount += left;
}

DueInstalments dueInstalments(std::span<const Instalment> instalments, PayingPosition payer) {
    const bool listHasPaid =
        !payer.mayPayTwiceOnList && std::ranges::any_of(instalments, [&](const Instalment &each) {
            return each.isPaid() && each.list == payer.list;
        });
    // An earlier one may be free again, as the position that paid it is gone: the next list pays that.
    std::vector<Instalment> ownFirst(instalments.begin(), instalments.end());
    std::ranges::stable_partition(ownFirst, [&](const Instalment &each) {
        return each.position != 0 && each.position == payer.position;
    });
    DueInstalments due;
    for (const Instalment &instalment : ownFirst) {
        const bool ofOtherPosition = instalment.position != 0 && instalment.position != payer.position;
        if (ofOtherPosition || instalment.annulled || (!due.taken.empty() && !instalment.joint))
            continue;
        due.paidOnThisList = listHasPaid && instalment.list == 0 && instalment.position == 0;
        if (due.paidOnThisList)
            break;
        due.taken.push_back(instalment);
        if (!instalment.joint)
            break;
    }
    return due;
}
