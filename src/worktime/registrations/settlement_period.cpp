#include "worktime/registrations/settlement_period.h"

#include "payroll/system_fields/kept_for_each.h"
#include "personnel/personnel_module.h"
#include "tables/kept_in_transaction.h"
#include "tables/row_by_key.h"
#include "worktime/calendars/holidays.h"
#include "worktime/registrations/period_count.h"
#include "worktime/registrations/period_overtime.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <numeric>

using namespace Qt::StringLiterals;

namespace {

constexpr int noCalendarError = 1;

std::unique_ptr<TADOQuery> calendarOfEmployment() {
    return rowByKey(u"SELECT * FROM KALENDAR WITH (NOLOCK)"_s, worktime::employmentCalendar());
}

struct PeriodMonths {
    CardMonth first, last;
};

PeriodMonths periodAround(CardMonth month, bool oneMonth, const TDataSet &calendar) {
    CardMonth::checked(month.year, month.month);
    const TDateTime firstPeriod = calendar[u"PierwszyOkrRozl"].AsDateTime();
    if (oneMonth || firstPeriod == 0)
        return {month, month};
    const int length = std::max(calendar[u"DlOkrRozlicz"].AsInteger(), 1);
    const CardMonth first = startOfSettlementPeriod(month, CardMonth::of(firstPeriod), length);
    return {first, first.plus(length - 1)};
}

// Beside the buffers of the period that hosts know.
std::vector<ByCardDay<std::array<PartDayLeave, 2>>> leaveByTheHourOfPeriod;

// Whether the card month has still to be read.
bool fillPeriodBuffers(bool oneMonth) {
    const auto [first, last] = periodAround(cardMonth(), oneMonth, *calendarOfEmployment());
    const std::vector<MonthCopy> months = copyMonths(first, last);
    tmpArrKartaPracy.clear();
    tmpArrDniNominalne.clear();
    tmpArrOdprac.clear();
    leaveByTheHourOfPeriod.clear();
    for (const MonthCopy &month : months) {
        tmpArrKartaPracy.push_back(month.days);
        tmpArrDniNominalne.push_back(month.nominal);
        tmpArrOdprac.push_back(month.actual);
        leaveByTheHourOfPeriod.push_back(month.leaveByTheHour);
    }
    return !dtmTabele->tblKartaPracy->Editing() || !dtmTabele->buffersHold(cardMonth());
}

int storedOvertime(const TGlobalKPBuf &card, bool byActualTimes) {
    const int at50 = byActualTimes ? actualTimePositions + actualOvertime50 : overtime50Row;
    const int at100 = byActualTimes ? actualTimePositions + actualOvertime100 : overtime100Row;
    int minutes = 0;
    for (const int number : {at50, at100}) {
        const TGlobalPozKPBuf &position = positionAt(card.POZ, number);
        minutes +=
            card.KOREKTA ? position.S : std::accumulate(position.G.items.begin(), position.G.items.end(), 0);
    }
    return minutes;
}

WholeDays employedDays(std::span<const ContractTerms> contracts) {
    return contracts.empty()
               ? WholeDays::between(PDM->ZatrT[u"Od"].AsDateTime(), PDM->ZatrT[u"Do"].AsDateTime())
               : employmentSpan(contracts);
}

TWynikOLG normOfPeriod(CardMonth month, bool worksOff, bool oneMonth,
                       const std::function<std::vector<MonthCopy>(PeriodMonths)> &readMonths) {
    const auto calendar = calendarOfEmployment();
    const PeriodMonths period = periodAround(month, oneMonth, *calendar);
    if (calendar->IsEmpty()) {
        TWynikOLG failure;
        failure.KodBledu = noCalendarError;
        return failure;
    }
    const int employment = worktime::employment();
    const std::vector<MonthCopy> months = readMonths(period);
    const std::vector<ContractTerms> contracts = dtmTabele->contractsOf(employment);
    PeriodToCount counted = {.first = period.first,
                             .months = months,
                             .corrections = {},
                             .employed = employedDays(contracts),
                             .contracts = contracts,
                             .dailyNorm = (*calendar)[u"DobowaNormaCzPr"].AsFloat(),
                             .byActualTimes = worksOff && worktime::hasOption(u"NadgOdprac"),
                             .overtimeYear = month.year};
    int earlierOvertime = 0;
    for (const TGlobalKPBuf &card :
         readCards(employment, std::min(period.first, {month.year, 1}), period.last)) {
        if (card.month < period.first)
            earlierOvertime += storedOvertime(card, counted.byActualTimes);
        else if (card.KOREKTA)
            counted.corrections.push_back(card.month);
    }
    TWynikOLG result = normAndWorkOf(counted);
    result.Nadgodz150 += earlierOvertime;
    result.KoniecOkresu =
        dtmTabele->KoniecOkresuRozl(month.year, month.month, worktime::employmentCalendar());
    return result;
}

} // namespace

