#include "payroll/calculator/middle_class_relief.h"

#include "foundation/law.h"
#include "payroll/explanations/explanation_text.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/posted_workers.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "payroll/system_fields/totals/gross_income.h"
#include "payroll/tables/component_codes.h"
#include "platform/system/format_number.h"

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

constexpr Money highestYearlyPay = Money::fromInteger(133'692);

Money payUnderRelief(TCompiler &compiler) {
    const double ofWork = compiler.SumaSkladnikowWgKodu(kodWPO, warEqual, IncomeKind::pay) +
                          compiler.SumaSkladnikowWgKodu(kodWPO, warEqual, IncomeKind::payWithAuthorsCosts) +
                          sumOfFields(compiler, fieldLists::incomeOfWork) + GetPrzychodPPK(compiler);
    const double exempt = GetPrzychodZwol26(compiler),
                 taxed = incomeWithoutAllowances(compiler, ofWork, TypedAllowances::daysAndAmount) +
                         compiler.Sys(TWynagrPraktAbs) - (exempt - exemptMaternityBenefit(compiler, exempt));
    return Money::fromDouble(std::max(toGrosz(taxed), 0.));
}

void warnOfLimit(const TCompiler &compiler, const QString &text) {
    if (!compiler.Mode26 && !compiler.Mode2022A)
        warnInLastLap(compiler, aboutEmployee(text));
}

// The pay of all positions of the month; 0 when the year's is too high.
Money payOfMonth(const TCompiler &compiler, Money pay) {
    const TSourceData &s = compiler.Source;
    if (pay + s.P_UKSR > highestYearlyPay) {
        warnOfLimit(compiler, u"Przekroczony roczny próg ulgi dla klasy średniej"_s);
        return {};
    }
    const Money ofMonth = pay + s.P_UKS;
    if (ofMonth.toDouble() > highestMiddleClassPay)
        warnOfLimit(compiler, u"Przekroczony miesięczny próg ulgi dla klasy średniej"_s);
    return ofMonth;
}

QString explainedRelief(Money ofMonth, Money due, Money granted, Money relief) {
    ExplanationText text;
    if (const MiddleClassRange *range = middleClassRange(ofMonth.toDouble())) {
        text.amount(u"UKS_podstawa_zakresP"_s, range->from);
        text.amount(u"UKS_podstawa_zakresK"_s, range->until);
        text.DWM(u"UKS_wzor_zakres"_s,
                 u'(' + formatAmount(ofMonth) + range->formula.toString() + formatAmount(due));
    }
    text.amount(u"UKS_Przychod"_s, ofMonth);
    text.amount(u"UKS_wyliczone"_s, relief);
    const QString subtracted =
        granted < Money() ? u'(' + formatAmount(granted) + u')' : formatAmount(granted);
    text.DWM(u"UKS_wynik_koncowy"_s,
             formatAmount(due) + u" - "_s + subtracted + u" = "_s + formatAmount(relief));
    return text.text();
}

// Computed for the month, less what its other positions have got: below 0 when they got too much.
double reliefOfMiddleClass(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    s.UKS_wyjasnienia.clear();
    if (s.DataW < taxRulesOf2022From)
        return 0;
    const Money pay = payUnderRelief(compiler);
    s.PodstUKS = pay - LDM->GetKorPodstUKS2();
    if (!isChosen(u"UlgaKlSr", s.DataW))
        return 0;
    const Money ofMonth = payOfMonth(compiler, pay), due = middleClassRelief(ofMonth.toDouble());
    const double relief = toGrosz((due - s.UKS).toDouble());
    s.UKS_wyjasnienia = explainedRelief(ofMonth, due, s.UKS, Money::fromDouble(relief));
    return relief;
}

const FieldRules middleClassRules{{TUlgaKlasaSr, reliefOfMiddleClass}};

} // namespace
