#include "payroll/built_ins/position_calculator.h"

#include "main/firms/current_firm.h"
#include "payroll/built_ins/built_in.h"
#include "payroll/calculator/todays_calculator.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/system_fields/tax/tax_scale.h"
#include "personnel/personnel_module.h"

namespace {

class CalculatorCall {
public:
    explicit CalculatorCall(Call call)
        : compiler(call.compiler), Source(call.Source), arguments(call.arguments) {}

    double result() {
        setCostsAndRelief();
        setPpk();
        calculator.sDane(kpBrutto, money(amount));
        calculator.sDane(kpUlga26,
                         has(exempt) ? money(exempt) : Money::fromDouble(compiler.Sys(SysField::TUlga26)));
        setPensionBase();
        setContributions();
        if (has(middle)) {
            calculator.UstawParametr(kpUlgaKlasaSr, arguments[middle] == 1);
            calculator.sDane(kpUlgaKlasaSr, Money::fromInteger(arguments[middle] == 1));
        }
        calculator.UstawParametr(kpPodatProcRyczZagr, PodatCudzoziemiec(compiler));
        if (isKind(employment) || isKind(untaxedEmployment))
            calculator.sDane(kpPodatProc, Money::fromDouble(isKind(employment) ? Proc_podatku() : 0));
        return compute();
    }

private:
    enum Argument : size_t { amount, what, kind, costs, relief, base, exempt, rate, middle };
    enum Kind { employment, mandate, untaxedEmployment };

    bool has(Argument argument) const { return argument < arguments.size(); }
    Money money(Argument argument) const { return Money::fromDouble(arguments[argument]); }
    bool isKind(Kind wanted) const { return arguments[kind] == double(wanted); }

    static bool ofCivilContracts(umzldzOps attribute) {
        return PDM->compUmZlec(attribute, {}, 0, 0).toBool() || PDM->compUmDzielo(attribute, {}).toBool();
    }

    void setCostsAndRelief() {
        if (has(costs)) {
            calculator.sDane(kpKoszty, money(costs));
            calculator.sDane(kpUlga, money(relief));
        } else {
            calculator.sFKoszty(taxChoiceOn(Source.DataW, taxSettings()[u"Koszty_uzyskania"]));
            calculator.sFUlga(taxChoiceOn(Source.DataW, taxSettings()[u"Ulga_podatkowa"]));
        }
    }

    void setPpk() {
        if (!compiler.IstniejePole(SysField::TPodstPPK))
            return;
        const Money ofEmployer = firmAmountOn(QStringLiteral("PPK"), Source.DataW);
        const Money ofEmployee = PDM->GetPPK(0, Source.DataW, Source.DataW + 1);
        if (ofEmployer > Money() && ofEmployee > Money()) {
            calculator.sFPPKZakl(ofEmployer);
            calculator.sFPPKPrac(ofEmployee);
        }
    }

    // The yearly limit has cut it when it is below the base of sickness insurance.
    void setPensionBase() {
        Money pensionBase = Source.PodstWymER;
        bool isCut = Source.PodstWymER < Source.PodstWymCW;
        if (has(base) && !has(exempt)) {
            pensionBase = std::max(money(base), Money());
            isCut = arguments[base] > 0 ? arguments[base] < compiler.Sys(SysField::TPodstWymCW)
                                        : compiler.Sys(SysField::TPodstWymER) == 0;
        }
        calculator.UstawParametr(kpPodstWymER, isCut);
        calculator.sDane(kpPodstWymER, pensionBase);
    }

    void setContributions() {
        const auto set = [this](std::initializer_list<TkpParametry> options, bool on) {
            for (const TkpParametry option : options)
                calculator.UstawParametr(option, on);
        };
        const bool pension = Source.PodstWymER > Money(), sickness = Source.PodstWymCW > Money();
        set({kpSklZUSPracE, kpSklZUSPracR, kpSklZUSZaklE, kpSklZUSZaklR}, pension);
        set({kpSklFP, kpSklFGSP}, pension || sickness);
        set({kpSklZdr, kpSklZdro}, Source.PodstWymZdr > Money());
        set({kpPrawaAutorskieProc}, Source.PrawaAutor);
        if (isKind(employment)) {
            set({kpSklZUSPracC, kpSklZUSZaklW}, sickness);
        } else if (isKind(mandate)) {
            set({kpSklZUSPracC}, ofCivilContracts(umzldzDobrowChor));
            set({kpSklZUSZaklW}, ofCivilContracts(umzldzUmWSiedzibie));
            set({kpUwzglProgKoszt}, ofCivilContracts(umzldzProgKoszt));
        }
    }

    double Proc_podatku() const {
        return has(rate) && arguments[rate] > 0 ? arguments[rate] : taxRateOfPosition(compiler);
    }

    double compute() {
        constexpr std::pair<TkpParametry, TkpParametry> givenAndWanted[] = {
            {kpBrutto, kpNetto},       {kpNetto, kpBrutto},       {kpBrutto, kpKosztZakladu},
            {kpNetto, kpKosztZakladu}, {kpKosztZakladu, kpNetto}, {kpKosztZakladu, kpBrutto}};
        for (size_t i = 0; i < std::size(givenAndWanted); ++i)
            if (arguments[what] == double(i + 1)) {
                computeFrom(givenAndWanted[i].first);
                return calculator.gDane(givenAndWanted[i].second).toDouble();
            }
        return 0;
    }

    void computeFrom(TkpParametry given) {
        const bool isMandate = isKind(mandate);
        if (!isMandate && !isKind(employment) && !isKind(untaxedEmployment))
            return;
        if (given == kpBrutto)
            isMandate ? calculator.ObliczUZNetto() : calculator.ObliczUPNetto();
        else if (given == kpNetto)
            isMandate ? calculator.ObliczUZBrutto(money(amount)) : calculator.ObliczUPBrutto(money(amount));
        else
            isMandate ? calculator.ObliczUZKoszt(money(amount)) : calculator.ObliczUPKoszt(money(amount));
    }

    TCompiler &compiler;
    const TSourceData &Source;
    std::span<const double> arguments;
    TKalkulatorPlacowy calculator = calculatorForToday();
};

} // namespace

double byCalculator(Call call) {
    const bool isKnownForm = call.count() == 3 || (call.count() >= 5 && call.count() <= 9);
    return isKnownForm && Money::fromDouble(call.arguments[0]) != Money() ? CalculatorCall(call).result() : 0;
}
