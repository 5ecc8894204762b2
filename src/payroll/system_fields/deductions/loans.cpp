// Loans, the bailiff among the deductions, and the deductions that the user has named.

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/deductions/deductible_pay.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"

using namespace SysField;

namespace {

// Of pay whose fields have these values. Bailiffs don't wait for the user's own deductions.
template <typename Value>
double leftFor(int field, double grossPay, double ownDeductions, Value valueOf) {
    // Gross pay of 5000.00, own deductions of 100.00, tax and contributions of 1400.00 and a
    // capital plan sum of 100.00 leave 3500.00 for TKomornik, which ignores the own deductions. If
    // it takes 300.00, then 3100.00 is left for TKZPRata.
    double left = grossPay + valueOf(TNadplPodatUbRok) - (field == TKomornik ? 0 : ownDeductions);
    for (const int taken : fieldLists::taxAndContributions)
        left -= valueOf(taken);
    // The order of the list decides the result. A field that isn't in it gets what all of them
    // leave.
    for (const int earlier : fieldLists::savingsAndDebts) {
        if (earlier == field)
            break;
        left -= valueOf(earlier);
    }
    return left;
}

// Those for bailiffs may go by the month of payment, as their orders do.
double instalments(TCompiler &compiler, const TPrzodek &field, double) {
    if (ZDM->arrPotrcBufor.empty())
        return 0;
    const TSourceData &s = compiler.Source;
    const int id = field.i_pola;
    const bool byPayment = id == TKomornik && MainVar::mainKomorWypl;
    const DayRange days = byPayment ? DayRange{s.DataW, s.DataW} : DayRange{s.DataOd, s.DataDo};
    const DayRange period = byPayment ? monthOfPayment(s) : days;
    Money byOthers; // also on the same list, which may pay several contracts
    // Keeps the address of byOthers, which the call below fills, so byOthers has to be declared
    // before it and outlive the call.
    const WantedSum taken = {.positions =
                                 byPayment ? WantedSum::Positions::paid : WantedSum::Positions::inWagePeriod,
                             .IPole = id,
                             .from = period.from,
                             .to = period.to,
                             .into = &byOthers};
    LDM->addSumsOfOtherPositions({&taken, 1}, s);
    // Gets both the net pay and what is left at this field's turn. For TKomornik, kind 2, they are
    // the same sum.
    return ZDM->GetRata(fieldLists::kindOf(id, fieldLists::deductionsByKind), s.ILista2, s.IPozListy2,
                        KwotaNetto(compiler), payLeftFor(compiler, id), byOthers, days.from, days.to);
}

const FieldRules deductionRules(fieldLists::deductionsByKind, instalments);

} // namespace

// Only the two capital plan fields stand before TKomornik in savingsAndDebts, so moving it there
// would change the net pay everywhere.
Money KwotaNetto(const TCompiler &compiler) { return payLeftFor(compiler, TKomornik); }

// May be negative when more was taken than earned; callers that need a floor set it themselves.
Money payLeftFor(const TCompiler &compiler, int field) {
    return Money::fromDouble(
        toGrosz(leftFor(field, PlacaBrutto(compiler), compiler.SumaSkladnikowWgKodu(kodWRP, warEqual, 1),
                        [&](int each) { return compiler.Sys(each); })));
}

Money keptOfEarlierPay(TCompiler &compiler, int field) {
    if (!compiler.Source.Korekta2)
        return {};
    const auto before = [&](int each) { return onCorrected(compiler, each); };
    const double left =
        leftFor(field, before(TPlacaBrutto), componentsOnCorrected(compiler, &SlotCodes::WRP, 1), before);
    // The smaller of the old and the new remainder counts. If 1000.00 was left, the field took
    // 200.00 and 1200.00 is left now, the employee has kept 800.00; if only 150.00 is left now,
    // the difference is negative and becomes zero.
    const double stillLeft = std::min(left, payLeftFor(compiler, field).toDouble());
    return notNegative(Money::fromDouble(toGrosz(stillLeft - before(field))));
}
