#pragma once

// What a system field holds on a list that evens out an earlier one.
enum class OnCorrection {
    asUsual,
    whole,      // its value, shown unrounded
    difference, // less what the earlier lists paid
    nothing,    // it isn't even computed, as that would claim entries of the registers
    sum,        // with what the corrected list holds, which so carries the whole chain
};
OnCorrection onCorrection(int field);

// The field sums up what the position pays, or is charged on it.
bool isMadeOfPay(int field);
// On such a list it holds only what that adds to the month.
bool holdsAddition(int field);
