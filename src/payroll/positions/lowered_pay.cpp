#include "payroll/positions/lowered_pay.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"

#include <algorithm>

namespace {

// A correction goes on from the latest one that has computed its position, which may be itself.
std::optional<std::vector<int>> countedLastTime(const TSourceData &computed,
                                                const AbsenceRegister &absences) {
    auto counted = AbsencesOfPosition::storedBy(computed.IPozListy).*absences.counted;
    if (!counted && computed.Korekta2)
        for (const CorrectedPosition &corrected :
             LDM->correctedPositions(computed.IKorListy2, computed.IZatrudnienie, computed.NZatr))
            if (counted = AbsencesOfPosition::storedBy(corrected.X_I).*absences.counted; counted)
                break;
    return counted;
}

} // namespace

bool LoweredPay::Asking::hasCounted(int absence) const {
    return countedBefore && std::ranges::count(*countedBefore, absence) > 0;
}

bool LoweredPay::Other::hasCounted(const LoweringDays &days) const {
    return std::ranges::count(counted, days.key) > 0;
}

bool LoweredPay::Other::hasLowered(const LoweringDays &days, int component) const {
    const PositionBeside::Component *const found = paid.find(component);
    return found && found->isLowered && hasCounted(days);
}

bool LoweredPay::Other::hasPaidWithout(const LoweringDays &days) const {
    return days.last >= paid.from && days.last <= paid.to && !hasCounted(days);
}

LoweredPay::LoweredPay(const AbsenceRegister &_absences, std::span<const LoweringDays> all,
                       std::vector<PositionBeside> positions, Asking _asking)
    : absences(_absences), asking(std::move(_asking)) {
    for (PositionBeside &position : positions)
        others.push_back({.paid = std::move(position)});
    for (Other &other : others)
        other.counted = countedBy(other.paid, all);
}

LoweredPay LoweredPay::before(const TSourceData &computed, int definition, const AbsenceRegister &absences,
                              std::span<const LoweringDays> all, std::span<const LoweringDays> concerning,
                              int corrected) {
    PositionsWanted wanted = PositionsWanted::beside(computed);
    if (corrected > 0)
        wanted.withoutCorrected = corrected;
    Asking asking = {
        .position = computed.IPozListy2, .definition = definition, .from = wanted.from, .to = wanted.to};
    if (!all.empty())
        asking.countedBefore = countedLastTime(computed, absences);
    const auto lookFor = [&](const auto &isOpen) { // true when more positions than before may tell of one
        const TDateTime first = wanted.absentFrom, last = wanted.absentTo;
        for (const LoweringDays &days : concerning)
            if (isOpen(days)) {
                wanted.absentFrom =
                    wanted.absentFrom == 0 ? days.last : std::min(wanted.absentFrom, days.last);
                wanted.absentTo = std::max(wanted.absentTo, days.last);
            }
        return wanted.absentFrom != first || wanted.absentTo != last;
    };
    lookFor([&](const LoweringDays &days) {
        return days.settledBy == 0 || days.settledBy == asking.position || days.last >= wanted.from ||
               asking.hasCounted(days.key);
    });
    std::vector<PositionBeside> others = positionsBeside(wanted);
    const auto isCaughtUpBeside = [&](const LoweringDays &days) {
        const auto settledBy = std::ranges::find(others, days.settledBy, &PositionBeside::position);
        return settledBy != others.end() && settledBy->from == wanted.from && settledBy->to == wanted.to;
    };
    if (lookFor(isCaughtUpBeside))
        others = positionsBeside(wanted);
    return {absences, all, std::move(others), std::move(asking)};
}

const LoweredPay::Other *LoweredPay::positionWith(int key) const {
    const auto found = std::ranges::find(others, key, [](const Other &other) { return other.paid.position; });
    return found == others.end() ? nullptr : &*found;
}

bool LoweredPay::isOfPeriod(const Other &other) const {
    return other.paid.from == asking.from && other.paid.to == asking.to;
}

bool LoweredPay::isLoweredBy(int component, const LoweringDays &days) const {
    const auto definition = MmDM->component(component);
    return definition && absences.lowers(*definition, days.kind);
}

bool LoweredPay::isCountedOn(int definition, const LoweringDays &days) const {
    const auto found = LDM->definition(definition);
    return found && absences.isCountedOn(*found, days.kind);
}

// --- What the others have counted

