#include "hr/registers/approval_stamp.h"
#include "hr/trips/trip_prices.h"
#include "main/firms/current_firm.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/other_incomes/flat_sums.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/personnel_module.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

// The flat rate for an employee's own car: his monthly limit of kilometres at the rate of its engine, less
// 1/22 for each working day on which the firm had no use of the car.

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

// --- The rate, which is for 100 km

int engineOfOwnCar(int employee) {
    const DetailRows cars(*PDM->SamochodT, u"X_I"_s, employee);
    return cars.empty() ? 0 : (*cars.begin())[u"Pojemnosc_skokowa"].toInt();
}

// The employee's car counts only when the employment never had a flat rate for one.
int engineClass(const TSourceData &source) {
    const auto sums = FlatSums::of(source);
    if (!sums->hasCar)
        return engineOfOwnCar(source.IPracownik);
    const auto car = std::ranges::find(sums->inPeriod, FlatSum::car, &FlatSum::kind);
    return car == sums->inPeriod.end() ? 0 : car->engineClass;
}

double GetStawkaRyczSam(const TSourceData &source) {
    static constexpr ParameterKey rateOfClass[] = {u"stawka_do_900_ccm", u"stawka_pow_900_ccm",
                                                   u"stawka_motocykl", u"stawka_motorower"};
    const int engine = engineClass(source);
    return engine >= 1 && engine <= int(std::size(rateOfClass))
               ? amountOf(TStawkaRyczSam, rateOfClass[engine - 1])
               : 0;
}

// --- Days without the car

int workingDaysWith(DayCode code, WholeDays days) {
    return dtmTabele->GetDaysOdDo(days.from, days.to, code, workingDays, false);
}

int GetRyczaltDniNieobecnosci(WholeDays days) {
    int absent = workingDaysWith(kpDniNieobjUm, days);
    for (int code = kpDelegacje; code <= kpUrlopRehabil; ++code)
        if (code != kpOutsideEmploymentAsked)
            absent += workingDaysWith(DayCode(code), days);
    return absent;
}

int employedDays(WholeDays days) {
    return workingDaysWith(kpNominalne, days) - workingDaysWith(kpDniNieobjUm, days);
}

int absentDays(WholeDays days) {
    constexpr int leaveOfEveryKind = -1;
    return GetRyczaltDniNieobecnosci(days) +
           dtmTabele->GetArrNDUrlDaysOdDo(days.from, days.to, false, leaveOfEveryKind);
}

// Days that count as an absence already are left out.
int GetRyczaltPracaZdalna(const TSourceData &source, WholeDays covered) {
    if (!currentFirmValue(u"PomnRyczPZd").toBool())
        return 0;
    int remote = 0;
    for (const auto &row : DetailRows(*PDM->PracaZdalnaT, u"PracaZdalnaOD"_s, source.IZatrudnienie)) {
        if (row[u"Status"].toInt() != statusApproved)
            continue;
        const WholeDays days =
            WholeDays::between(row[u"PracaZdalnaOD"].toDateTime(), row[u"PracaZdalnaDO"].toDateTime())
                .within(covered);
        if (!days.isEmpty())
            remote += std::max(workingDaysWith(kpNominalne, days) - absentDays(days), 0);
    }
    return remote;
}

struct CarRate {
    WholeDays days; // of the wage period
    double kilometres = 0;
};

std::vector<CarRate> carRates(const TSourceData &source) {
    const auto wagePeriod = WholeDays::between(source.DataOd, source.DataDo);
    std::vector<CarRate> rates;
    for (const FlatSum &sum : FlatSums::of(source)->inPeriod)
        if (sum.kind == FlatSum::car)
            rates.push_back({sum.inForce.within(wagePeriod), sum.quantity});
    return rates;
}

// On which any of them is in force. They begin one after the other.
std::vector<WholeDays> coveredDays(const std::vector<CarRate> &rates) {
    std::vector<WholeDays> covered;
    for (const CarRate &rate : rates) {
        const TDateTime next = covered.empty() ? rate.days.from : covered.back().to + 1;
        if (const WholeDays added = {std::max(rate.days.from, next), rate.days.to}; !added.isEmpty())
            covered.push_back(added);
    }
    return covered;
}

// Whatever the reason, each day counts once.
int countDaysWithoutCar(const TSourceData &source) {
    const auto wagePeriod = WholeDays::between(source.DataOd, source.DataDo);
    const std::vector<WholeDays> covered = coveredDays(carRates(source));
    if (covered.empty())
        return absentDays(wagePeriod);
    int without = workingDaysWith(kpNominalne, wagePeriod);
    for (const WholeDays days : covered)
        without +=
            absentDays(days) + GetRyczaltPracaZdalna(source, days) - workingDaysWith(kpNominalne, days);
    return without;
}

int daysWithoutCar(const TSourceData &source) {
    static KeptForPosition<int, int> kept;
    return *kept.get(source.IPozListy, [&] { return countDaysWithoutCar(source); });
}

// --- The fields

// A limit that another one takes over from within the month counts for its part of the days, as one that
// never changes would.
double kilometres(TCompiler &compiler, const TPrzodek &, double) {
    const std::vector<CarRate> rates = carRates(compiler.Source);
    if (rates.size() == 1)
        return rates.front().kilometres;
    int covered = 0;
    for (const WholeDays days : coveredDays(rates))
        covered += employedDays(days);
    double sum = 0;
    for (const CarRate &rate : rates)
        sum += rate.kilometres * (covered > 0 ? employedDays(rate.days) : 1);
    return sum / std::max(covered, 1);
}

double rateOfEngine(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(GetStawkaRyczSam(compiler.Source));
}

double wholeMonth(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(compiler.Sys(TIlKmRyczSam) * compiler.Sys(TStawkaRyczSam) / kilometresOfRate);
}

double daysOff(TCompiler &compiler, const TPrzodek &, double) { return daysWithoutCar(compiler.Source); }

// Also on lists without the field for the rate.
double wholeMonthAtAnyRate(const TCompiler &compiler) {
    const double onList = compiler.Sys(TStawkaRyczSam);
    const double rate = onList != 0 ? onList : GetStawkaRyczSam(compiler.Source);
    return compiler.Sys(TIlKmRyczSam) * rate / kilometresOfRate;
}

double reduction(TCompiler &compiler, const TPrzodek &, double) {
    constexpr double daysOfFullMonth = 22;
    const double part = std::min(daysWithoutCar(compiler.Source) / daysOfFullMonth, 1.);
    return toGrosz(wholeMonthAtAnyRate(compiler) * part);
}

double carAllowance(TCompiler &compiler, const TPrzodek &field, double ww) {
    return toGrosz(wholeMonthAtAnyRate(compiler) - reduction(compiler, field, ww));
}

const FieldRules carAllowanceRules{
    {TIlKmRyczSam, kilometres},   {TStawkaRyczSam, rateOfEngine},      {TRyczaltSamochMies, wholeMonth},
    {TIlDniRobNieobecn, daysOff}, {TRyczaltSamochZmniejsz, reduction}, {TRyczaltSamoch, carAllowance},
};

} // namespace
