/*
 * Finds the slot of a position and reckons what it may deduct.
 */
#include "legacy/data/granted_relief.h"

GrantedRelief::Slot *GrantedRelief::slotOf(int position) {
    const auto found = std::ranges::find(slots, position, &Slot::position);
    return found == slots.end() ? nullptr : &*found;
}

GrantedRelief::Slot *GrantedRelief::slotFor(int position) {
    if (owner == 0)
        return nullptr;
    Slot *const own = slotOf(position);
    // Position 0 marks a free slot, so searching for 0 finds the first free one.
    return own ? own : slotOf(0);
}

// Of 100, with 30 deducted by position 5 and 20 by position 7, position 5 may take 80.
Money GrantedRelief::leftFor(int position) const {
    Money left = amount;
    for (const Slot &slot : slots)
        if (slot.position != position)
            left -= slot.deducted;
    return left;
}
