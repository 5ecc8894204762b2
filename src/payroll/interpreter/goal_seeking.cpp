#include "payroll/interpreter/goal_seeking.h"

#include "foundation/rounding.h"

namespace {

constexpr Money oneGrosz = Money::fromTenThousandths(100), lastWalkFrom = Money::fromTenThousandths(15'000);
constexpr int longestLastWalk = 200;

Money inGrosze(double amount) { return Money::fromDouble(MyRound(amount, -2)); }
Money magnitude(Money amount) { return amount < Money() ? -amount : amount; }

} // namespace

Money TCalcGlobal::nextTrial(Money goal, Money reached, Money tolerance) {
    if (Start)
        begin(goal);
    Enabled = magnitude(reached - goal) > tolerance;
    if (!Enabled)
        return inGrosze(Value.toDouble());
    const bool wasWalking = LM; // else what the field holds says nothing about the values of the walk
    if (!wasWalking) {
        turn(goal, reached);
    } else if (LCount > longestLastWalk) {
        Enabled = false;
        return nearestMiss();
    }
    Value = inGrosze((Dir ? Value + Step : Value - Step).toDouble());
    if (wasWalking)
        noteStepOfWalk(reached - goal);
    return Value;
}

void TCalcGlobal::begin(Money goal) {
    Value = goal * 2;
    Step = inGrosze(magnitude(goal).toDouble() / 10);
    if (Step == Money())
        Step = Money::fromInteger(100);
    Dir = LD = true;
    Start = LM = false;
    LCount = 0;
}

void TCalcGlobal::turn(Money goal, Money reached) {
    LD = std::exchange(Dir, reached < goal);
    if (Dir != LD)
        Step = inGrosze(Step.toDouble() / 2); // half a grosz is a grosz again
    if (Step == oneGrosz && reached > goal && goal > Money()) {
        LM = true;
        Dir = false;
        LastValue = Value;
        Value += lastWalkFrom;
    }
}

void TCalcGlobal::noteStepOfWalk(Money miss) {
    ++LCount;
    if (miss == oneGrosz && PlusValue == Money())
        PlusValue = Value;
    if (miss == -oneGrosz && MinusValue == Money())
        MinusValue = Value;
}

Money TCalcGlobal::nearestMiss() const {
    const int found = (PlusValue != Money()) + (MinusValue != Money());
    return inGrosze(found == 0 ? LastValue.toDouble() : (PlusValue + MinusValue).toDouble() / found);
}
