#include "foundation/law.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/sums/others_of_month.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"
#include "payroll/system_fields/tax/tax_scale.h"
#include "payroll/tables/component_codes.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// The tax that the employer withholds.

namespace {

double taxLessDeductions(const TCompiler &compiler) {
    const double tax = compiler.Sys(TPodatDochNalicz), health = compiler.Sys(TKasaChorOdlicz);
    if (!PodatNieRyczalt(compiler) || PodatCudzoziemiec(compiler))
        return toGrosz(tax);
    if (!hasIncomeOrCosts(compiler))
        return toGrosz(tax - health);
    const double givenBack = taxGivenBack(compiler);
    return toGrosz(std::max(tax + givenBack - health - compiler.Sys(TOdliczPodat), 0.) - givenBack);
}

double roundedAsPaid(const TCompiler &compiler, double tax) {
    enum { toGroszy, toTenGroszy, toZloty };
    if (compiler.IstniejePole(TOdsetkiOdPoz))
        return tax;
    const int rounding = systemField(TPodatDoch).Element(eInteger, eReq, u"jak_zaokr_pod").toInt();
    return rounding == toTenGroszy ? MyRound(tax, -1) : rounding == toZloty ? MyRound(tax, 0) : tax;
}

// --- For a monthly income up to a limit the law allows no more tax than by the rules of 2021. An employee
// asks for that comparison. It is made for the month, so positions correct each other.

constexpr double greatestIncomeCompared = 12'800;

// The employee's other positions of the month under such contracts.
struct OtherTaxes {
    Money Pod2022Roznica, Pod2022Korekta, PodatDoch, PodatDoch2021;
    Money income;
};

OtherTaxes readOtherTaxes(const TSourceData &s, bool mandates) {
    const OthersOfMonth others = othersOfMonth(s);
    const QString positions =
        u"FROM NPOZLIST P JOIN Lista L ON P.[X_ILista]=L.[X_I] %1WHERE P.[X_NazwaUmowy]=:Contract AND "_s +
        others.condition;
    SqlParameters values = others.values;
    values.emplace_back(u"Contract"_s, int(mandates ? nuUmZlec : nuUmPraca));
    const auto taxes =
        selectRows(u"SELECT SUM(P.[Pod2022Roznica]) AS Pod2022Roznica, "
                   u"SUM(P.[Pod2022Korekta]) AS Pod2022Korekta, SUM(P.[PodatDoch]) AS PodatDoch, "
                   u"SUM(P.[PodatDoch2021]) AS PodatDoch2021 "_s +
                       positions.arg(QString()),
                   values);
    const auto income =
        findValue(u"SELECT SUM(C.[WW]) "_s +
                      positions.arg(u"JOIN POZLSYS C ON P.[X_I]=C.[X_I_POZL] AND C.[X_I_SYS]=%1 "_s.arg(
                          int(TPrzychodBrutto))),
                  values);
    const TDataSet &sums = *taxes;
    return {.Pod2022Roznica = sums[u"Pod2022Roznica"].AsCurrency(),
            .Pod2022Korekta = sums[u"Pod2022Korekta"].AsCurrency(),
            .PodatDoch = sums[u"PodatDoch"].AsCurrency(),
            .PodatDoch2021 = sums[u"PodatDoch2021"].AsCurrency(),
            .income = income ? income->toMoney() : Money()};
}

OtherTaxes otherTaxesOfMonth(const TSourceData &s, bool mandates) {
    static KeptForPosition<std::pair<int, bool>, OtherTaxes> kept;
    return *kept.get({s.IPozListy, mandates}, [&] { return readOtherTaxes(s, mandates); });
}

bool isComparisonWanted(const TCompiler &compiler, bool mandates) {
    const TDateTime paid = compiler.Source.DataW;
    if (compiler.IstniejePole(TPodatekRyczalt) ||
        (!mandates && !hasIncomeOf(compiler, {IncomeKind::pay, IncomeKind::payWithAuthorsCosts}) &&
         !IstniejaPolaPOpod(compiler)))
        return false;
    return mandates ? isChosen(u"PodPorZ", paid) : isChosen(u"PodPor", paid);
}

// Above the limit, what earlier positions of the month were spared is due after all.
double withoutComparison(TSourceData &s, double tax) {
    if (s.PDR <= Money())
        return tax;
    s.Pod2022Roznica = -s.PDR;
    return toGrosz(tax + s.PDR.toDouble());
}

double lesserTaxOfMonth(TCompiler &compiler, double tax) {
    TSourceData &s = compiler.Source;
    s.PodatDoch = Money::fromDouble(tax);
    double due = tax;
    if (s.PD2021 + s.PDP2021 < s.PodatDoch + s.PDP) {
        due = toGrosz((s.PD2021 + s.PDK).toDouble());
        if (const double spared = toGrosz(tax - due); spared > 0)
            warnInLastLap(
                compiler,
                aboutEmployee(
                    u"Podatek dochodowy obniżony do wartości z poprzedniego roku o kwotę %1 zł"_s.arg(
                        formatAmount(spared))));
        s.Pod2022Korekta = s.PDK > Money() ? -s.PDK : s.PD2021 - Money::fromDouble(due);
    } else {
        s.Pod2022Korekta = s.PD2021 - s.PodatDoch;
    }
    s.Pod2022Roznica = Money::fromDouble(toGrosz(tax - due));
    return due;
}

double comparedWithRulesOf2021(TCompiler &compiler, double tax) {
    TSourceData &s = compiler.Source;
    if (!s.JBC || s.DataW < taxRulesOf2022From) {
        s.Pod2022Roznica = s.Pod2022Korekta = {};
        return tax;
    }
    const bool mandates = paysMandate(compiler);
    if (!isComparisonWanted(compiler, mandates))
        return tax;
    const OtherTaxes others = otherTaxesOfMonth(s, mandates);
    s.PDR = others.Pod2022Roznica, s.PDK = others.Pod2022Korekta;
    s.PDP = others.PodatDoch, s.PDP2021 = others.PodatDoch2021;
    if (toGrosz(others.income.toDouble() + compiler.Sys(TPrzychodBrutto)) > greatestIncomeCompared)
        return compiler.Mode2022A ? withoutComparison(s, tax) : tax;
    if (compiler.Mode2022) {
        s.PD2021 = Money::fromDouble(tax);
        compiler.PD2021Counted = true;
        return tax;
    }
    return compiler.Mode2022A && compiler.PD2021Counted ? lesserTaxOfMonth(compiler, tax) : tax;
}

double withheldTax(TCompiler &compiler, const TPrzodek &, double) {
    return comparedWithRulesOf2021(compiler, roundedAsPaid(compiler, taxLessDeductions(compiler)));
}

const FieldRules withheldTaxRules{{TPodatDoch, withheldTax}};

} // namespace
