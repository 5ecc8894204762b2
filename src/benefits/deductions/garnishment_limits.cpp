#include "benefits/deductions/garnishment_limits.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/law.h"
#include "foundation/rounding.h"
#include "worktime/cards/card_month.h"

#include <algorithm>

namespace {

constexpr double leastShareOfPay = 0.4, otherShareOfBenefits = 0.25, alimonyShareOfBenefits = 0.6;

double inGrosze(double amount) { return MyRound(amount, -2); }
double positivePart(double amount) { return std::max(amount, 0.); }

bool isDue(const TKomorBufor &order, const GarnishmentPeriod &period) {
    return CommonPeriods(period.from, period.to, order._OD, order._DO) &&
           !CommonPeriods(period.from, period.to, order.ZAW_OD, order.ZAW_DO);
}

// What an order may take of the position's pay and of its benefits.
struct Parts {
    double pay = 0, benefits = 0;
};

class Garnishing {
public:
    Garnishing(const std::vector<TKomorBufor> &orders, const GarnishedPay &pay,
               const GarnishmentLimits &limits, const GarnishmentPeriod &period)
        : orders(orders), limits(limits), period(period), netPay(pay.KwotaNetto.toDouble()),
          payOfPeriod((pay.KwotaNetto + pay.KwotaNettoWOkresie - pay.ZasNettoRazem).toDouble()),
          benefits((pay.Zas + pay.ZasWOkresie).toDouble()), netBenefits(pay.ZasNettoRazem.toDouble()),
          takenInPeriod(limits.none ? 0 : pay.PotrKwotaWOkresie.toDouble()) {
        freePay = limits.partsApart ? std::max(limits.ofPay, inGrosze(leastShareOfPay * payOfPeriod))
                                    : limits.ofPay;
    }

    void keepCorrection(const TRozl &settlement) { taken.sum += settlement.KWOTA.toDouble(); }

    // Fills the amounts of a settlement; false when nothing is to be taken.
    bool take(const TKomorBufor &order, TRozl &settlement) {
        const double left = order.remaining().toDouble();
        if (left <= 0)
            return false;
        Parts part;
        if (limits.none && (!limits.onlyAlimonyHasNone || order.RODZAJ == alimony)) {
            part.pay = std::min(left, positivePart(netPay - takenSoFar()));
        } else {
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
    double takenSoFar() const { return takenInPeriod + taken.sum; }
    double payable() const { return positivePart(netPay - taken.sum); }
    double shareOfPay(const TKomorBufor &order) const { return payOfPeriod * order.PROCENT / 100; }

    double together(const TKomorBufor &order) const {
        const bool isAlimony = order.RODZAJ == alimony;
        const double ofPay =
            isAlimony ? shareOfPay(order) : std::min(positivePart(payOfPeriod - freePay), shareOfPay(order));
        const double free = isAlimony ? limits.ofBenefitsAlimony : limits.ofBenefits;
        const double ofBenefits =
            std::min((isAlimony ? alimonyShareOfBenefits : otherShareOfBenefits) * benefits,
                     positivePart(benefits - free));
        return inGrosze(positivePart(inGrosze(ofPay) + inGrosze(ofBenefits) - takenSoFar()));
    }

    // Alimony comes first: for other debts what it has taken lowers what exceeds the free amount, and what
    // they have taken themselves lowers their share.
    Parts partsApart(const TKomorBufor &order) const {
        const auto already = [&](int kind, GarnishedPart part) {
            return garnishedInPeriod(orders, kind, period, part).toDouble();
        };
        constexpr int other = 0;
        const bool isAlimony = order.RODZAJ == alimony;
        const int own = isAlimony ? alimony : other, others = isAlimony ? other : alimony;
        double ofPay = shareOfPay(order);
        if (!isAlimony)
            ofPay =
                std::min(positivePart(payOfPeriod - freePay - already(alimony, GarnishedPart::pay)), ofPay);
        const double free = isAlimony ? limits.ofBenefitsAlimony : limits.ofBenefits;
        const double ofBenefits =
            std::min((isAlimony ? alimonyShareOfBenefits : otherShareOfBenefits) * benefits,
                     positivePart(netBenefits - free - already(others, GarnishedPart::benefits)));
        return {inGrosze(positivePart(inGrosze(ofPay) - already(own, GarnishedPart::pay))),
                inGrosze(positivePart(inGrosze(ofBenefits) - already(own, GarnishedPart::benefits)))};
    }

    const std::vector<TKomorBufor> &orders;
    const GarnishmentLimits &limits;
    const GarnishmentPeriod &period;
    double netPay, payOfPeriod, benefits, netBenefits, takenInPeriod, freePay = 0;
};

} // namespace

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
    double part = byPension ? (day < greaterFreeShareFrom ? 0.5 : 0.75) : 1;
    if (byPension)
        amounts.ofBenefits = amounts.ofBenefitsAlimony =
            amounts.leastPension != 0 ? amounts.leastPension : amounts.pay;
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
    for (TKomorBufor &order : orders) {
        const bool due = isDue(order, period);
        if (std::erase_if(order.ROZL, [&](const TRozl &each) { return isOwn(each) && !(due && each.KOR); }))
            order.CHANGED = true;
    }
    Garnishing garnishing(orders, pay, limits, period);
    for (TKomorBufor &order : orders) {
        if (!isDue(order, period))
            continue;
        if (const auto correction = std::ranges::find_if(order.ROZL, isOwn); correction != order.ROZL.end()) {
            garnishing.keepCorrection(*correction);
            continue;
        }
        TRozl settlement = newSettlement;
        if (garnishing.take(order, settlement)) {
            order.ROZL.push_back(settlement);
            order.CHANGED = true;
        }
    }
    return garnishing.taken;
}

Money garnishedInPeriod(std::span<const TKomorBufor> orders, int kind, GarnishmentPeriod period,
                        GarnishedPart part) {
    if (period.byPayment) {
        period.from = CardMonth::of(period.from).first();
        period.to = CardMonth::of(period.to).last();
    }
    Money sum;
    for (const TKomorBufor &order : orders) {
        if ((order.RODZAJ == alimony) != (kind == alimony) || !isDue(order, period))
            continue;
        for (const TRozl &settlement : order.ROZL) {
            const TDateTime day = dateOf(period.byPayment ? settlement.listPaid : settlement.listFrom);
            if (!settlement.ofOrdinaryList || day < period.from || day > period.to)
                continue;
            if (part != GarnishedPart::pay)
                sum += part == GarnishedPart::all ? settlement.KWOTA : settlement.KWOTAZUS;
            else
                sum += settlement.KWOTA - settlement.KWOTAZUS;
        }
    }
    return sum;
}
