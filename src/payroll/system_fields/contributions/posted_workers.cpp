#include "payroll/system_fields/contributions/posted_workers.h"

#include "foundation/main_var.h"
#include "hr/trips/trip_prices.h"
#include "hr/trips_module.h"
#include "main/firms/current_firm.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/tables/component_codes.h"
#include "worktime/registrations/work_abroad.h"

using namespace SysField;

namespace {

// The days come from contracts and the work card, which are read once for a position and contract.
bool countDaysOfPosting(const TSourceData &s) {
    struct Posting {
        bool isPosted = false;
        int days = 0;
        decltype(arrDelDays) allowances;
    };
    static KeptForPosition<std::tuple<int, int, int>, Posting> kept;
    const auto posting = kept.get({s.YearOd, s.MonthOd, Compiler.Source.contract.id}, [&] {
        const bool isPosted = WorkAbroad::GetDelDays(s.YearOd, s.MonthOd, IlDniDeleg);
        return Posting{isPosted, IlDniDeleg, arrDelDays};
    });
    IlDniDeleg = posting->days;
    arrDelDays = posting->allowances;
    return posting->isPosted;
}

double countPosting(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    s.IsOddel = countDaysOfPosting(s);
    compiler.SetSys(TIlDniOddelegowany, IlDniDeleg);
    return s.IsOddel;
}

// Set by the field above, or typed in.
double daysOfPosting(TCompiler &, const TPrzodek &, double ww) { return ww; }

const FieldRules postedWorkers{{TIsOddelegowany, countPosting}, {TIlDniOddelegowany, daysOfPosting}};

// "jak_kurs": from which day the exchange rates are. None for a number that names no day.
std::optional<TDateTime> dayOfRates(const TSourceData &s) {
    const int choice = systemField(TIsOddelegowany).Element(eInteger, eReq, u"jak_kurs").toInt();
    const TDateTime days[] = {s.DataW, s.DataDo, s.DataOd, s.DataW - 1, s.DataDo - 1, s.DataOd - 1};
    return size_t(choice) < std::size(days) ? std::optional(days[choice]) : std::nullopt;
}

void fetchExchangeRates(TSourceData &s) {
    if (s.LastKursIPozListy == s.IPozListy)
        return;
    countDaysOfPosting(s);
    if (const auto day = dayOfRates(s))
        for (int d = 1; d <= mostDaysOfMonth; ++d)
            if (arrDelDays[d].Kwota > Money())
                s.arrKursy[size_t(d)] =
                    Money::fromDouble(JDM->PobierzKursWaluty(*day, false, arrDelDays[d].IWaluty, {}));
    s.LastKursIPozListy = s.IPozListy;
}

// In złoty. Days that were typed in beyond or below those of the contract count like the first one.
double allowancesOfMonth(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    double sum = 0, first = 0;
    int currency = 0, unit = 1; // the bank quotes some for a hundred
    for (int day = mostDaysOfMonth; day >= 1; --day) {
        const auto &[IWaluty, Kwota] = arrDelDays[day];
        if (Kwota <= Money())
            continue;
        if (std::exchange(currency, IWaluty) != IWaluty)
            unit = MnoznikWaluty(JDM->currencyNumber(IWaluty).toInt());
        first = Kwota.toDouble() * s.arrKursy[size_t(day)].toDouble() / unit;
        sum += first;
    }
    const double typed =
        compiler.IstniejePole(TIlDniOddelegowany) ? compiler.Sys(TIlDniOddelegowany) : IlDniDeleg;
    return sum + (typed - IlDniDeleg) * first;
}

bool hasLinkedAllowance(const TCompiler &compiler) {
    const int component = systemField(TDietaOddelegowany).link_skl;
    return component > 0 && compiler.NrSklad(component) > 0;
}

void explainAllowances(TSourceData &s) {
    s.DietaDzienna = s.DietaKurs = s.DietaIloscDni = {};
    s.DietaWaluta = 0;
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        if (arrDelDays[day].Kwota > Money()) {
            s.DietaDzienna = arrDelDays[day].Kwota;
            s.DietaKurs = s.arrKursy[size_t(day)];
            s.DietaWaluta = arrDelDays[day].IWaluty;
            s.DietaIloscDni += Money::fromInteger(1);
        }
}

} // namespace

double PodstZUSOddel(TCompiler &compiler, bool PZ) {
    if (!currentFirmValue(u"Oddel").toBool())
        return 0;
    TSourceData &s = compiler.Source;
    double base = componentBase(compiler, ContributionBase::E | ContributionBase::R, AverageWage::exact);
    if (PZ ? civilContractsPayHealth(compiler) : civilContractsPayZUS(compiler))
        base += civilContractAmount(compiler);
    s.PodstPrzychOddel = Money::fromDouble(toGrosz(base));
    const double ofMonth = (s.PodstPrzychOddel + s.PPOD).toDouble();

    fetchExchangeRates(s);
    double allowances = allowancesOfMonth(compiler);
    if (hasLinkedAllowance(compiler))
        allowances = compiler.Sys(TDietaOddelegowany);
    else
        compiler.SetSys(TDietaOddelegowany, allowances);
    s.DietaOddel = Money::fromDouble(allowances);
    if (MainVar::mainDietyOddelWypl)
        allowances += s.DODD.toDouble();

    const double floor = forecastAverageWage();
    const double due = ofMonth > floor ? std::max(toGrosz(ofMonth - allowances), floor) : ofMonth;
    s.PodstZUSOddel = Money::fromDouble(toGrosz(due - s.PZOD.toDouble()));
    return s.PodstZUSOddel.toDouble();
}

double incomeWithoutAllowances(TCompiler &compiler, double income, TypedAllowances typed) {
    constexpr double exemptPart = 0.3;
    if (compiler.Sys(TIsOddelegowany) == 0 || income <= 0)
        return income;
    TSourceData &s = compiler.Source;
    explainAllowances(s);
    double allowances = allowancesOfMonth(compiler);
    if (typed == TypedAllowances::daysAndAmount) {
        if (compiler.IstniejePole(TIlDniOddelegowany) && s.DietaIloscDni > Money())
            s.DietaIloscDni = Money::fromDouble(compiler.Sys(TIlDniOddelegowany));
        if (hasLinkedAllowance(compiler))
            allowances = compiler.Sys(TDietaOddelegowany);
    }
    s.DietaLaczna = Money::fromDouble(allowances);
    s.Dieta30Biezaca = Money::fromDouble(toGrosz(allowances * exemptPart));
    const double exempt = std::min(toGrosz((s.Dieta30Biezaca - s.D3OD).toDouble()), income);
    s.Dieta30Oddel = Money::fromDouble(exempt);
    return toGrosz(income - exempt);
}
