#include "benefits/sickness/lowered_pay.h"

#include "benefits/sickness/benefit_codes.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"

#include <algorithm>

namespace {

bool isLoweredBy(int component, const TKartZasBufor &card) {
    const auto definition = MmDM->component(component);
    return definition &&
           isLoweredBySickness(SlotCodes::of(*definition), isMaternityOrUnpaid(card.RIP_ZASILKU));
}

// Such lists alone lower their pay by days of benefits.
bool countsBenefits(int definition) {
    const auto found = LDM->definition(definition);
    return found && std::ranges::count(found->layout.ids[rpSystemowe], int(SysField::TDnZas)) > 0;
}

} // namespace

bool LoweredPay::Other::hasCounted(const TKartZasBufor &card) const {
    return std::ranges::count(cards, card.I) > 0;
}

bool LoweredPay::Other::hasLowered(const TKartZasBufor &card, int component) const {
    const PositionBeside::Component *const found = paid.find(component);
    return found && found->isLowered && hasCounted(card);
}

bool LoweredPay::Other::hasPaidWithout(const TKartZasBufor &card) const {
    return card._DO >= paid.from && card._DO <= paid.to && !hasCounted(card);
}

LoweredPay::LoweredPay(std::span<const TKartZasBufor> cards, std::vector<PositionBeside> positions,
                       Asking _asking)
    : asking(std::move(_asking)) {
    for (PositionBeside &position : positions)
        others.push_back({.paid = std::move(position)});
    for (Other &other : others)
        other.cards = countedBy(other.paid, cards);
}

const LoweredPay::Other *LoweredPay::positionWith(int key) const {
    const auto found = std::ranges::find(others, key, [](const Other &other) { return other.paid.position; });
    return found == others.end() ? nullptr : &*found;
}

bool LoweredPay::isOfPeriod(const Other &other) const {
    return other.paid.from == asking.from && other.paid.to == asking.to;
}

// --- What the others have counted

// An earlier version stored only the number of days. Beyond the cards that the position has settled these are
// days that another one of its period has.
bool LoweredPay::hasPerhapsCounted(const PositionBeside &position, const TKartZasBufor &card) const {
    const Other *const settledBy = positionWith(card.I_POZ_L_PD);
    return settledBy && settledBy->paid.from == position.from && settledBy->paid.to == position.to;
}

std::vector<int> LoweredPay::countedBy(const PositionBeside &position,
                                       std::span<const TKartZasBufor> cards) const {
    std::vector<int> counted = position.benefitCards.value_or(std::vector<int>());
    double daysOfOthers = position.benefitDays;
    for (const TKartZasBufor &card : cards)
        if (card.I_POZ_L_PD == position.position) {
            counted.push_back(card.I);
            daysOfOthers -= card.IL_DNI_ZAS;
        }
    if (!position.benefitCards && daysOfOthers > 0)
        for (const TKartZasBufor &card : cards)
            if (hasPerhapsCounted(position, card))
                counted.push_back(card.I);
    return counted;
}

bool LoweredPay::hasLowered(const TKartZasBufor &card, int component) const {
    return std::ranges::any_of(others, [&](const Other &other) { return other.hasLowered(card, component); });
}

// --- What is left to this position

bool LoweredPay::isSettled(const TKartZasBufor &card) const {
    if (card.I_POZ_L_PD == 0 || card.I_POZ_L_PD == asking.position ||
        std::ranges::count(asking.countedBefore, card.I) > 0)
        return false;
    const Other *const settledBy = positionWith(card.I_POZ_L_PD);
    return !settledBy || !(isOfPeriod(card) || isOfPeriod(*settledBy));
}

bool LoweredPay::isToLower(const TKartZasBufor &card, int component) const {
    if (hasLowered(card, component))
        return false;
    const auto hasCounted = [&card](const Other &other) { return other.hasCounted(card); };
    if (isOfPeriod(card) || std::ranges::none_of(others, hasCounted))
        return true;
    // Late days lower all lists of the month in which they are caught up, and later only what has waited.
    return std::ranges::any_of(others, [&](const Other &other) {
        return isOfPeriod(other) ? hasCounted(other)
                                 : other.hasPaidWithout(card) && (other.paid.find(component) ||
                                                                  other.paid.definition == asking.definition);
    });
}

bool LoweredPay::isCountedBeside(const TKartZasBufor &card) const {
    const auto isFirst = [this](const Other &other) { return other.paid.position < asking.position; };
    if (card.I_POZ_L_PD != 0 && card.I_POZ_L_PD != asking.position)
        return true;
    return std::ranges::any_of(others, [&](const Other &other) {
        return isOfPeriod(other) && other.hasCounted(card) && isFirst(other);
    });
}

bool LoweredPay::isAwaited(const TKartZasBufor &card, std::span<const int> loweredNow) const {
    if (!card.mayReducePay() || MainVar::mainSklZmAng) // then lists count the days of their own engagement
        return false;
    // When a list has come again with the card, whatever it doesn't pay any more can't be lowered.
    const auto hasComeAgain = [&](int definition) {
        return definition == asking.definition || std::ranges::any_of(others, [&](const Other &other) {
                   return other.paid.definition == definition && other.hasCounted(card);
               });
    };
    return std::ranges::any_of(others, [&](const Other &other) {
        return other.hasPaidWithout(card) && countsBenefits(other.paid.definition) &&
               !hasComeAgain(other.paid.definition) &&
               std::ranges::any_of(other.paid.components, [&](const PositionBeside::Component &component) {
                   return isLoweredBy(component.id, card) && !hasLowered(card, component.id) &&
                          std::ranges::count(loweredNow, component.id) == 0;
               });
    });
}

int LoweredPay::heirOf(const TKartZasBufor &card) const {
    const auto counted =
        std::ranges::find_if(others, [&card](const Other &other) { return other.hasCounted(card); });
    return counted == others.end() || isAwaited(card, {}) ? 0 : counted->paid.position;
}
