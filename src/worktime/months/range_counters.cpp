/*
 * Counts days and hours between two dates, which may span several months. Most questions are
 * answered from the look-back arrays, which must have been filled for the range. The statutory
 * norm is worked out from the calendar instead, and the order groups load one month's card after
 * another and match it with cost rows in the database. What and Mode choose the value and the
 * days, with extra modes beyond those of the month counters. Sums are kept in minutes and turned
 * into hours at the end.
 */
#include "worktime/months/range_counters.h"

#include "tables/rows_by_sql.h"
#include "worktime/calendars/holidays.h"
#include "worktime/months/buffered_days.h"
#include "worktime/registrations/day_schedules.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// Modes of What 0.
enum { calendarTimeMode = 5, statutoryMode = 6, shortenedStatutoryMode = 7, partDayLeaveMode = 55 };
// Modes of the kinds of actual time.
enum { aboveZeroMode = 3, belowZeroMode = 4 };

// What 100 to 117 asks for benefit 0 to 17, so a day without a benefit, held as -1, matches none
// of them.
constexpr int firstBenefitAsked = 100, lastBenefitAsked = 117, lastRowAsked = 30;

bool asksStatutoryDays(int What, int Mode) {
    return What == 0 && (Mode == statutoryMode || Mode == shortenedStatutoryMode);
}

bool isAskedInRange(BufferedDay day, int What, int Mode) {
    const int kind = day.nominal().NDP;
    if (What == 0)
        return isAmong(Mode, kind);
    if (What >= firstBenefitAsked && What <= lastBenefitAsked)
        return day.benefit() == What - firstBenefitAsked && isAmong(Mode, kind);
    // kpOutsideEmploymentAsked is a separate number for the question; the days themselves carry
    // kpDniNieobjUm.
    if (!isDayCode(What) || day.code() != (What == kpOutsideEmploymentAsked ? kpDniNieobjUm : What))
        return false;
    constexpr int firstByBenefit = 3, lastLowBenefit = 2;
    if (Mode < firstByBenefit)
        return isAmong(Mode, kind);
    // From 3 up, Mode packs two questions: the kind of day and whether the benefit is above 2.
    // Mode 6 gives 6 - 3 = 3, which is odd, so a high benefit, and 3 / 2 = 1, so working days. A
    // day with no benefit falls on the low side.
    const bool asksHighBenefit = (Mode - firstByBenefit) % 2 == 1;
    return isAmong((Mode - firstByBenefit) / 2, kind) && (day.benefit() > lastLowBenefit) == asksHighBenefit;
}

int minutesAskedInRange(BufferedDay day, int What, int Mode) {
    if (What == 0)
        return Mode == calendarTimeMode ? day.nominal().NGPK : day.nominal().NGP;
    const bool ofKind = isAmong(Mode, day.nominal().NDP);
    // The numbers asked lie one below the card rows: What 1 reads row 2.
    if (What >= 1 && What <= lastRowAsked)
        return ofKind ? day.cardRow(What + 1) : 0;
    if (What <= actualTimePositions || What > actualTimePositions + actualOvertime100)
        return 0;
    const int minutes = day.actualTime(What - actualTimePositions);
    // With Mode 3 a positive value counts whatever the kind of day, with Mode 4 a negative one.
    return ofKind || (Mode == aboveZeroMode && minutes > 0) || (Mode == belowZeroMode && minutes < 0)
               ? minutes
               : 0;
}

template <typename Value>
qint64 sumOfRange(TDateTime from, TDateTime to, bool ofEngagement, Value value) {
    const int engagement = countedEngagement(ofEngagement);
    qint64 sum = 0;
    walkBufferedRange(from, to, [&](BufferedDay day) { sum += day.isOf(engagement) ? value(day) : 0; });
    return sum;
}

// Calls visit(month, its days within the range).
template <typename Visit>
void forMonthsOfRange(TDateTime from, TDateTime to, Visit visit) {
    const WholeDays range = {dateOf(from), dateOf(to)};
    if (range.isEmpty())
        return;
    // The first and last months are cut to the range: 20 January to 10 February is visited as 20
    // to 31 January and 1 to 10 February.
    for (CardMonth month = CardMonth::of(from); month.exists() && month.first() <= range.to;
         month = month.plus(1))
        visit(month, range.within(WholeDays::ofMonths(month, month)));
}

int statutoryDaysOf(WholeDays days, int Mode) {
    int count = 0;
    for (TDateTime day = days.from; day <= days.to; ++day)
        count += statutoryNormDays(day, Mode == shortenedStatutoryMode);
    return count;
}

int dayLengthIn(CardMonth month) {
    auto calendar = Calendars::calendarRules(dtmTabele->calendarOfMonth(month));
    // Without a calendar of that month the employment's own serves; if that is not found either,
    // the length is 0 and so are the hours.
    if (!calendar)
        calendar = Calendars::calendarRules(worktime::employmentCalendar());
    return calendar ? calendar->minutesOfDay : 0;
}