// An earlier version stored only the number of days. Beyond those that the position has settled these are
// days that another one of its period has.
bool LoweredPay::hasPerhapsCounted(const PositionBeside &position, const LoweringDays &days) const {
    const int settledBy = days.settledBy != 0 ? days.settledBy : days.paidBy;
    if (settledBy != 0 && settledBy == asking.position)
        return position.from == asking.from && position.to == asking.to;
    const Other *const found = positionWith(settledBy);
    return found && found->paid.from == position.from && found->paid.to == position.to;
}

std::vector<int> LoweredPay::countedBy(const PositionBeside &position,
                                       std::span<const LoweringDays> all) const {
    const std::optional<std::vector<int>> &stored = position.absences.*absences.counted;
    std::vector<int> counted = stored.value_or(std::vector<int>());
    double daysOfOthers = position.benefitDays;
    for (const LoweringDays &days : all)
        if (days.settledBy == position.position || (!stored && days.paidBy == position.position)) {
            counted.push_back(days.key);
            daysOfOthers -= days.days;
        }
    const auto hasCountedMore = [&](const LoweringDays &days) {
        if (absences.daysAreStored)
            return daysOfOthers > 0;
        return std::ranges::any_of(position.components, [&](const PositionBeside::Component &component) {
            return component.isLowered && isLoweredBy(component.id, days);
        });
    };
    if (stored)
        return counted;
    for (const LoweringDays &days : all) {
        // While pay waited for them, nobody had settled them.
        const bool isOpen = absences.daysAreStored && days.settledBy == 0 && !days.neverWait &&
                            days.last <= position.to && days.days <= daysOfOthers;
        if (isOpen)
            daysOfOthers -= days.days;
        if (isOpen || (hasPerhapsCounted(position, days) && hasCountedMore(days)))
            counted.push_back(days.key);
    }
    return counted;
}

bool LoweredPay::hasLowered(const LoweringDays &days, int component) const {
    return std::ranges::any_of(others, [&](const Other &other) { return other.hasLowered(days, component); });
}

// --- What is left to this position

bool LoweredPay::isSettled(const LoweringDays &days) const {
    if (days.settledBy == 0 || days.settledBy == asking.position || asking.hasCounted(days.key))
        return false;
    const Other *const settledBy = positionWith(days.settledBy);
    return !settledBy || !(isOfPeriod(days) || isOfPeriod(*settledBy));
}

bool LoweredPay::isToLower(const LoweringDays &days, int component) const {
    if (hasLowered(days, component))
        return false;
    const auto hasCounted = [&days](const Other &other) { return other.hasCounted(days); };
    if (isOfPeriod(days) || std::ranges::none_of(others, hasCounted))
        return true;
    // Late days lower all lists of the month in which they are caught up, and later only what has waited.
    return std::ranges::any_of(others, [&](const Other &other) {
        return isOfPeriod(other) ? hasCounted(other)
                                 : other.hasPaidWithout(days) && (other.paid.find(component) ||
                                                                  other.paid.definition == asking.definition);
    });
}

bool LoweredPay::isCountedBeside(const LoweringDays &days) const {
    const auto isFirst = [this](const Other &other) { return other.paid.position < asking.position; };
    if (days.settledBy != 0 && days.settledBy != asking.position)
        return true;
    return std::ranges::any_of(others, [&](const Other &other) {
        return isOfPeriod(other) && other.hasCounted(days) && isFirst(other);
    });
}

bool LoweredPay::isAwaited(const LoweringDays &days, std::span<const int> loweredNow) const {
    if (days.neverWait || *absences.areOfEngagements) // then lists count the days of their own engagement
        return false;
    // When a list has come again with the days, whatever it doesn't pay any more can't be lowered.
    const auto hasComeAgain = [&](int definition) {
        return definition == asking.definition || std::ranges::any_of(others, [&](const Other &other) {
                   return other.paid.definition == definition && other.hasCounted(days);
               });
    };
    return std::ranges::any_of(others, [&](const Other &other) {
        return other.hasPaidWithout(days) && isCountedOn(other.paid.definition, days) &&
               !hasComeAgain(other.paid.definition) &&
               std::ranges::any_of(other.paid.components, [&](const PositionBeside::Component &component) {
                   return isLoweredBy(component.id, days) && !hasLowered(days, component.id) &&
                          std::ranges::count(loweredNow, component.id) == 0;
               });
    });
}

int LoweredPay::heirOf(const LoweringDays &days) const {
    const auto counted =
        std::ranges::find_if(others, [&days](const Other &other) { return other.hasCounted(days); });
    return counted == others.end() || isAwaited(days, {}) ? 0 : counted->paid.position;
}
