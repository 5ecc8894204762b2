#include "payroll/system_fields/tax/tax_reliefs.h"

#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"
#include "payroll/system_fields/tax/tax_scale.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "personnel/personnel_module.h"

#include <QScopedValueRollback>

using namespace SysField;

namespace {

bool endsWithFirstBracket(const TSourceData &s) {
    constexpr int firstYear = 2017;
    return s.YearW >= firstYear && (s.PO_PO || (s.PO_D30 > 0 && !s.PO_OB));
}

// A flat rate has no relief: another position of the month may need it.
double reliefOfEmployment(TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (s.Korekta || !isTaxedByBrackets(compiler) ||
        compiler.Sys(TPodstOpodat) <= MyRound(compiler.Sys(TObnPodstOpodat26), 0) ||
        (MainVar::mainBezUlgiPoZwolnieniu && isPaidAfterEmployment(s, s.DataW)) || endsWithFirstBracket(s))
        return 0;
    return reliefLeft(compiler, amountOf(TUlgaPodat, u"kwota_ulgi") *
                                    taxChoiceOn(s.DataW, PDM->ZatrT[u"Ulga_podatkowa"]));
}

// The tax that limits the health contribution knows no exemption, be it of this position or of another that
// came before a birthday.
bool isTaxedAsSupposed(const TCompiler &compiler) {
    return compiler.Mode2022 || (!compiler.Mode26 && isExemptionOnList(compiler));
}

// Where one relief serves all employments, the computed tax knows how much of it is used, and sets the field.
double monthlyRelief(TCompiler &compiler, const TPrzodek &, double ww) {
    if (hasCommonTaxSettings() && isTaxedByBrackets(compiler))
        return ww;
    const double relief = reliefOfEmployment(compiler);
    if (!compiler.Mode26)
        (compiler.Mode2022 ? compiler.Source.UlgaPodat2022 : compiler.Source.UlgaPodat) =
            Money::fromDouble(relief);
    return relief;
}

double deductionFromTax(TCompiler &compiler, const TPrzodek &, double) {
    // Of the decision no more is used up than comes off the tax.
    const double ofPosition = compiler.Sys(TPodatDochNalicz) + taxGivenBack(compiler);
    const double tax =
        compiler.enteredOr(TOdliczPodat, std::max(ofPosition - compiler.Sys(TKasaChorOdlicz), 0.));
    const int position = compiler.Source.IPozListy2; // a correction takes the place of what it corrects
    return toGrosz(hasCommonTaxSettings() ? PDM->GetPOdlicz(position, tax) : PDM->GetOdlicz(position, tax));
}

// To all positions of the month, also to those that the computed one replaces.
Money grantedInMonth(const TSourceData &s, int column) {
    const QScopedValueRollback withReplaced(GlobalIKorListy2, 0);
    return LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(column, s.IPozListy, s.IPracownik, monthOfPayment(s),
                                                       {});
}

// A greater choice than the one by which this position goes was made between the month's payments: then they
// were granted more together than its own choice allows, and that much of theirs was never this one's.
Money takenOfOwnChoice(const TSourceData &s, Money byOthers, Money ofMonth, int column) {
    if (byOthers <= Money())
        return byOthers;
    return notNegative(byOthers - notNegative(grantedInMonth(s, column) - ofMonth));
}

struct SharedInMonth {
    Money asSupposed, granted; // to the other positions
    int field, column;         // of what is granted, and where it is noted as supposed
};

Money onOtherPositions(TCompiler &compiler, const SharedInMonth &shared, double ofMonth) {
    const TSourceData &s = compiler.Source;
    const bool isSupposed = isTaxedAsSupposed(compiler);
    const Money byOthers = isSupposed ? shared.asSupposed : shared.granted;
    if (!s.Korekta2)
        return byOthers;
    // What is added to an exempt month once it is over has none: those of the month of payment are for the
    // other pay of that one.
    if (!isSupposed && addsTaxedPayToExempt(compiler))
        return Money::fromDouble(ofMonth - onCorrected(compiler, shared.field));
    return takenOfOwnChoice(s, byOthers, Money::fromDouble(ofMonth), shared.column);
}

double leftOfMonth(TCompiler &compiler, double ofMonth, const SharedInMonth &shared) {
    return toGrosz(std::max(ofMonth - onOtherPositions(compiler, shared, ofMonth).toDouble(), 0.));
}

double isFlatRateList(TCompiler &, const TPrzodek &, double) { return true; }

const FieldRules taxReliefs{
    {TUlgaPodat, monthlyRelief}, {TOdliczPodat, deductionFromTax}, {TPodatekRyczalt, isFlatRateList}};

} // namespace

double reliefLeft(TCompiler &compiler, double ofMonth) {
    const TSourceData &s = compiler.Source;
    return leftOfMonth(compiler, ofMonth,
                       compiler.Mode2022
                           ? SharedInMonth{s.UPO2022, s.UPO2_2022, TUlgaPodat, StoredColumn::reliefOf2022}
                           : SharedInMonth{s.UPO, s.UPO2, TUlgaPodat, TUlgaPodat});
}

double costsLeft(TCompiler &compiler, double ofMonth) {
    const TSourceData &s = compiler.Source;
    return leftOfMonth(compiler, ofMonth, {s.KUZ, s.KUZ2, TKosztUzysk, TKosztUzysk});
}
