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

BaseByBracket baseAroundThreshold(Money belowThreshold, Money aboveThreshold, Money exempt) {
    if (exempt == Money() || aboveThreshold < Money())
        return {belowThreshold - exempt, aboveThreshold, Money()};
    return {notNegative(belowThreshold - exempt),
            notNegative(aboveThreshold - notNegative(exempt - belowThreshold)), Money()};
}

Money takenOfFirstBracket(Money left, Money changeOfBase) {
    return left < Money() && changeOfBase <= Money() ? changeOfBase - left
                                                     : notNegative(left) - notNegative(left - changeOfBase);
}
