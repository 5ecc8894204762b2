/*
 * Works out what an employee pays into a savings fund. savingsRules ties the fields of
 * savingsByKind to savingsContribution, which sets the amount due against payLeftFor less
 * keptOfEarlierPay and then has ZDM either take the contribution or clear it. accountsDecide tells
 * other code whether a field depends on the employee's accounts.
 */
#include "benefits/benefits_module.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/deductions/deductible_pay.h"
#include "payroll/system_fields/field_lists.h"
#include "payroll/system_fields/field_values.h"

// Contributions to the savings funds are taken once in a wage period, by the first list that has the field
// and enough pay left: whole or not at all, like instalments.

namespace {

double savingsContribution(TCompiler &compiler, const TPrzodek &field, double) {
    // Comes before the linked component is read, so without an account the component's amount
    // isn't taken either.
    if (ZDM->arrWkladBufor.empty())
        return 0;
    const TSourceData &s = compiler.Source;
    const int fund = fieldLists::kindOf(field.i_pola, fieldLists::savingsByKind);
    const Money takenAlready = LDM->pzlstSumaPolaWgNumeruIOkresuWyn(field.i_pola, s.IPozListy,
                                                                    s.IZatrudnienie, {s.DataOd, s.DataDo});
    const bool isLinked = field.link_skl > 0;
    const Money linked = isLinked ? Money::fromDouble(compiler.Pobierz_SkladnikWw(field.link_skl)) : Money();
    const Money due =
        isLinked ? linked
                 : Money::fromDouble(ZDM->_GetWklad(fund, s.ILista2, s.IPozListy2, s.DataOd, s.DataDo));
    const Money left = payLeftFor(compiler, field.i_pola) - keptOfEarlierPay(compiler, field.i_pola);
    // An amount equal to what is left is still taken: 100.00 of 100.00 passes, 100.00 of 99.99
    // doesn't.
    if (takenAlready > Money() || due > notNegative(left)) {
        ZDM->ZerujWklad(fund, s.ILista2, s.IPozListy2, s.DataOd, s.DataDo, s.DataW);
        return 0;
    }
    return toGrosz(
        ZDM->GetWklad(fund, s.ILista2, s.IPozListy2, s.DataOd, s.DataDo, s.DataW, linked, isLinked));
}

const FieldRules savingsRules(fieldLists::savingsByKind, savingsContribution);

} // namespace

bool accountsDecide(int field) {
    const size_t fund = size_t(fieldLists::kindOf(field, fieldLists::savingsByKind));
    // For a field outside savingsByKind kindOf gives the size of the list, which fails this test.
    return fund < std::size(fieldLists::savingsByKind) && !ZDM->arrWkladBufor.empty();
}
