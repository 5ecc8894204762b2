/*
 * Works out from one row's quantity, price and periods what the item and its money equivalent are
 * worth, storing nothing.
 */
#include "hr/equipment/equipment_amounts.h"

#include "hr/equipment/service_life.h"

int EquipmentEntry::monthsOfService() const { return wholeMonths(service); }

Money EquipmentEntry::value() const { return price * quantity; }

Money EquipmentEntry::monthlyEquivalent() const {
    const int months = monthsOfService();
    return months < 1 ? Money() : value() / Money::fromInteger(months);
}

// Nothing, unlike zero, means that no equivalent applies: neither money instead of the item nor an
// extension.
std::optional<Money> EquipmentEntry::equivalent() const {
    if (isEquivalent)
        return price * equivalentQuantity;
    return extension.isEmpty() ? std::nullopt : std::optional(monthlyEquivalent() * equivalentMonths);
}

Money EquipmentEntry::equivalentWithoutAbsence() const {
    return equivalent().value_or(Money()) - monthlyEquivalent() * monthsAbsent;
}
