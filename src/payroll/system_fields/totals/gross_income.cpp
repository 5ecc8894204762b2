#include "payroll/system_fields/totals/gross_income.h"

#include "foundation/main_var.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/posted_workers.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

bool isPaidInMonthOf(const TSourceData &s, QStringView dateOfFirm) {
    const TDateTime date = currentFirmValue(dateOfFirm).toDateTime();
    const DateParts month = decodeDate(date);
    return date > 0 && month.year == s.YearW && month.month == s.MonthW;
}

bool isTaxedNextMonth() { return currentFirmValue(u"PPKPM").toBool(); }

// By the employee's other contracts on the same list.
Money taxedOnThisList(const TSourceData &s) {
    using Positions = WantedSum::Positions;
    Money onAllLists, onOtherLists;
    const DayRange month = monthOfPayment(s);
    const auto taxedOn = [&](Positions positions, Money &into) {
        return WantedSum{positions, TPPKPrzychPoprzMies, month.from, month.to, {}, &into};
    };
    const WantedSum sums[] = {taxedOn(Positions::paid, onAllLists),
                              taxedOn(Positions::paidOnOtherLists, onOtherLists)};
    LDM->addSumsOfOtherPositions(sums, s);
    return onAllLists - onOtherLists;
}

// What other lists hold of the employer's last payments, less what is taxed of them already.
double untaxedPPKOfLastMonth(const TSourceData &s) {
    const TDateTime paymentMonth = encodeDate(s.YearW, s.MonthW, 1);
    const auto onOtherLists = [&](int field, TDateTime month) {
        const DateParts date = decodeDate(month);
        const DayRange days = wholeMonths(date.month, date.year, date.month, date.year);
        const auto definition = LDM->definitionOfList();
        return MainVar::mainPPKRodzOpod
                   ? LDM->pzlstSumaPolaWgNumeruIDatyWyplatyRodzOpod(field, s.ILista, s.IZatrudnienie, days,
                                                                    definition ? definition->X_RodzOpod : 0)
                   : LDM->pzlstSumaPolaWgNumeruIDatyWyplaty(field, s.ILista, s.IZatrudnienie, days);
    };
    const TDateTime lastMonth = addMonths(paymentMonth, -1);
    return (onOtherLists(TPPKZaklPodst, lastMonth) + onOtherLists(TPPKZaklDodat, lastMonth) -
            onOtherLists(TPPKPrzychPoprzMies, paymentMonth) - taxedOnThisList(s))
        .toDouble();
}

double incomeFromLastMonthsPPK(TCompiler &compiler, const TPrzodek &, double) {
    static KeptForPosition<int, double> kept;
    const TSourceData &s = compiler.Source;
    return isTaxedNextMonth() ? *kept.get(s.IPozListy, [&] { return untaxedPPKOfLastMonth(s); }) : 0;
}

double pensionProgramme(TCompiler &, const TPrzodek &, double) { return PDM->comp3Filar().toDouble(); }

double grossIncome(TCompiler &compiler, const TPrzodek &, double) {
    const double ofEmployment = compiler.SumaSkladnikowWgKodu(kodWPO, warGreater, 0) +
                                sumOfFields(compiler, fieldLists::taxedPay) +
                                sumOfFields(compiler, {TDodWyr, TSwiadczUrlop, TFilar3, TRyczaltSamoch}) +
                                taxedFlatSums(compiler) + GetPrzychodPPK(compiler);
    return incomeWithoutAllowances(compiler, ofEmployment, TypedAllowances::daysAndAmount) +
           sumOfFields(compiler, fieldLists::civilContracts) +
           sumOfFields(compiler, fieldLists::otherIncomes);
}

double grossPay(TCompiler &compiler, const TPrzodek &, double) { return toGrosz(PlacaBrutto(compiler)); }

double allDeductions(TCompiler &compiler, const TPrzodek &, double) { return PotrRazem(compiler); }

double netPayOfPosition(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(PlacaBrutto(compiler) - PotrRazem(compiler));
}

double taxAndInsurance(const TCompiler &compiler) {
    return sumOfFields(compiler, {TPodatDoch, TSklPracZUS, TKasaChor});
}

double netIncome(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(compiler.Sys(TPrzychodBrutto) - taxAndInsurance(compiler));
}

double netPayBeforeDeductions(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(PlacaBrutto(compiler) - taxAndInsurance(compiler) -
                   sumOfFields(compiler, {TPPKPracPodst, TPPKPracDodat}));
}

const FieldRules grossAndNet{
    {TPlacaBrutto, grossPay},
    {TFilar3, pensionProgramme},
    {TPrzychodBrutto, grossIncome},
    {TPotrRazem, allDeductions},
    {TPlacaNetto, netPayOfPosition},
    {TPlacaNettoBPotr, netIncome},
    {TPlacaNettoBezPotr, netPayBeforeDeductions},
    {TPPKPrzychPoprzMies, incomeFromLastMonthsPPK},
};

} // namespace

double GetPrzychodPPK(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (isPaidInMonthOf(s, u"PPK_D0"))
        return 0;
    const bool nextMonth = isTaxedNextMonth();
    const double ofLastMonth = nextMonth ? compiler.Sys(TPPKPrzychPoprzMies) : 0;
    if (nextMonth && !isPaidInMonthOf(s, u"PPK_D2"))
        return ofLastMonth;
    return ofLastMonth + sumOfFields(compiler, {TPPKZaklPodst, TPPKZaklDodat});
}
