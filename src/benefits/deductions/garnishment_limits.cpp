/*
 * Works out how much of a position's pay may go to bailiffs' orders and adds it to them as
 * settlements. limitsOn turns the amounts of a day into what must be left to the employee.
 * takeGarnishments drops the position's former claims, then serves the orders in two rounds: those
 * that acted on an earlier payment of a corrected pay, then those in force on the day of payment.
 * Garnishing caps the amounts and keeps the running total. With pay and benefits limited apart, it
 * reads the very orders that are being filled, through garnishedInPeriod, so new settlements count
 * against the next limit.
 */
#include "benefits/deductions/garnishment_limits.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/law.h"
#include "foundation/rounding.h"
#include "worktime/cards/card_month.h"

#include <algorithm>
#include <ranges>

namespace {

// Of pay and of benefits alike. It is also the most that all orders may take together.
constexpr double alimonyShare = 0.6;
constexpr double otherShareOfBenefits = 0.25;

double inGrosze(double amount) { return MyRound(amount, -2); }
double positivePart(double amount) { return std::max(amount, 0.); }

// What an order may take of the position's pay and of its benefits.
struct Parts {
    double pay = 0, benefits = 0;
};

class Garnishing {
public:
    // The pay of the period is without benefits: 3000 net here and 1000 on other lists, with 500
    // of net benefits, give 3500.
    Garnishing(const std::vector<TKomorBufor> &orders, const GarnishedPay &pay,
               const GarnishmentLimits &limits, const GarnishmentPeriod &period)
        : orders(orders), limits(limits), period(period), netPay(pay.KwotaNetto.toDouble()),
          payOfPeriod((pay.KwotaNetto + pay.KwotaNettoWOkresie - pay.ZasNettoRazem).toDouble()),
          benefits((pay.Zas + pay.ZasWOkresie).toDouble()), netBenefits(pay.ZasNettoRazem.toDouble()),
          deducted(pay.Komornik.toDouble()), deductedInPeriod(deducted + pay.KomornikWOkresie.toDouble()),
          takenInPeriod(pay.PotrKwotaWOkresie.toDouble()) {}

    // An amount entered as a correction isn't held to the limits, yet it lowers payable() for the
    // orders after it.
    void keepCorrection(const TRozl &settlement) { taken.sum += settlement.KWOTA.toDouble(); }

    // What the orders have left of it is with the employee, and can't be taken any more.
    void leave(double earlierPay) { left = earlierPay - taken.sum; }

    // Fills the amounts of a settlement; false when nothing is to be taken.
    bool take(const TKomorBufor &order, TRozl &settlement, double most) {
        // Hides the member left, which payable() still subtracts. An order that is paid off gets
        // no settlement.
        const double left = std::min(order.remaining().toDouble(), most);
        if (left <= 0)
            return false;
        Parts part;
        // Here only payable() and the order's own balance cap the amount, and all of it counts as
        // taken from pay.
        if (limits.none && (!limits.onlyAlimonyHasNone || order.RODZAJ == alimony)) {
            part.pay = std::min(left, payable());
        } else {
            // A joint limit stands in the place of pay, so nothing is booked as taken from
            // benefits. Apart, with 500 left, limits of 300 and 150 and enough payable, pay gives
            // 300 and benefits 150.
            const Parts most = limits.partsApart ? partsApart(order) : Parts{together(order), 0};
            part.pay = std::min({left, most.pay, payable()});
            part.benefits = std::min({left - part.pay, most.benefits, positivePart(payable() - part.pay)});
        }
        settlement.KWOTA = Money::fromDouble(part.pay + part.benefits);
        settlement.KWOTAZUS = Money::fromDouble(part.benefits);
        if (settlement.KWOTA <= Money())
            return false;
        taken.sum += settlement.KWOTA.toDouble();
        taken.fromBenefits += settlement.KWOTAZUS.toDouble();
        return true;
    }

    TakenGarnishments taken;

private:
    // Net pay of 3000 less 200 deducted, 500 left with the employee and 300 already taken gives
    // 2000.
    double payable() const { return positivePart(netPay - deducted - left - taken.sum); }
    double shareOfPay(const TKomorBufor &order) const { return payOfPeriod * order.PROCENT / 100; }

    // One limit for both parts. For other debts at 50 %, with 4000 of pay, 3000 free and no
    // benefits, it is the lesser of 1000 and 2000; with 400 taken so far, 600 remains.
    double together(const TKomorBufor &order) const {
        const bool isAlimony = order.RODZAJ == alimony;
        const double ofPay = isAlimony
                                 ? shareOfPay(order)
                                 : std::min(positivePart(payOfPeriod - limits.ofPay), shareOfPay(order));
        const double free = isAlimony ? limits.ofBenefitsAlimony : limits.ofBenefits;
        const double ofBenefits = std::min((isAlimony ? alimonyShare : otherShareOfBenefits) * benefits,
                                           positivePart(benefits - free));
        // none is set here only for other debts on a list where just alimony has no limits. Then
        // only what this position has taken counts.
        const double takenSoFar = limits.none ? taken.sum : takenInPeriod + deductedInPeriod + taken.sum;
        return inGrosze(positivePart(inGrosze(ofPay) + inGrosze(ofBenefits) - takenSoFar));
    }