bool isOvertimeSettledIn(CardMonth month) {
    return dtmTabele->KoniecOkresuRozl(month.year, month.month, worktime::employmentCalendar()) ||
           WholeDays::ofMonths(month, month)
               .contains(employedDays(dtmTabele->contractsOf(worktime::employment())).to);
}

bool SettlementPeriod::GetKalendarIndParams(const QString &FN) {
    using CalendarOption = std::pair<int, QString>;
    static KeptForEach<CalendarOption, bool> kept;
    static KeptInTransaction<CalendarOption, bool> stored(false, {u"KALENDAR"_s});
    const CalendarOption option(worktime::employmentCalendar(), FN);
    return kept.get(option, [&] {
        return stored.get(option, [&] { return calendarOfEmployment()->FieldByName(FN).AsBoolean(); });
    });
}

void SettlementPeriod::ZnajdzPoczatekOkresu(TDateTime &DataOd, TDateTime &DataDo, bool Poprz, bool Nast,
                                            bool OneMonth) {
    const auto calendar = calendarOfEmployment();
    PeriodMonths period = periodAround(cardMonth(), OneMonth, *calendar);
    if (Poprz != Nast)
        period = periodAround(Poprz ? period.first.plus(-1) : period.last.plus(1), OneMonth, *calendar);
    DataOd = period.first.first();
    DataDo = period.last.last();
}

void SettlementPeriod::CzytajOkresRozl(bool OneMonth) {
    if (fillPeriodBuffers(OneMonth))
        dtmTabele->CzytajMiesiac(RokKarty, MiesiacKarty, false, true);
}

void SettlementPeriod::CzytajTmpOkresRozl() {
    if (fillPeriodBuffers(false))
        dtmTabele->CzytajTmpMiesiac(RokKarty, MiesiacKarty, false, true);
}

TWynikOLG SettlementPeriod::OblLimituGodz(bool AOdprac, bool OneMonth, CardMonth month) {
    return normOfPeriod(month, AOdprac, OneMonth,
                        [](PeriodMonths period) { return copyMonths(period.first, period.last); });
}

TWynikOLG SettlementPeriod::OblLimituGodzOfPeriodBuffers(bool AOdprac, bool OneMonth) {
    if (tmpArrKartaPracy.empty())
        return OblLimituGodz(AOdprac, OneMonth);
    return normOfPeriod(cardMonth(), AOdprac, OneMonth, [](PeriodMonths) {
        std::vector<MonthCopy> months;
        for (size_t i = 0; i < tmpArrKartaPracy.size(); ++i)
            months.push_back({tmpArrKartaPracy[i], tmpArrDniNominalne.at(i), tmpArrOdprac.at(i),
                              leaveByTheHourOfPeriod.at(i)});
        return months;
    });
}

TWynikOLG SettlementPeriod::periodWithBuffers() {
    return normOfPeriod(cardMonth(), true, false,
                        [](PeriodMonths period) { return copyMonths(period.first, period.last, true); });
}

CardMonth SettlementPeriod::firstMonthOfPeriod(CardMonth month) {
    return periodAround(month, false, *calendarOfEmployment()).first;
}
