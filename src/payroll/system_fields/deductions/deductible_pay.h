#pragma once

#include "benefits/deductions/garnishment_limits.h"

class TCompiler;

// The position's pay after tax, contributions and the capital plan.
Money KwotaNetto(const TCompiler &compiler);

// What of it a loan, a deduction or savings may take: only what those before it have left
// (fieldLists::savingsAndDebts).
Money payLeftFor(const TCompiler &compiler, int field);
// The part of it that the employee has got from the lists which the position corrects. Nothing can be taken
// of that any more.
Money keptOfEarlierPay(TCompiler &compiler, int field);
GarnishedPay payForGarnishments(const TCompiler &compiler);

// The field contributes to a savings fund, and the employee has an account there: what of a linked component
// is taken depends on the account, or he would pay what nobody credits to him.
bool accountsDecide(int field);
