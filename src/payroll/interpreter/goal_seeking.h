#pragma once

#include "platform/system/money.h"

// The search for the value of a component at which a system field reaches a goal (the built-in calcgl). The
// position is computed again for as long as Enabled is set.
//
// The trial value halves its step at each change of direction. Roundings make the field jump, so at the step
// of one grosz it goes 1.50 up and walks down, and settles for a miss by one grosz when no value hits.
struct TCalcGlobal {
    bool Enabled = false, Start = true;
    Money Value, Step, LastValue;
    Money PlusValue, MinusValue;  // the first values that missed by a grosz, above and below
    bool Dir = false, LD = false; // upwards: now, and in the round before
    bool LM = false;              // in the last walk
    int LCount = 0;               // its steps

    bool isUsed() const { return !Start; }

    // The value to try next, given what the field holds now.
    Money nextTrial(Money goal, Money reached, Money tolerance);

private:
    void begin(Money goal);
    void turn(Money goal, Money reached);
    void noteStepOfWalk(Money miss);
    Money nearestMiss() const;
};
