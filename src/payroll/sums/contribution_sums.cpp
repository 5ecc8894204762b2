#include "payroll/sums/contribution_rates.h"

#include "foundation/rounding.h"
#include "payroll/pay_component_module.h"
#include "payroll/sums/chosen_components.h"
#include "payroll/system_fields/field_ids.h"

namespace {

ContributionRates ratesOf(const StoredPosition &position) {
    const DateParts paid = decodeDate(position.Data_wyplaty);
    return contributionRatesOf(paid.year, paid.month);
}

} // namespace

Money percentOf(Money amount, double percent) {
    return Money::fromDouble(MyRound(amount.toDouble() * percent / 100, -2));
}

ContributionRates contributionRatesOf(int year, int month) {
    const auto rate = [&](QStringView name) {
        return MmDM->PobierzWartParametruOd(name, year, month, true).toDouble();
    };
    return {rate(u"proc_skladki_e_prac"), rate(u"proc_skladki_r_prac"), rate(u"proc_skladki_ch")};
}

double ChargedContributions::rate(const ContributionRates &rates) const {
    const double sickness = MyRound(rates.sickness, -2);
    if (PodstWymCW == Money())
        return sickness + MyRound(rates.pension + rates.disability, -2);
    const double base = PodstWymCW.toDouble();
    return sickness + (contributions.toDouble() - base * sickness / 100) / base * 100;
}

ChargedContributions ContributionSums::chargedOn(const StoredPosition &position) {
    const auto values = valuesOf(position);
    return {.PodstWymER = values->field(SysField::TPodstWymER),
            .PodstWymCW = values->field(SysField::TPodstWymCW),
            .contributions = values->field(SysField::TSklPracZUS_E) + values->field(SysField::TSklPracZUS_R) +
                             values->field(SysField::TSklPracZUS_C)};
}

Money ContributionSums::pzlstSumaSklWgKoduIKartotekiZUSPrac(Condition condition, int ILista,
                                                            int IZatrudnienie, Days months) {
    const ChosenComponents chosen(*this, condition, ssklWszystkie);
    PositionSelection selection = selectionByCards(IZatrudnienie, months, averaging);
    selection.withoutList = ILista;
    return sumOver(selection, [&](const StoredPosition &position) {
        const ChargedContributions charged = chargedOn(position);
        const ContributionRates rates = ratesOf(position);
        const Money amount = chosen.sum(valuesOf(position)->components);
        // A correction that only takes back the pension base has no pay on which its contributions would
        // fall.
        constexpr int paidByTheHalfYear = 11;
        const bool takesBackTheBase = condition.value == paidByTheHalfYear && position.X_IKorLista2 > 0 &&
                                      charged.PodstWymER < Money() && charged.PodstWymCW == Money() &&
                                      amount == Money();
        return takesBackTheBase ? percentOf(charged.PodstWymER, MyRound(rates.pension + rates.disability, -2))
                                : percentOf(amount, charged.rate(rates));
    });
}

Money ContributionSums::pzlstSumaPolaWgNumeruIKartotekiZUSPrac(int IPole, int IZatrudnienie, Days months) {
    return pzlstSumaPolaWgNumeruIKartotekiZUSPracEx({IPole}, IZatrudnienie, months);
}

Money ContributionSums::pzlstSumaPolaWgNumeruIKartotekiZUSPracEx(const TIdeArray &ArrPole, int IZatrudnienie,
                                                                 Days months) {
    return sumOver(selectionByCards(IZatrudnienie, months, averaging), [&](const StoredPosition &position) {
        const double rate = MyRound(chargedOn(position).rate(ratesOf(position)), -2);
        Money sum;
        for (const int field : ArrPole)
            sum += percentOf(valuesOf(position)->field(field), rate);
        return sum;
    });
}