// Sums value(day of the card buffers) over the days that have a cost row of their own for an order of the
// group.
template <typename Value>
int sumOfOrderGroup(TDateTime from, TDateTime to, int group, int Mode, Value value) {
    if (dtmTabele->GetKosztKPNum() < 1)
        return 0;
    int sum = 0;
    forMonthsOfRange(from, to, [&](CardMonth month, WholeDays days) {
        // The value functions read buffers that hold a single month, so each month is loaded
        // before its days are added. Afterwards the buffers hold the last month visited, not the
        // one from before the call.
        setCardMonth(month);
        dtmTabele->CzytajMiesiac(month.year, month.month);
        const int card = dtmTabele->cardOfMonth(month);
        if (card == 0)
            return;
        // DISTINCT makes a day with several cost rows count once. Rows that cover more than one
        // day are left out, and an order without a group belongs to group 0.
        const auto booked =
            selectRows(u"SELECT DISTINCT K.[OD_DATY] FROM KOSZTY K WITH (NOLOCK) JOIN ZLEC Z WITH "
                       u"(NOLOCK) ON Z.[X_I]=K.[X_I_ZLEC] "
                       u"WHERE K.[X_I_HISTORII]=:Employment AND K.[OD_DATY] BETWEEN :First AND "
                       u":Last AND K.[DO_DATY]=K.[OD_DATY] "
                       u"AND K.[X_I_KARTY]=:Card AND ISNULL(Z.[X_I_GRUPY], 0)=:OrderGroup"_s,
                       {{u"Employment"_s, worktime::employment()},
                        {u"First"_s, Variant::dateTime(days.from)},
                        {u"Last"_s, Variant::dateTime(days.to)},
                        {u"Card"_s, card},
                        {u"OrderGroup"_s, group}});
        for (const TDataSet &row : booked)
            if (const int day = decodeDate(row[u"OD_DATY"].AsDateTime()).day;
                isAmong(Mode, arrDniNominalne[day].NDP))
                sum += value(day);
    });
    return sum;
}

} // namespace

int RangeCounters::GetDaysOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url,
                               bool NoCheckZatrDate) {
    // Days outside the employment can lie before its start, so a question about them must keep the
    // date as given.
    if (!NoCheckZatrDate && What != kpDniNieobjUm)
        DateOd = notBeforeEmployment(DateOd);
    // The norm depends on dates alone: neither the buffers nor Url are consulted.
    if (asksStatutoryDays(What, Mode))
        return statutoryDaysOf({dateOf(DateOd), dateOf(DateDo)}, Mode);
    return int(sumOfRange(DateOd, DateDo, Url,
                          [&](BufferedDay day) { return int(isAskedInRange(day, What, Mode)); }));
}

double RangeCounters::GetHrDaysOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url) {
    const auto minutes = [&](BufferedDay day) {
        // Mode 55 adds the minutes of leave for a part of the day, whatever the kind of day,
        // instead of nominal time.
        if (What == 0 && Mode == partDayLeaveMode)
            return day.actualTime(partDayLeaveValue);
        return isAskedInRange(day, What, Mode) ? day.nominal().NGP : 0;
    };
    return double(sumOfRange(notBeforeEmployment(DateOd), DateDo, Url, minutes)) / 60;
}

double RangeCounters::GetHoursOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url) {
    DateOd = notBeforeEmployment(DateOd);
    qint64 minutes = 0;
    if (asksStatutoryDays(What, Mode))
        forMonthsOfRange(DateOd, DateDo, [&](CardMonth month, WholeDays days) {
            // Multiplied month by month, as the length of a day can change with the calendar: 21
            // days of 480 minutes give 168 hours.
            minutes += qint64(statutoryDaysOf(days, Mode)) * dayLengthIn(month);
        });
    else
        minutes = sumOfRange(DateOd, DateDo, Url,
                             [&](BufferedDay day) { return minutesAskedInRange(day, What, Mode); });
    return double(minutes) / 60;
}

double RangeCounters::GetGodzHarmOdDo(TDateTime DateOd, TDateTime DateDo, int Ide, int What, int Mode) {
    qint64 minutes = 0;
    forMonthsOfRange(notBeforeEmployment(DateOd), DateDo, [&](CardMonth month, WholeDays days) {
        const int N = bufferIndexOf(month);
        const bool byLaw = asksStatutoryDays(What, Mode);
        // A month after the newest would share index 0 with it, hence the comparison. The norm
        // needs no buffers and is counted for other months too.
        if (!byLaw && (!isBuffered(N) || bufferedMonth(N) != month))
            return;
        const int dayLength = byLaw ? dayLengthIn(month) : 0;
        // The schedule is known by day, so the norm is taken one date at a time and just the days
        // of schedule Ide are added.
        for (const auto &[day, schedule] : schedulesOfMonth(month))
            if (const TDateTime date = month.day(day); schedule.X_IHARM == Ide && days.contains(date))
                minutes += byLaw ? statutoryDaysOf({date, date}, Mode) * dayLength
                                 : minutesAskedInRange({day, N}, What, Mode);
    });
    return double(minutes) / 60;
}

int RangeCounters::GetGroupZlecDaysOdDo(TDateTime DateOd, TDateTime DateDo, int IGrupy, int What, int Mode) {
    // What 0 counts each booked day whose kind fits Mode; another What also requires that code on
    // the card.
    return sumOfOrderGroup(DateOd, DateDo, IGrupy, Mode,
                           [&](int day) { return int(What == 0 || arrKartaPracy[day].code() == What); });
}

double RangeCounters::GetGroupZlecHoursOdDo(TDateTime DateOd, TDateTime DateDo, int IGrupy, int What,
                                            int Mode) {
    const auto minutes = [&](int day) {
        // Clamping before the addition keeps the row between 0 and mostCardRows + 1, however large
        // or negative What is.
        return What == 0 ? arrDniNominalne[day].NGP
                         : arrKartaPracy[day].valueOrZero(std::clamp(What, -1, mostCardRows) + 1);
    };
    return sumOfOrderGroup(DateOd, DateDo, IGrupy, Mode, minutes) / 60.0;
}
