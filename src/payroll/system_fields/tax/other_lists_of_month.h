#pragma once

#include "platform/system/money.h"

class TCompiler;

// A correction settles its month. What it no longer needs of the month's costs and relief comes off the tax
// of the other lists, which were computed while it took them, and the health insurance that they were spared
// by their limit is due here. So the month costs the same as if the right pay had been entered at once.
//
// The other positions of the corrected list stand on the correction too. They are computed again by
// themselves, and take their part.
//
// It gives them no more than the corrected positions had taken: whatever else is left of the month's they
// went without by the employee's choice.
//
// Below 0 is what an earlier correction has taken of pay that this one takes back.
struct OtherListsOfMonth {
    Money taxBase; // less costs
    Money tax;
    Money taxAboveHealth; // so much more health insurance they could have paid

    Money costsBefore, reliefBefore; // the most that the corrected positions had taken

    // Nothing for a position that corrects none, or is the month's only one.
    static OtherListsOfMonth of(const TCompiler &compiler);

    // Of what is left of the month's: as much as this position can use, and they.
    double costs(double left, double taxedHere) const;
    double relief(double left, double taxHere) const;
};
