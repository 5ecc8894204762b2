#include "foundation/main_var.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/interpreter/component_reduction.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/tables/component_codes.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

// --- The pay that counts towards the minimum

double payWithoutExtraWork(const TCompiler &compiler) {
    constexpr int leftOut = 0; // Kod_WDW
    return toGrosz(compiler.SumaSkladnikowWgKodu(kodWPN, warAnd, ContributionBase::C | ContributionBase::W) +
                   compiler.Source.debts.takenFromComponents() +
                   sumOfFields(compiler, {TWynagUrlRazem, TEkwiwUrl, TEkwiwUrlDod}) -
                   compiler.SumaSkladnikowWgKodu(kodRSK, warEqual, ComponentKind::overtime) -
                   compiler.SumaSkladnikowWgKodu(kodRSK, warEqual, ComponentKind::extraHours) -
                   compiler.SumaSkladnikowWgKodu(kodWDW, warEqual, leftOut));
}

// --- The minimum of this position. wage is that of the employee's part of full time

double minimumWage(const TSourceData &source) {
    return MmDM->PobierzWartParametruOd(u"min_kraj", source.YearWyn, source.MonthWyn, true).toDouble();
}

double dueForHours(const TSourceData &s, double wage) {
    constexpr double hoursOfMonthWithoutCalendar = 168;
    const double nominal = optionOf(TDodWyr, u"nom_min_kraj") ? s.NGP_KAL_ALL_2 : s.NGP;
    const double hour = wage / (nominal > 0 ? nominal : hoursOfMonthWithoutCalendar);
    return std::min(wage, toGrosz((hoursOfHourlyPay(s, MainVar::mainPlacagodzBezNadg) + s.GU) * hour));
}

double share(double days, int ofDays) { return ofDays > 0 ? days / ofDays : 0; }

// Days without pay or outside the contract, by the measure that an option of the field chooses.
double partWithout(ParameterKey option, const TSourceData &s, int calendarDays, int workingDays) {
    enum { thirtieths, ofWorkingDays, ofMonth };
    constexpr double daysOfAnyMonth = 30;
    switch (int(rateOf(TDodWyr, option))) {
    case thirtieths:
        return std::min(calendarDays / daysOfAnyMonth, 1.);
    case ofWorkingDays:
        return share(workingDays, s.NDP);
    case ofMonth:
        return share(calendarDays, s.NDM);
    default:
        return 0;
    }
}

double partOfMonthDue(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (MainVar::mainZerujChor && wasAwayAllMonth(s))
        return 0;
    const double sick = benefitDaysOfMonth(compiler);
    const double left = 1 - sickPartOfMonth(s, sick) - partWithout(u"pomn_niepr", s, s.DNP30, s.DNP) -
                        share(s.DNO, s.NDP) - partWithout(u"pomn_nieobj", s, s.DNZ30, s.DNZ);
    return partDue(s,
                   {.byThirtieths = left, .byWorkingTime = partOfTimeWorked(s, sick), .benefitDays = sick});
}

// Lists may leave the field out.
double partOfFullTime(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    return compiler.IstniejePole(TEtat) ? compiler.Sys(TEtat)
                                        : PDM->compEtat(u"Etat", s.DataOd, s.DataDo, false).toDouble();
}

double topUp(TCompiler &compiler, const TPrzodek &, double) {
    const TSourceData &s = compiler.Source;
    if (WorkerKind::isJuvenile(kindOfEmployee(s, OfSeveral::latest)) || !optionOf(TDodWyr, u"czy_przyznawac"))
        return 0;
    const double wage = minimumWage(s) * partOfFullTime(compiler);
    const double due =
        optionOf(TDodWyr, u"najn_godz") && s.IsGodz ? dueForHours(s, wage) : partOfMonthDue(compiler) * wage;
    return toGrosz(std::max(due - payWithoutExtraWork(compiler), 0.));
}

const FieldRules minimumWageRules{
    {TMinKraj, [](TCompiler &compiler, const TPrzodek &, double) { return minimumWage(compiler.Source); }},
    {TNajnStaz, [](TCompiler &, const TPrzodek &, double) { return amountOf(TNajnStaz, u"najn_staz"); }},
    {TDodWyr, topUp},
};

} // namespace
