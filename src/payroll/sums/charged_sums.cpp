#include "payroll/sums/charged_sums.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/insurance/capital_plan.h"

#include <algorithm>

namespace {

using ListDate = PositionSelection::ListDate;

// Income uses up brackets and exemptions when it is paid. All else is settled with the month for which a
// position was computed: that of a correction is the month that it corrects, whenever it is paid.
bool countsWhenPaid(int IPole) {
    return IPole == SysField::TPodstOpodat || IPole == SysField::TObnPodstOpodat26 ||
           IPole == StoredColumn::baseOfFirstBracket || IPole == StoredColumn::exemptByScale ||
           IPole == StoredColumn::authorCosts;
}

bool isCorrection(const std::shared_ptr<const StoredPosition> &position) {
    return position->X_IKorLista2 != 0;
}

bool isExempt(const std::shared_ptr<const StoredPosition> &position) {
    static const size_t exemptIncome = ChargedAmount::of(SysField::TObnPodstOpodat26).column;
    return position->charged[exemptIncome] != Money();
}

bool isFreeOfHealthInsurance() {
    const auto definition = LDM->ListaT->Active() ? LDM->definitionOfList() : nullptr;
    return definition && definition->X_NOKASA;
}

} // namespace

Money ChargedSums::chargedSum(int IPole, const PositionSelection &wanted, const QString &KTU) {
    const ChargedAmount &amount = ChargedAmount::of(IPole);
    if (amount.rules == ChargedAmount::Rules::health && isFreeOfHealthInsurance())
        return {};
    PositionSelection selection = wanted;
    selection.by = amount.isContribution() ? ListDate::paymentForInsurer : ListDate::payment;
    Rows positions = storedPositions(selection);
    if (!amount.isContribution() && !countsWhenPaid(IPole)) {
        std::erase_if(positions, isCorrection);
        selection.by = ListDate::correctedPayment;
        std::ranges::copy_if(storedPositions(selection), std::back_inserter(positions), isCorrection);
    }
    std::erase_if(positions, [&](const auto &position) { return !amount.isCountedOn(*position, KTU); });
    if (IPole == SysField::TPodstPPK)
        return baseOfCapitalPlan(positions, selection.X_IPracownik);
    // An exempt position notes what it would have taken if it were taxed, so later ones note too little. What
    // they were granted stands in their fields; only the relief of 2021, which was less, has none.
    const bool asGranted = amount.grantedAs != 0 && std::ranges::any_of(positions, isExempt);
    const auto grantedOn = [&](const StoredPosition &position) {
        const Money granted = valuesOf(position)->field(amount.grantedAs);
        return IPole == StoredColumn::grantedReliefOf2022
                   ? std::clamp(amountOn(position, amount), std::min(granted, Money()),
                                std::max(granted, Money()))
                   : granted;
    };
    Money sum;
    for (const auto &position : positions)
        sum += asGranted ? grantedOn(*position) : amountOn(*position, amount);
    if (IPole != SysField::TObnPodstOpodat26 && IPole != StoredColumn::exemptByScale)
        return sum;
    // A correction that exempts what had been paid already uses up the exemption of that year.
    const auto exemptedLater = [&](const StoredPosition &position) {
        const Money exempt = amountOn(position, amount);
        if (position.X_IKorLista2 == 0 || exempt == Money() || !amount.isCountedOn(position, KTU))
            return Money();
        const auto values = valuesOf(position);
        const Money added =
            values->field(SysField::TPrzychodBrutto) - values->field(SysField::TZasOpodatZUSRazem);
        return exempt - std::clamp(exempt, std::min(added, Money()), std::max(added, Money()));
    };
    for (const auto &position : positions)
        sum -= exemptedLater(*position);
    selection.by = ListDate::correctedPayment;
    for (const auto &position : storedPositions(selection))
        sum += exemptedLater(*position);
    return sum;
}

Money ChargedSums::amountOn(const StoredPosition &position, const ChargedAmount &amount) {
    return amount.column == ChargedAmount::noColumn ? valuesOf(position)->field(amount.IPole)
                                                    : position.charged[amount.column];
}

// The greatest of what was stored as such, and of the two bases that stand for it on older positions. An
// employee may join the plan more than once; what was paid before the last time doesn't count.
Money ChargedSums::baseOfCapitalPlan(const Rows &positions, int employee) {
    const TDateTime joined = positions.empty() ? 0 : CapitalPlan::lastJoinedPPK(employee);
    if (joined == 0)
        return {};
    const size_t pensionBase = ChargedAmount::of(SysField::TPodstWymER).column,
                 sicknessBase = ChargedAmount::of(SysField::TPodstWymCW).column;
    Money stored, ofPension, ofSickness;
    for (const auto &position : positions)
        if (position->Data_wyplaty >= joined) {
            stored += valuesOf(*position)->field(SysField::TPodstPPK);
            ofPension += position->charged[pensionBase];
            ofSickness += position->charged[sicknessBase];
        }
    return std::max({stored, ofPension, ofSickness});
}

Money ChargedSums::fieldSum(int IPole, const PositionSelection &selection) {
    Money sum;
    for (const auto &position : storedPositions(selection))
        sum += valuesOf(*position)->field(IPole);
    return sum;
}

Money ChargedSums::pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(int IPole, int IPozListy, int IPracownik,
                                                          Days months, const QString &KTU) {
    beginSum();
    return chargedSum(IPole,
                      {.X_IPracownik = IPracownik,
                       .days = months,
                       .withoutPosition = IPozListy,
                       .correctedList = GlobalIKorListy2},
                      KTU);
}

Money ChargedSums::pzlstSumaPolaWgNumeruIOkresuWyn(int IPole, int IPozListy, int IZatr, Days days) {
    beginSum();
    return fieldSum(IPole, {.X_IZatrudnienie = IZatr,
                            .by = ListDate::wagePeriod,
                            .days = days,
                            .withoutPosition = IPozListy,
                            .correctedList = GlobalIKorListy2});
}

// --- All at once

Money ChargedSums::sumOf(const WantedSum &sum, const PositionIdentity &position) {
    PositionSelection selection = {.X_IPracownik = position.IPracownik,
                                   .days = {sum.from, sum.to},
                                   .withoutPosition = position.IPozListy,
                                   .correctedList = GlobalIKorListy2};
    if (sum.positions == WantedSum::Positions::ofEmployee) {
        // An employee's mandate may have his title, but health insurance is limited by the tax of each
        // contract by itself, and by that of all jobs together.
        if (ChargedAmount::of(sum.IPole).rules == ChargedAmount::Rules::health) {
            selection.contractKind = position.contract.kind;
            if (position.contract.kind != nuUmPraca)
                selection.contracts = position.contract.terms;
        }
        return chargedSum(sum.IPole, selection, sum.KTU);
    }
    selection.X_IZatrudnienie = position.IZatrudnienie;
    if (sum.positions == WantedSum::Positions::inWagePeriod) {
        selection.by = ListDate::wagePeriod;
        return fieldSum(sum.IPole, selection);
    }
    if (sum.positions == WantedSum::Positions::paidOnOtherLists)
        selection.withoutList = position.ILista;
    return sumOfFields({sum.IPole}, selection);
}

void ChargedSums::addSumsOfOtherPositions(std::span<const WantedSum> sums, const PositionIdentity &position) {
    beginSum();
    if (sums.empty())
        return;
    readAhead(position.IPracownik, {std::ranges::min(sums, {}, &WantedSum::from).from,
                                    std::ranges::max(sums, {}, &WantedSum::to).to});
    for (const WantedSum &sum : sums)
        *sum.into += sumOf(sum, position);
}
