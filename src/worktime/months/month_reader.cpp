/*
 * Turns the stored cards and absences of one employment into the day arrays of the look-back.
 * First the employed days are marked, then the cards bring nominal times, codes and hours, and the
 * absences, laid by the base class, come in through the overrides at the end. Days still blank may
 * then be counted as worked, and the last step clears absent days and computes formulas. The
 * buffers must be allocated before a reader is constructed, since its range is taken from them at
 * that moment.
 */
#include "worktime/months/month_reader.h"

#include "foundation/main_var.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/row_formulas.h"
#include "worktime/months/month_buffers.h"
#include "worktime/work_context.h"

#include <ranges>

namespace {

int indexOfDate(const DateParts &date) { return bufferIndexOf({date.year, date.month}); }

// Calls visit(day, N) for the buffered ones among the days.
template <typename Visit>
void forBufferedDays(WholeDays days, Visit visit) {
    // Days outside the buffers are cut off here, so the visitors can index the arrays without a
    // check.
    days = days.within(MonthReader::bufferedDays());
    if (days.isEmpty())
        return;
    const DateParts first = decodeDate(days.from), last = decodeDate(days.to);
    // The older the date, the higher N. With March as month 0, 20 January to 10 March gives oldest
    // 2 and newest 0: month 2 starts at day 20, month 1 runs in full, month 0 ends at day 10.
    const int oldest = indexOfDate(first), newest = indexOfDate(last);
    for (int N = oldest; N >= newest; --N)
        for (int day = N == oldest ? first.day : 1, end = N == newest ? last.day : bufferedMonth(N).days();
             day <= end; ++day)
            visit(day, N);
}

// A correction card has only totals. They go to its first day of work or sickness.
void takeCorrection(const TGlobalKPBuf &card, WholeDays own, int N) {
    for (int day = 1; day <= card.month.days(); ++day) {
        DayRecord &record = arrLastListaObecn[day][N];
        // The codes must already be in place, so this runs after the card's days were taken. A
        // month without such a day takes no totals.
        if (record.code() < kpDniPracy || record.code() > kpMacierzynski ||
            !own.contains(card.month.day(day)))
            continue;
        for (int row = workedRow; row <= KartaRows; ++row)
            record[row] = positionAt(card.POZ, row).S;
        return;
    }
}

void takeStoredDay(const TGlobalKPBuf &card, int day, int N) {
    arrLastNomListaObecn[day][N] = {card.NDP[day], card.NGPK[day], card.NGP[day]};
    for (int kind = actualWork; kind <= actualGivenBack; ++kind)
        arrLastOdprac[day][N][kind] = positionAt(card.POZ, actualTimePositions + kind).G[day];
    DayRecord &record = arrLastListaObecn[day][N];
    // Outside the employment the nominal and actual times are kept, but the code and the rows stay
    // as allocated.
    if (!record.isEmployed())
        return;
    if (isTakenFromCard(card.DP[day], card.month.year))
        record.code() = card.DP[day];
    // A correction card skips these rows, as its totals are placed by takeCorrection.
    for (int row = workedRow; row <= KartaRows && !card.KOREKTA; ++row)
        record[row] = positionAt(card.POZ, row).G[day];
}

} // namespace

MonthReader::MonthReader(int employment, const OverlayRules &rules, bool keepsOvertime100, WholeDays own)
    : AbsenceOverlay(bufferedDays().within(own), rules), employment(employment),
      keepsOvertime100(keepsOvertime100), own(own) {}

// The limit matters for a very long look back: 65535 months are more than 5400 years and would
// pass the first month of the calendar.
CardMonth MonthReader::oldestMonth() { return std::max(bufferedMonth(IlMiesLastLista), CardMonth{1, 1}); }

WholeDays MonthReader::bufferedDays() { return WholeDays::ofMonths(oldestMonth(), bufferedMonth(0)); }

void MonthReader::markEmployment(std::span<const ContractTerms> contracts, WholeDays employed) {
    // With neither setting on, the contract of each day stays 0 as allocated.
    if (MainVar::mainUrlZmAng || MainVar::mainSklZmAng)
        for (const ContractTerms &terms : contracts)
            forBufferedDays(terms.inForce,
                            [&](int day, int N) { arrLastAng[day][N] = qint8(terms.engagement); });
    // From here on kpNominalne means employed with nothing recorded yet, which isBlank tests for;
    // the remaining days keep kpDniNieobjUm.
    forBufferedDays(employed, [](int day, int N) { arrLastListaObecn[day][N].code() = kpNominalne; });
}

