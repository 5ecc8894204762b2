#pragma once

#include "foundation/dates/okres.h"
#include "platform/system/money.h"

#include <optional>

// What a row of the records card is worth: the item itself, and the money for an employee who uses his own
// clothes or wears the firm's longer than he has to.
struct EquipmentEntry {
    int quantity = 0;
    Money price;
    TOkres service, extension;
    bool isEquivalent = false; // money instead of the item
    int equivalentQuantity = 0, equivalentMonths = 0, monthsAbsent = 0;

    int monthsOfService() const;
    Money value() const;
    Money monthlyEquivalent() const;
    std::optional<Money> equivalent() const;
    Money equivalentWithoutAbsence() const;
};