    struct Taken {
        double ofKind = 0, all = 0;
    };
    // garnishedInPeriod tells only alimony from the rest, so 0 stands for all other kinds. What
    // the bailiffs among the deductions got counts toward the common limit of pay, not toward that
    // of a kind.
    Taken takenOf(GarnishedPart part, int kind) const {
        constexpr int other = 0;
        const auto sum = [&](int each) { return garnishedInPeriod(orders, each, period, part).toDouble(); };
        return {sum(kind), sum(alimony) + sum(other) + (part == GarnishedPart::pay ? deductedInPeriod : 0)};
    }

    // Each kind of order has a share, which all of its orders have in common, and all of them together that
    // of alimony. What is free stays in any case.
    Parts partsApart(const TKomorBufor &order) const {
        // With a whole of 5000, a share of 0.5, 2000 above the free amount, 300 taken for the kind
        // and 700 for all, the least of 2200, 2300 and 1300 holds.
        const auto most = [](double whole, double share, double aboveFree, Taken taken) {
            return inGrosze(positivePart(std::min(
                {share * whole - taken.ofKind, alimonyShare * whole - taken.all, aboveFree - taken.all})));
        };
        const bool isAlimony = order.RODZAJ == alimony;
        // The shares of benefits are reckoned on their gross, but the free amount is kept out of
        // their net.
        return {most(payOfPeriod, order.PROCENT / 100, payOfPeriod - (isAlimony ? 0 : limits.ofPay),
                     takenOf(GarnishedPart::pay, order.RODZAJ)),
                most(benefits, isAlimony ? alimonyShare : otherShareOfBenefits,
                     netBenefits - (isAlimony ? limits.ofBenefitsAlimony : limits.ofBenefits),
                     takenOf(GarnishedPart::benefits, order.RODZAJ))};
    }

    const std::vector<TKomorBufor> &orders;
    const GarnishmentLimits &limits;
    const GarnishmentPeriod &period;
    // deductedInPeriod is initialised from deducted, so it must stay declared after it.
    double netPay, payOfPeriod, benefits, netBenefits, deducted, deductedInPeriod, takenInPeriod, left = 0;
};

} // namespace

bool TKomorBufor::isInForce(TDateTime day) const {
    return CommonPeriods(day, day, _OD, _DO) && !CommonPeriods(day, day, ZAW_OD, ZAW_DO);
}

// Unlike POZOSTALO, this includes settlements that are claimed but not stored yet. It is negative
// if more was settled than KWOTA.
Money TKomorBufor::remaining() const {
    Money left = KWOTA;
    for (const TRozl &settlement : ROZL)
        left -= settlement.KWOTA;
    return left;
}

bool limitsGoByLeastPension(TDateTime day) { return day < ownFreeAmountsFrom; }

GarnishmentLimits limitsOn(TDateTime day, ExemptAmounts amounts, BenefitDays days) {
    constexpr int daysOfFullMonth = 30;
    const bool byPension = limitsGoByLeastPension(day);
    // Before the change, a least pension of 1000 at 0.75 with 10 of 30 days leaves 250 free.
    double part = byPension ? (day < greaterFreeShareFrom ? 0.5 : 0.75) : 1;
    if (byPension)
        amounts.ofBenefits = amounts.ofBenefitsAlimony =
            amounts.leastPension != 0 ? amounts.leastPension : amounts.pay;
    // After the change a month counts as 30 days: 15 days leave half, and 31 count as 30, so the
    // share can't exceed the whole. The free pay is not reduced by days.
    if (days.ofPosition > 0 && days.ofMonth > 0)
        part *= byPension ? double(days.ofPosition) / days.ofMonth
                          : double(std::min(days.ofPosition, daysOfFullMonth)) / daysOfFullMonth;
    return {.ofPay = amounts.pay,
            .ofBenefits = part * amounts.ofBenefits,
            .ofBenefitsAlimony = part * amounts.ofBenefitsAlimony};
}

