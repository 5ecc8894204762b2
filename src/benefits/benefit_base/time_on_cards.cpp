#include "benefits/benefit_base/time_on_cards.h"

#include "benefits/benefit_base/base_codes.h"
#include "foundation/dates/okres.h"
#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"
#include "worktime/months/buffered_days.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <span>

using namespace Qt::StringLiterals;

namespace {

constexpr DayCode worked[] = {kpDniPracy, kpDelegacje, kpDniWolne},
                  onLeave[] = {kpUrlopWyp, kpUrlopChor,    kpUrlopOkol,  kpUrlopNDzieck,
                               kpUrlopDod, kpUrlopRehabil, kpUrlopSzkol, kpNieobPl},
                  onLongLeave[] = {kpUrlopWyp, kpUrlopChor, kpUrlopDod, kpUrlopRehabil};

int daysOf(int buffer, std::span<const DayCode> codes) {
    int days = 0;
    for (const DayCode code : codes)
        days += dtmTabele->GetDays(buffer, code, workingDays, false);
    return days;
}

double hoursOf(int buffer, std::span<const DayCode> codes) {
    double hours = 0;
    for (const DayCode code : codes)
        hours += dtmTabele->GetHrDays(buffer, code, workingDays, false);
    return hours;
}

MonthTime timeOfBuffer(int buffer) {
    constexpr DayCode unexcused[] = {kpNieobNieuspr};
    constexpr int leaveOfPartDay = 105;
    MonthTime time{.N = dtmTabele->GetDays(buffer, kpNominalne, workingDays, false),
                   .DP = daysOf(buffer, worked),
                   .DU = daysOf(buffer, onLeave),
                   .DNN = daysOf(buffer, unexcused),
                   .H = dtmTabele->GetHrDays(buffer, kpNominalne, workingDays, false),
                   .HP = hoursOf(buffer, worked),
                   .HU = hoursOf(buffer, onLeave),
                   .HNN = hoursOf(buffer, unexcused)};
    time.HL = time.HU;
    for (const DayCode code : {kpDniPracy, kpDelegacje})
        time.HL += dtmTabele->GetHoursEx(buffer, code, workingDays, leaveOfPartDay, false);
    return time;
}

enum { workingDaysOfCalendar = 1, hoursOfCalendar = 2 };

} // namespace

int monthsToRead(const BaseCodes &codes) {
    const auto looksBack = [&](int period) {
        return codes.has(period + BaseShare::paidPerDayWorked) ||
               codes.has(period + BaseShare::paidPerDayWorkedOrOnLeave) ||
               codes.has(period + BaseShare::paidPerDayWorkedOrOnLongLeave);
    };
    return looksBack(BaseShare::yearly)       ? 33
           : looksBack(BaseShare::halfYearly) ? 18
           : looksBack(BaseShare::quarterly)  ? 15
                                              : 12;
}

void readWorkCards(CardMonth incapacity, int monthsBefore) {
    dtmTabele->CzytajLastRok(incapacity.year, incapacity.month, monthsBefore, false, true, false, false,
                             true);
}

MonthTime timeOfMonth(int buffer, CardMonth month) {
    MonthTime time = timeOfBuffer(buffer);
    if (time.N == 0)
        time.N = int(dtmTabele->GetNomFromKalendarz(month.year, month.month, workingDaysOfCalendar));
    if (time.H == 0)
        time.H = dtmTabele->GetNomFromKalendarz(month.year, month.month, hoursOfCalendar);
    return time;
}

MonthTime timeOfIncapacityMonth(CardMonth month) {
    const TDateTime from = PDM->ZatrT[u"Od"].AsDateTime(), to = PDM->ZatrT[u"Do"].AsDateTime();
    const bool isShort = PDM->isAgencyWorker() && to != 0 && to - from < _SredniaIloscDniWMiesiacu;
    const auto ofCalendar = [&](int what) {
        return isShort ? dtmTabele->GetNomFromKalendarzZatrOnly(from, to, month.year, month.month, what)
                       : dtmTabele->GetNomFromKalendarz(month.year, month.month, what);
    };
    MonthTime time = timeOfBuffer(0);
    if (time.N == 0)
        time.N = int(ofCalendar(workingDaysOfCalendar));
    if (time.H == 0)
        time.H = ofCalendar(hoursOfCalendar);
    return time;
}

PeriodTime timeOfPeriod(int newest, int months) {
    const bool byHours = MainVar::mainChorGodz;
    const auto sum = [byHours](int buffer, std::span<const DayCode> codes) {
        return byHours ? hoursOf(buffer, codes) : daysOf(buffer, codes);
    };
    constexpr DayCode due[] = {kpNominalneUmowa}, atWork[] = {kpDniPracy, kpDelegacje},
                      absent[] = {kpNieobNieuspr, kpUrlopBezpl};
    const std::span<const DayCode> counted(absent, MainVar::mainBezNieobChor ? 1 : 2);
    PeriodTime time;
    for (int buffer = newest; buffer < newest + months; ++buffer) {
        time.due += sum(buffer, due);
        time.worked += sum(buffer, atWork);
        time.leave += sum(buffer, onLeave);
        time.longLeave += sum(buffer, onLongLeave);
        time.absent += sum(buffer, counted);
    }
    return time;
}

double dailyNorm() {
    return valueByKey(u"SELECT [DobowaNormaCzPr] FROM KALENDAR WITH (NOLOCK)"_s,
                      worktime::employmentCalendar())
        .toDouble();
}
