// What bailiffs take within the limits of the law, from pay and from benefits.

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/deductions/deductible_pay.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/net_pay.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

// Zero, also for a list without a definition, sends both callers to the pay they work out from
// single fields.
int netPayComponentOfList() {
    const auto definition = LDM->definitionOfList();
    return definition ? definition->netPayComponent : 0;
}

// What the fields of other positions have left for bailiffs. The allowance for the employee's own car is
// money for the firm's errands.
template <typename Sum>
Money payLeftBy(const Sum &sumOf) {
    // Takes a function so that the same rule serves other positions and corrected lists. With
    // gross pay 5000.00, contributions 685.50 and 388.31, tax 300.00, one capital plan sum of
    // 100.00 and a car allowance of 200.00 it gives 3326.19.
    return sumOf(TPlacaBrutto) - sumOf(TSklPracZUS) - sumOf(TKasaChor) - sumOf(TPodatDoch) -
           sumOf(TPPKPracDodat) - sumOf(TPPKPracPodst) - sumOf(TRyczaltSamoch);
}

// The employee's other positions of the period, also those of another job on the same list, but for lists
// that take no deductions.
class OtherPayOfPeriod {
public:
    explicit OtherPayOfPeriod(const TSourceData &s) : s(s) {}

    Money sumOf(int field) const {
        return LDM->pzlstSumaPolaWgNumeruIOkresuWynagrIDefA(field, s.IPozListy, s.IPracownik, period, false);
    }
    Money sumOfComponent(int component) const {
        return LDM->pzlstSumaSklWgISklIOkresuWynagrIDefA(component, s.IPozListy, s.IPracownik, period, false);
    }
    Money netPay() const {
        return payLeftBy([this](int field) { return sumOf(field); });
    }

private:
    const TSourceData &s;
    // Has to stay below s: its initializer reads s, and members are initialized in the order of
    // their declaration.
    const DayRange period = MainVar::mainKomorWypl ? monthOfPayment(s) : DayRange{s.DataOd, s.DataDo};
};

Money wholeGrosz(Money amount) { return Money::fromDouble(toGrosz(amount.toDouble())); }

// Benefits that are all the employee gets have the monthly relief to themselves.
Money netOfBenefits(const TCompiler &compiler, Money benefits, Money grossPay) {
    Money relief;
    // Equal sums mean that the gross pay holds nothing but benefits: with 1800.00 on both sides
    // the relief counts, with gross pay of 5000.00 it stays zero. Both sides are rounded first, or
    // a stray fraction would decide.
    if (wholeGrosz(benefits) == wholeGrosz(grossPay))
        relief = Money::fromDouble(amountOf(TUlgaPodat, u"kwota_ulgi")) *
                 taxChoiceOn(compiler.Source.DataW, PDM->POdliczT[u"Ulga_podatkowa"]);
    return Brutto2Netto(compiler, {.Brutto = benefits,
                                   .KU = {},
                                   .UL = relief,
                                   .Zus = false,
                                   .BK = true,
                                   .Prog = true,
                                   .Ulga26 = false,
                                   .PPK = false,
                                   .KlasaSr = false});
}

// Net pay on a corrected list less its TKomornik, the same measure as the total that garnishment
// hands to partsByPayday. A change to one needs the same change to the other.
double paidUntil(TCompiler &compiler, int list) {
    const TSourceData &s = compiler.Source;
    const auto paid = [&](int field) { return Money::fromDouble(onCorrected(compiler, field, list)); };
    const int component = netPayComponentOfList();
    const Money net =
        component > 0
            ? Money::fromDouble(compiler.GetKorSkladnikWw2(component, list, s.NZatr, s.IZatrudnienie))
            : payLeftBy(paid);
    return toGrosz((net - paid(TKomornik)).toDouble());
}

double garnishment(TCompiler &compiler, const TPrzodek &, double) {
    // Else it would keep what an order that has ended took when the position was last computed.
    compiler.SetSys(TKomornikGlobZUS, 0);
    // Comes after the reset, so that TKomornikGlobZUS is cleared even when there are no entries to
    // work on.
    if (ZDM->arrKomorBufor.empty())
        return 0;
    const TSourceData &s = compiler.Source;
    // With mainKomorWypl this is the single day DataW, while OtherPayOfPeriod adds up the whole
    // month of payment. Otherwise both run from DataOd to DataDo.
    const DayRange days = MainVar::mainKomorWypl ? DayRange{s.DataW, s.DataW} : DayRange{s.DataOd, s.DataDo};
    GarnishedPay pay = payForGarnishments(compiler);
    // Set here because payForGarnishments has only a const compiler and paidUntil needs one it may
    // change. Whoever else calls payForGarnishments gets byPayday unfilled.
    pay.byPayday = partsByPayday(compiler, (pay.KwotaNetto - pay.Komornik).toDouble(),
                                 [&](int list) { return paidUntil(compiler, list); });
    return ZDM->GetKomor(s.ILista2, s.IPozListy2, pay, days.from, days.to);
}

const FieldRules garnishmentRules{{TKomornikGlob, garnishment}};

} // namespace

GarnishedPay payForGarnishments(const TCompiler &compiler) {
    const OtherPayOfPeriod others(compiler.Source);
    GarnishedPay pay;
    pay.Komornik = Money::fromDouble(compiler.Sys(TKomornik));
    pay.KomornikWOkresie = others.sumOf(TKomornik);
    // The component has to be used on both sides or on neither, or this position and the others
    // would be measured differently.
    if (const int component = netPayComponentOfList(); component > 0) {
        pay.KwotaNetto = Money::fromDouble(compiler.Pobierz_SkladnikWw(component));
        pay.KwotaNettoWOkresie = others.sumOfComponent(component);
    } else {
        // KwotaNetto doesn't take off the car allowance, but payLeftBy does, so it is subtracted
        // here to match the line below.
        pay.KwotaNetto = KwotaNetto(compiler) - wholeGrosz(Money::fromDouble(compiler.Sys(TRyczaltSamoch)));
        pay.KwotaNettoWOkresie = wholeGrosz(others.netPay());
    }
    pay.Zas = Money::fromDouble(compiler.Sys(TZasOpodatZUSRazem));
    pay.ZasWOkresie = others.sumOf(TZasOpodatZUSRazem);
    // Converted once for all positions together: benefits of 1000.00 here and 800.00 elsewhere go
    // in as 1800.00, set against the gross pay of all of them.
    pay.ZasNettoRazem = netOfBenefits(compiler, pay.Zas + pay.ZasWOkresie,
                                      others.sumOf(TPlacaBrutto) + Money::fromDouble(PlacaBrutto(compiler)));
    pay.PotrKwotaWOkresie = others.sumOf(TKomornikGlob);
    pay.PotrKwotaWOkresieZUS = others.sumOf(TKomornikGlobZUS);
    // Days of this position alone. The cast drops any fraction.
    pay.DnZas = int(sumOfFields(compiler, {TDnZasChorZUS, TDnZasChorZUSWyp, TDnSwiadReh, TDnSwiadRehWyp,
                                           TDnZasOpDziec, TDnZasOpInne, TDnZasMac}));
    return pay;
}