TakenGarnishments takeGarnishments(std::vector<TKomorBufor> &orders, const TRozl &newSettlement,
                                   const GarnishedPay &pay, GarnishmentLimits limits,
                                   const GarnishmentPeriod &period) {
    const auto isOwn = [&](const TRozl &settlement) { return settlement.I_POZL == newSettlement.I_POZL; };
    const auto actsOn = [](const TKomorBufor &order) {
        return [&order](const PaidPart &part) { return order.isInForce(part.paid); };
    };
    // The first part belongs to the payment being computed. An ordinary pay has no other, so this
    // is false for its orders and the first round does nothing.
    const auto wasInForce = [&](const TKomorBufor &order) {
        return std::ranges::any_of(pay.byPayday | std::views::drop(1), actsOn(order));
    };
    // Old claims must go first, or they would lower remaining(). An amount entered as a correction
    // stays only while its order is due.
    for (TKomorBufor &order : orders) {
        const bool due = order.isInForce(period.paid) || wasInForce(order);
        if (std::erase_if(order.ROZL, [&](const TRozl &each) { return isOwn(each) && !(due && each.KOR); }))
            order.CHANGED = true;
    }
    Garnishing garnishing(orders, pay, limits, period);
    const auto fixedByHand = [&](const TKomorBufor &order) {
        return std::ranges::find_if(order.ROZL, [&](const TRozl &each) { return isOwn(each) && each.KOR; });
    };
    const auto settle = [&](TKomorBufor &order, double most) {
        TRozl settlement = newSettlement;
        if (garnishing.take(order, settlement, most)) {
            order.ROZL.push_back(settlement);
            order.CHANGED = true;
        }
    };
    const auto inTurn = [&](const auto &visit) {
        for (const bool ofAlimony : {true, false}) // it goes first, whatever precedence the orders have
            for (TKomorBufor &order : orders)
                if ((order.RODZAJ == alimony) == ofAlimony)
                    visit(order);
    };
    double takenOfFirstPay = 0;
    // An order in force at the earliest payment may keep all that it got. A later one is also held
    // to the pay since it came, less what went to other later orders: with 800 before, 1000 paid
    // since and 900 taken, 600 of it by the earliest, it keeps 700.
    const auto keptBy = [&](const TKomorBufor &order) {
        const double before = order.takenBefore.toDouble();
        if (actsOn(order)(pay.byPayday.back()))
            return before;
        double paid = 0; // since the order came
        for (const PaidPart &part : pay.byPayday | std::views::filter(actsOn(order)))
            paid += part.pay;
        return std::min(before, paid - (garnishing.taken.sum - takenOfFirstPay));
    };
    inTurn([&](TKomorBufor &order) {
        if (!wasInForce(order))
            return;
        const double before = garnishing.taken.sum;
        if (const auto fixed = fixedByHand(order); fixed != order.ROZL.end())
            garnishing.keepCorrection(*fixed);
        else
            settle(order, keptBy(order));
        if (actsOn(order)(pay.byPayday.back()))
            takenOfFirstPay += garnishing.taken.sum - before;
    });
    double earlierPay = 0;
    for (const PaidPart &part : pay.byPayday | std::views::drop(1))
        earlierPay += part.pay;
    // Must stand between the rounds, as it reads the sum of the first. Of 3000 paid earlier with
    // 800 kept, 2200 is with the employee; a net pay of 3500 then has 500 for the second round.
    garnishing.leave(earlierPay);
    // An order served in the first round can take more here, and then has two settlements for the
    // position.
    inTurn([&](TKomorBufor &order) {
        if (!order.isInForce(period.paid))
            return;
        if (const auto fixed = fixedByHand(order); fixed == order.ROZL.end())
            settle(order, order.remaining().toDouble());
        else if (!wasInForce(order))
            garnishing.keepCorrection(*fixed);
    });
    return garnishing.taken;
}

Money garnishedInPeriod(std::span<const TKomorBufor> orders, int kind, GarnishmentPeriod period,
                        GarnishedPart part) {
    // By payment whole months count: 10 to 20 January becomes 1 to 31 January. The period is a
    // copy, so the caller's stays as it is.
    if (period.byPayment) {
        period.from = CardMonth::of(period.from).first();
        period.to = CardMonth::of(period.to).last();
    }
    Money sum;
    for (const TKomorBufor &order : orders) {
        if ((order.RODZAJ == alimony) != (kind == alimony))
            continue;
        for (const TRozl &settlement : order.ROZL) {
            const TDateTime day = dateOf(period.byPayment ? settlement.listPaid : settlement.listFrom);
            // Both end days belong to the period.
            if (!settlement.ofOrdinaryList || day < period.from || day > period.to)
                continue;
            // Of a settlement of 500 with 120 from benefits, the part from pay is 380.
            if (part != GarnishedPart::pay)
                sum += part == GarnishedPart::all ? settlement.KWOTA : settlement.KWOTAZUS;
            else
                sum += settlement.KWOTA - settlement.KWOTAZUS;
        }
    }
    return sum;
}
