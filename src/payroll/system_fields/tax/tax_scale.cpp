#include "payroll/system_fields/tax/tax_scale.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/field_values.h"

#include <algorithm>

double rateOfBracket(const TCompiler &compiler, int bracket) {
    if (bracket == 1)
        return compiler.GetFirstProgPodat();
    return rateOf(SysField::TPodatDoch, bracket == 2 ? ParameterKey(u"procent2") : ParameterKey(u"procent3"));
}

int appliedBracket(int reached, bool lowered, bool raised) {
    if (lowered)
        return std::max(reached - 1, 1);
    return raised ? std::min(reached + 1, 3) : reached;
}

TaxBrackets taxBrackets(const TSourceData &results) {
    if (!results.P_PROG)
        return {};
    const int reached = results.PO_D40 > 0 ? 3 : results.PO_D30 > 0 ? 2 : 1;
    return {reached, appliedBracket(reached, results.PO_OB, results.PO_PO)};
}

double taxRateOfPosition(const TCompiler &compiler) {
    return rateOfBracket(compiler, std::max(taxBrackets(compiler.Source).applied, 1));
}

BaseByBracket baseInReachedBracket(Money base, Money earlierMonths, Money threshold1, Money threshold2) {
    if (threshold2 != Money() && earlierMonths >= threshold2)
        return {Money(), Money(), base};
    if (earlierMonths >= threshold1)
        return {Money(), base, Money()};
    return {base, Money(), Money()};
}

namespace {

// What a correction has taken over from other positions: one part is below 0 for it. It is more than 0 when
// they were taxed above the threshold, and less when it pays there what they have been given back.
Money takenOver(Money belowThreshold, Money aboveThreshold) {
    return belowThreshold > Money() ? std::min(belowThreshold, notNegative(-aboveThreshold))
                                    : -std::min(-belowThreshold, notNegative(aboveThreshold));
}

} // namespace

BaseByBracket baseAroundThreshold(Money belowThreshold, Money aboveThreshold, Money exempt) {
    if (exempt == Money())
        return {belowThreshold, aboveThreshold, Money()};
    const Money ofOthers = takenOver(belowThreshold, aboveThreshold), below = belowThreshold - ofOthers,
                above = aboveThreshold + ofOthers;
    return {notNegative(below - exempt) + ofOthers,
            notNegative(above - notNegative(exempt - below)) - ofOthers, Money()};
}

Money changeOfFirstBracket(Money left, Money above, Money changeOfBase) {
    return std::max(std::min(left, above + changeOfBase), std::min(changeOfBase, Money()));
}

double taxGivenBack(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    const Money ofOthers = takenOver(Money::fromDouble(s.PO_D19), Money::fromDouble(s.PO_D30));
    if (!s.P_PROG || ofOthers == Money())
        return 0;
    const auto rate = [&](int bracket) {
        return rateOfBracket(compiler, appliedBracket(bracket, s.PO_OB, s.PO_PO));
    };
    return ofOthers.toDouble() * (rate(2) - rate(1)) / 100;
}
