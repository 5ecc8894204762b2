// Seniority, the length of the employment, and the rates that depend on them.

#include "payroll/built_ins/built_in.h"
#include "payroll/built_ins/contract_dates.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using namespace formulaPeriods;

namespace {

Days seniorityDaysOffList() {
    if (PDM->CompilingKlucz)
        return {PDM->StazDate, PDM->StazDate};
    if (PDM->CompilingPlan)
        return {PDM->StazDateOd, PDM->StazDateDo};
    return {contractPeriodStart(), contractPeriodStart()};
}

double rateIn(Call call, double definition, Days daysOnList) {
    const auto [earlier, later] = call.onList() ? daysOnList : seniorityDaysOffList();
    return dtmTabele->GetStaz(wholeNumber(definition), later, earlier);
}

// On a list the rate is the component's given value, so that a user can overwrite it there.
double seniorityRate(Call call) {
    if (call.count() < 1 || call.count() > 2)
        return 0;
    if (call.onList() && !call.compiler.CountingWz)
        return call.compiler.Pobierz_SkladnikWz(call.ISkl);
    return rateIn(call, call.arguments[0],
                  call.count() == 2 && call.lastOne() != 0 ? call.componentPeriod() : call.listPeriod());
}

double seniorityRateAlways(Call call) {
    return call.perArgument([&](double definition) {
        return definition > 0 && definition < 6 ? rateIn(call, definition, call.listPeriod()) : 0;
    });
}

// None for somebody who is just being hired.
int seniorityOn(TDateTime day, int employment, stazOps kind, double unit) {
    const auto lengths = PDM->seniorityOn(day, employment);
    return lengths ? lengthInUnits(lengths->Okres.at(kind), wholeNumber(unit)) : 0;
}

int employmentLengthOn(TDateTime day, double unit) {
    return seniorityOn(day, PDM->ZatrT[u"X_I"].AsInteger(), stazStaz, unit);
}

// The last argument chooses the period's start (0) or end (1). A contract has its start alone, so there it
// may be left out.
template <size_t N, typename Measure>
double onChosenDay(Call call, Measure measure) {
    if (!call.onList())
        return call.count() > int(N) ? measure(call.last<N + 1>(), contractPeriodStart())
                                     : measure(call.last<N>(), contractPeriodStart());
    const double end = call.lastOne();
    return end == 0 || end == 1
               ? measure(call.last<N + 1>(), end == 0 ? call.Source.DataOd : call.Source.DataDo)
               : 0;
}

double employmentLength(Call call) {
    return onChosenDay<1>(
        call, [](auto arguments, TDateTime day) { return employmentLengthOn(day, arguments[0]); });
}

double seniorityOfKind(Call call) {
    return onChosenDay<2>(call, [&](auto arguments, TDateTime day) {
        const int kind = wholeNumber(arguments[0]);
        if (kind < stazStaz || kind > stazWspolneSwiadectwo)
            throw Exception(u"Nieprawidłowy rodzaj stażu w funkcji "_s + call.name);
        return seniorityOn(day, allEmployments, stazOps(kind), arguments[1]);
    });
}

double monthsEmployedInWindow(Call call) {
    constexpr int inMonths = 1;
    const auto [from, to] = call.last<2>();
    const TDateTime end =
        Month{call.Source.YearDo, call.Source.MonthDo}.backWithinAYear(wholeNumber(from)).lastDay();
    return std::min(wholeNumber(to - from + 1), employmentLengthOn(end, inMonths));
}

double hadFiveYearsInMay2017(Call call) {
    if (call.lastWhole() != 1)
        return 0;
    constexpr double years = 0;
    return seniorityOn(encodeDate(2017, 5, 5), allEmployments, stazStaz, years) >= 5;
}

constexpr BuiltIn seniorityFamily[] = {
    {u"staz", seniorityRate},   {u"stla", seniorityRateAlways},       {u"aztr", employmentLength},
    {u"hztr", seniorityOfKind}, {u"wazt", monthsEmployedInWindow, 0}, {u"spec", hadFiveYearsInMay2017},
};

} // namespace

std::span<const BuiltIn> seniorityBuiltIns() { return seniorityFamily; }
