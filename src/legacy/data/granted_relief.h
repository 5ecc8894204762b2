#pragma once

#include "hr/pay_inputs/deduction_slots.h"

#include <array>

// What may be deducted from tax in all, and the positions of pay lists that have deducted some of it.
struct GrantedRelief {
    struct Slot {
        int position = 0; // 0: it is free
        Money deducted;
        friend bool operator==(const Slot &, const Slot &) = default;
    };

    int owner = 0; // the employment or employee; 0 when he has no row, and so nothing to take
    Money amount;
    std::array<Slot, deductionSlots> slots;

    Slot *slotOf(int position);        // none when it has none
    Slot *slotFor(int position);       // its own, else the first free one; none once all are taken
    Money leftFor(int position) const; // by the others: it may take its own share anew
};