void MonthReader::takeCards(std::span<const TGlobalKPBuf> cards) {
    for (const TGlobalKPBuf &card : cards) {
        const int N = bufferIndexOf(card.month);
        // A month after the newest also gets index 0, so the month itself has to be compared, or
        // its card would overwrite the newest month.
        if (!isBuffered(N) || bufferedMonth(N) != card.month)
            continue;
        cardKeys[N] = card.card;
        const TDateTime dayBefore = card.month.first() - 1;
        // A day outside own is still taken if no employment has claimed it so far. In a shared
        // month this keeps the days of the employment read before.
        for (int day = card.month.days(); day >= 1; --day)
            if (own.contains(dayBefore + day) || !arrLastListaObecn[day][N].isEmployed())
                takeStoredDay(card, day, N);
        if (card.KOREKTA)
            takeCorrection(card, own, N);
        else
            dailyCards.push_back(N);
        // Added, not assigned, because a month can have several cards, such as one of each
        // employment.
        arrLastZapl[N][0] += card.ZAPL_50;
        arrLastZapl[N][1] += card.ZAPL_100;
    }
}

bool MonthReader::isBlank(int day, int N) const {
    // A nominal kind of 0 means that no card brought a plan for the day, so there is nothing that
    // could be counted as worked.
    return arrLastListaObecn[day][N].code() == kpNominalne && arrLastNomListaObecn[day][N].NDP != 0 &&
           own.contains(bufferedMonth(N).day(day));
}

std::vector<int> MonthReader::monthsWithBlankDays() const {
    std::vector<int> months = dailyCards;
    std::erase_if(months, [this](int N) {
        const auto days = std::views::iota(1, bufferedMonth(N).days() + 1);
        return std::ranges::none_of(days, [&](int day) { return isBlank(day, N); });
    });
    return months;
}

void MonthReader::workAsPlanned(int N) {
    for (int day = 1; day <= bufferedMonth(N).days(); ++day) {
        // A day whose absence is only planned keeps its blank code, though the card lacks it just
        // the same.
        if (!isBlank(day, N) || arrLastPlan[day][N])
            continue;
        DayRecord &record = arrLastListaObecn[day][N];
        const NominalDay &nominal = arrLastNomListaObecn[day][N];
        if (isFreeKind(nominal.NDP))
            record.code() = kpDniWolne;
        // Days that are neither free nor working stay blank.
        if (!isWorkingKind(nominal.NDP))
            continue;
        PastActualTimes &actual = arrLastOdprac[day][N];
        record.code() = kpDniPracy;
        // Leave for a part of the day shortens the work: 480 nominal minutes less 120 of leave
        // give 360. The leaves must therefore be laid before this step.
        if (record[workedRow] == 0) // else somebody has typed its hours in
            record[workedRow] = actual[actualWork] = nominal.NGP - actual[partDayLeaveValue];
    }
}

void MonthReader::finish() {
    const bool computes = hasRowFormulas();
    const int calendar = worktime::employmentCalendar();
    forBufferedDays(own, [&](int day, int N) {
        // Clearing comes before the formulas, so that these compute from the rows as they remain
        // on an absent day.
        if (arrLastListaObecn[day][N].code() > kpDelegacje)
            clearDay(day, N);
        if (computes)
            computeRowFormulas({.month = bufferedMonth(N),
                                .employment = employment,
                                .calendar = calendar,
                                .card = cardKeys.contains(N) ? cardKeys.at(N) : 0,
                                .isPrevious = true},
                               {.number = day,
                                .record = arrLastListaObecn[day][N],
                                .nominal = arrLastNomListaObecn[day][N],
                                .actualTimes = arrLastOdprac[day][N].items});
    });
}

void MonthReader::clearDay(int day, int N) const {
    clearWorkedRows(arrLastListaObecn[day][N], keepsOvertime100);
    // This also drops the minutes of a leave for a part of the day.
    arrLastOdprac[day][N] = {};
}

AbsenceOverlay::Day MonthReader::dayAt(const DateParts &date) {
    const int N = indexOfDate(date);
    const NominalDay &nominal = arrLastNomListaObecn[date.day][N];
    return {arrLastListaObecn[date.day][N].code(), nominal.NDP, nominal.NGP};
}

void MonthReader::clearWork(const DateParts &date) { clearDay(date.day, indexOfDate(date)); }

void MonthReader::takePartOfDay(const DateParts &date, const TGlobalKUBuf &leave) {
    // Read again by workAsPlanned, which subtracts these minutes from the nominal time.
    arrLastOdprac[date.day][indexOfDate(date)][partDayLeaveValue] = leave.IL_GODZ;
}

void MonthReader::leaveBlank(const DateParts &date) {
    AbsenceOverlay::leaveBlank(date);
    // The mark sets this day apart from one that is merely missing on the card.
    arrLastPlan[date.day][indexOfDate(date)] = true;
}

void MonthReader::noteSickness(const DateParts &date, const TGlobalKZBuf &sickness) {
    // Days without sickness keep noBenefit from the allocation, which differs from a recorded 0.
    arrLastListaZUS[date.day][indexOfDate(date)] = qint8(sickness.RIP_ZASILKU);
    arrLastListaNieob[date.day][indexOfDate(date)] = qint8(sickness.R_NIEOB);
}
