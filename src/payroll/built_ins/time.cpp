// Days and hours of the work cards. Outside pay lists all are 1, so that a formula for a rate gives the rate.

#include "foundation/main_var.h"
#include "payroll/built_ins/built_in.h"
#include "payroll/pay_component_module.h"
#include "worktime/worktime_module.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using namespace formulaPeriods;

namespace {

Days requiredPeriod(Call call, double selector) {
    if (const std::optional<Days> days = call.periodBy(selector))
        return *days;
    throw Exception(u"Nieprawidłowy okres w funkcji "_s + call.name);
}

struct DayCount {
    Days days;
    int What = 0, Mode = 0;
    bool Url = mainSklZmAng; // only the days of the position's engagement
};

// (What, Mode, base), (What, Mode, base, backEnd, backStart), and the latter with Url.
std::optional<DayCount> dayCountOf(Call call) {
    if (call.count() != 5 && call.count() != 6) {
        const auto [what, mode, base] = call.last<3>();
        const std::optional<Days> days = call.periodBy(base);
        return days ? std::optional(DayCount{*days, wholeNumber(what), wholeNumber(mode)}) : std::nullopt;
    }
    const std::span<const double> a = call.arguments;
    return DayCount{movedBack(requiredPeriod(call, a[2]), wholeNumber(a[4]), wholeNumber(a[3])),
                    wholeNumber(a[0]), wholeNumber(a[1]), mainSklZmAng && (call.count() == 5 || a[5] == 1)};
}

double daysOf(const DayCount &count) {
    return dtmTabele->GetDaysOdDo(count.days.from, count.days.to, count.What, count.Mode, count.Url, false);
}

double countedDays(Call call) {
    const std::optional<DayCount> count = dayCountOf(call);
    return count ? daysOf(*count) : 0;
}

double nominalHours(Call call) {
    const std::optional<DayCount> count = dayCountOf(call);
    return count ? dtmTabele->GetHrDaysOdDo(count->days.from, count->days.to, count->What, count->Mode,
                                            count->Url)
                 : 0;
}

double daysBetweenChosenDays(Call call) {
    const auto [what, mode, base, back, firstDay, lastDay] = call.last<6>();
    const auto [from, to] = requiredPeriod(call, base);
    const int months = wholeNumber(back);
    return daysOf({{onDay(addMonths(from, -months), wholeNumber(firstDay)),
                    onDay(addMonths(to, -months), wholeNumber(lastDay))},
                   wholeNumber(what),
                   wholeNumber(mode)});
}

double daysOfOrders(Call call) {
    const auto [group, what, mode, base, backEnd, backStart] = call.last<6>();
    const auto [from, to] =
        movedBack(requiredPeriod(call, base), wholeNumber(backStart), wholeNumber(backEnd));
    return dtmTabele->GetGroupZlecDaysOdDo(from, to, wholeNumber(group), wholeNumber(what),
                                           wholeNumber(mode));
}

double hoursOfOrders(Call call) {
    const auto [group, what, mode, base] = call.last<4>();
    const auto [from, to] = requiredPeriod(call, base);
    return dtmTabele->GetGroupZlecHoursOdDo(from, to, wholeNumber(group), wholeNumber(what),
                                            wholeNumber(mode));
}

// By the argument at that place, when there is one.
Days movedBackBy(Call call, int place, Days days) {
    const int months = place < call.count() ? wholeNumber(call.arguments[size_t(place)]) : 0;
    return movedBack(days, months, months);
}

double recordedHours(Call call, Days base) {
    const auto [from, to] = movedBackBy(call, 2, base);
    return dtmTabele->GetHoursOdDo(from, to, wholeNumber(call.arguments[0]), wholeNumber(call.arguments[1]),
                                   mainSklZmAng && (call.count() < 4 || call.arguments[3] == 1));
}

// While the main formula is run for the given value, one hour gives the rate.
double hoursOfCards(Call call) {
    if (call.count() < 2 || call.count() > 4)
        return 0;
    if (call.compiler.CountingWz && wholeNumber(call.arguments[0]) > 0)
        if (const auto definition = MmDM->component(call.ISkl);
            definition && definition->Definicja1.isEmpty())
            return 1;
    return recordedHours(call, call.cardPeriod());
}

double hoursOfList(Call call) {
    return call.count() == 2 || call.count() == 3 ? recordedHours(call, call.listPeriod()) : 0;
}

template <Days (BuiltInCall::*base)() const>
double scheduledHours(Call call) {
    if (call.count() != 3 && call.count() != 4)
        return 0;
    const auto [from, to] = movedBackBy(call, 3, (call.*base)());
    const std::span<const double> a = call.arguments;
    return dtmTabele->GetGodzHarmOdDo(from, to, wholeNumber(a[0]), wholeNumber(a[1]), wholeNumber(a[2]));
}

double overtimeBalance(Call call) {
    if (call.count() != 1 && call.count() != 2)
        return 0;
    const double kind = call.arguments[0];
    if (call.compiler.CountingWz && wholeNumber(kind) > 0)
        return 1;
    const auto [year, month] = monthOf(call.Source.KpDo).back(call.count() == 2 ? call.lastWhole() : 0);
    const int employment = call.Source.IZatrudnienie;
    return (kind == 1   ? dtmTabele->GetOdprac50(employment, year, month)
            : kind == 2 ? dtmTabele->GetOdprac100(employment, year, month)
                        : 0) /
           60.0;
}

// Teachers' hours before the winter and the summer holidays, for each day of that time.
double seasonalAverage(Call call, Month first, Month last, int days) {
    if (days == 0)
        throw Exception(u"Dzielenie przez zero w funkcji "_s + call.name);
    const auto [what, mode] = call.last<2>();
    return dtmTabele->GetHoursOdDo(first.firstDay(), last.lastDay(), wholeNumber(what), wholeNumber(mode),
                                   false) /
           days;
}

double beforeWinterHolidays(Call call) {
    const int year = call.Source.YearWyn;
    return mainNSFOn
               ? seasonalAverage(call, {mainNSFRokOd, mainNSFMcOd}, {mainNSFRokDo, mainNSFMcDo}, mainNSFPrzez)
               : seasonalAverage(call, {year - 1, 9}, {year, 1}, 150);
}

double beforeSummerHolidays(Call call) {
    const int year = call.Source.YearWyn;
    return mainNSWOn
               ? seasonalAverage(call, {mainNSWRokOd, mainNSWMcOd}, {mainNSWRokDo, mainNSWMcDo}, mainNSWPrzez)
               : seasonalAverage(call, {year - 1, 8}, {year, 5}, 270);
}

constexpr BuiltIn timeFamily[] = {
    {u"dni", countedDays, 1},
    {u"dgo", nominalHours, 1},
    {u"dnix", daysBetweenChosenDays, 1},
    {u"dniz", daysOfOrders, 1},
    {u"godzz", hoursOfOrders, 1},
    {u"godz", hoursOfCards, 1},
    {u"godzw", hoursOfList, 1},
    {u"hgodz", scheduledHours<&BuiltInCall::cardPeriod>, 1},
    {u"hgodzw", scheduledHours<&BuiltInCall::listPeriod>, 1},
    {u"bogo", overtimeBalance, 1},
    {u"gfer", beforeWinterHolidays, 1},
    {u"gwkc", beforeSummerHolidays, 1},
};

} // namespace

std::span<const BuiltIn> timeBuiltIns() { return timeFamily; }
