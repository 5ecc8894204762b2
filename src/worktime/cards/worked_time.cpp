/*
 * Works out overtime balances and time worked from the stored cards, partly by SQL and partly from
 * the buffers of the open months. The overtime methods share the module's query components, whose
 * statement is built on the first call and later asked again with new parameters. A balance starts
 * from what was earned before a month less what was settled before it, and then adds the buffered
 * days. The methods asked by employee go another way: they collect the current employments with
 * the month's cards, mark days in bit sets, and count or sum over them. Stored time is in minutes,
 * while GetLastOdprac and time off are in hours.
 */
#include "worktime/cards/worked_time.h"

#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/months/month_buffers.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <bitset>

using namespace Qt::StringLiterals;

namespace {

using DayMarks = std::bitset<mostDaysOfMonth + 1>; // by the day's number

constexpr int hourDecimals = -10; // drops the noise of sums of sixtieths

// The module's queries keep their statement, since every read of a month asks them.
Variant askPrepared(TADOQuery &query, const SqlParameters &parameters) {
    query.Parameters.SetValues(parameters);
    // An open query still holds the row for the previous parameters, so it has to be asked again.
    query.Active() ? query.Requery() : query.Open();
    return query.Fields().front()->Value();
}

// Earned minutes less settled ones, each summed over the employment's cards of earlier months.
// Kind and percentage go into the statement text on the first call only, so a pair of queries must
// serve one kind for good; another kind would get the first one's figures. For March 2024 the
// condition takes in all years up to 2023, and January and February of 2024.
int overtimeBefore(TADOQuery &earned, TADOQuery &settled, int kind, int percent, int employment,
                   CardMonth month) {
    if (earned.SQL().isEmpty()) {
        const QString before =
            u"B.[X_I_HISTORII]=:IZatr AND (B.[ROK]<:Year1 OR (B.[ROK]=:Year2 AND B.[MIESIAC]<:Month))"_s;
        earned.SetSQL(u"SELECT SUM(dbo.fn_KP_XS(A.[X_I])) AS SUMA_GODPR FROM NKART_PR B WITH (NOLOCK) "
                      u"JOIN POZKART A WITH (NOLOCK) ON A.[X_I_KARTY]=B.[X_I] WHERE A.[X_N]=%1 AND %2"_s
                          .arg(actualTimePositions + kind)
                          .arg(before));
        settled.SetSQL(u"SELECT SUM(ISNULL(B.[ZAPL_%1], 0)+ISNULL(B.[ODD_%1], 0)) AS SUMA_GODPR "
                       u"FROM NKART_PR B WITH (NOLOCK) WHERE %2"_s.arg(percent)
                           .arg(before));
    }
    const SqlParameters parameters = {{u"IZatr"_s, employment},
                                      {u"Year1"_s, month.year},
                                      {u"Year2"_s, month.year},
                                      {u"Month"_s, month.month}};
    return askPrepared(earned, parameters).toInt() - askPrepared(settled, parameters).toInt();
}

struct EmploymentMonth {
    int employment = 0;
    WholeDays days;
    std::vector<TGlobalKPBuf> cards; // the month's, if it has one
};

// Each current employment comes with its own dates and its own cards of the month. A month that
// does not exist gives an empty list, so the sums and counts built on it come out as 0.
std::vector<EmploymentMonth> monthInEmploymentsOf(int employee, CardMonth month) {
    std::vector<EmploymentMonth> employments;
    if (!month.exists())
        return employments;
    const auto rows = selectRows(
        u"SELECT [X_I], [Od], [Do] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1"_s,
        {{u"Employee"_s, employee}});
    for (const TDataSet &row : rows)
        employments.push_back({row[u"X_I"].AsInteger(),
                               WholeDays::between(row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()),
                               readCards(row[u"X_I"].AsInteger(), month, month)});
    return employments;
}

// The marks are common to all the employments given: a day of leave in one of them is marked for
// the others too. Periods are cut to the month first, because a mark holds the day's number alone
// and a day of a neighbouring month would land on the same number.
DayMarks absentDays(const std::vector<EmploymentMonth> &employments, CardMonth month,
                    bool byTheHourToo = true) {
    DayMarks absent;
    for (const EmploymentMonth &each : employments) {
        const WholeDays days = WholeDays::ofMonths(month, month);
        const auto mark = [&](const auto &absences) {
            for (const auto &absence : absences)
                forEachDay(absence.days.within(days),
                           [&](const DateParts &date) { absent.set(size_t(date.day)); });
        };
        mark(readAbsencePeriods(each.employment, days));
        std::vector<TGlobalKUBuf> leaves = readLeaves(each.employment, days);
        // Leaves with EKWIWALENT set are dropped here, so their days stay unmarked unless another
        // absence covers them.
        if (!byTheHourToo)
            std::erase_if(leaves, [](const TGlobalKUBuf &leave) { return leave.EKWIWALENT; });
        mark(leaves);
        mark(readSicknesses(each.employment, days));
    }
    return absent;
}

// The code must pass the test and the day must lie within the employment's dates. As the result is
// a set, a day found on two cards or in two employments counts once.
DayMarks employedDaysWithCode(const std::vector<EmploymentMonth> &employments, bool (*counts)(int code)) {
    DayMarks marked;
    for (const EmploymentMonth &each : employments)
        for (const TGlobalKPBuf &card : each.cards)
            for (int day = card.month.days(); day >= 1; --day)
                if (counts(card.DP[day]) && each.days.contains(card.month.day(day)))
                    marked.set(size_t(day));
    return marked;
}

// For the position being computed, overtime that is worked off stands apart from the hours worked.
bool paidOvertimeCountsAsWork() {
    return Compiler.Source.NadgOdprac_IndPar && !Compiler.Source.OdpracNom_IndPar;
}

} // namespace

// --- Overtime

int WorkedTime::GetOdprac50(int IZatr, int Year, int Month) {
    return overtimeBefore(*qryPozKP50_1, *qryPozKP50_2, actualOvertime50, 50, IZatr, {Year, Month});
}

int WorkedTime::GetOdprac100(int IZatr, int Year, int Month) {
    return overtimeBefore(*qryPozKP100_1, *qryPozKP100_2, actualOvertime100, 100, IZatr, {Year, Month});
}

// Plain work carries nothing over, and the 0 for it lets OdpracSum treat its three kinds alike.
int WorkedTime::broughtForward(int kind, int employment, CardMonth month) {
    if (kind == actualOvertime50)
        return GetOdprac50(employment, month.year, month.month);
    return kind == actualOvertime100 ? GetOdprac100(employment, month.year, month.month) : 0;
}

// With 120 minutes of overtime brought forward and 45 in the buffered days the total becomes 165;
// for actualWork it is the days alone.
void WorkedTime::OdpracSum() {
    if (!worktime::hasOption(u"NadgOdprac"))
        return;
    for (const int kind : {actualWork, actualOvertime50, actualOvertime100})
        arrOdprac[monthTotals][kind] =
            broughtForward(kind, worktime::employment(), cardMonth()) + actualTimeOfDays(kind, cardMonth());
}

// Without the option G50 and G100 keep what the caller put in them.
void WorkedTime::GetLastOdprac(int Rok, int Miesiac, double &G50, double &G100) {
    if (!worktime::hasOption(u"NadgOdprac"))
        return;
    const CardMonth month = {Rok, Miesiac};
    const auto balance = [&](int kind) {
        int minutes = broughtForward(kind, worktime::employment(), month);
        // Index 0 is the one previous month that is read here, so Rok and Miesiac must name that
        // same month; otherwise the balance brought forward and the days added to it would belong
        // to different periods.
        for (int day = 1; day <= mostDaysOfMonth && isBuffered(0); ++day)
            minutes += arrLastOdprac[day][0][kind];
        return minutes / 60.0;
    };
    G50 = balance(actualOvertime50);
    G100 = balance(actualOvertime100);
    // Requests belong to the card of the following month, so they are taken off only once both
    // balances are complete.
    if (worktime::hasOption(u"KPW"))
        takeTimeOff(approvedTimeOff(dtmTabele->cardOfMonth(month.plus(1))), G50, G100);
}

// An hour of overtime that the employer gives back unasked is an hour and a half off.
double approvedTimeOff(int card) {
    // Time off of this kind is divided by 1.5: 3 hours off use up 2 hours of overtime, while 3
    // hours of the other kind use up 3.
    constexpr int grantedUnasked = 8;
    const auto requests = selectRows(
        u"SELECT [IL_FAKT], [RODZAJ] FROM KPWNIOSKI WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [X_I_KARTY]>0 "
        u"AND [RODZAJ] IN (7, 8) AND [STATUS]=1"_s,
        {{u"Card"_s, card}});
    double hours = 0;
    for (const TDataSet &request : requests) {
        const TimeParts time = decodeTime(request[u"IL_FAKT"].AsDateTime());
        hours +=
            (time.hour + time.minute / 60.0) / (request[u"RODZAJ"].AsInteger() == grantedUnasked ? 1.5 : 1);
    }
    return MyRound(hours, hourDecimals);
}

void takeTimeOff(double hours, double &balance50, double &balance100) {
    if (hours <= 0)
        return;
    // This balance must be renewed first, since it needs the 100 % balance as it was. With 5 hours
    // off, 3 at 100 % and 4 at 50 %, the 2 hours that are not covered leave 2 at 50 %, and then
    // the 100 % balance drops to 0.
    balance50 = MyRound(RDod(balance50 - RDod(hours - balance100)), hourDecimals);
    balance100 = MyRound(RDod(balance100 - hours), hourDecimals);
}

TDateTime WorkedTime::GetOddanyDate(int Day) {
    return dateGivenBack(worktime::employment(), dtmTabele->cardOfMonth(cardMonth()), Day);
}

TDateTime WorkedTime::dateGivenBack(int employment, int card, int day) {
    return askPrepared(*qryGetOddDate, {{u"Dzien"_s, day}, {u"IZatr"_s, employment}, {u"IKarty"_s, card}})
        .toDateTime();
}

// --- Time worked

int WorkedTime::GetGodzPrac(int IPrac, int Year, int Month) {
    const CardMonth month = {Year, Month};
    const auto employments = monthInEmploymentsOf(IPrac, month);
    const DayMarks absent = absentDays(employments, month);
    int minutes = 0;
    for (const EmploymentMonth &each : employments)
        for (const TGlobalKPBuf &card : each.cards) {
            // A correction card adds its total whole, whatever the absences; on another card the
            // days are added and the absent ones skipped. Days of 480 and 480 minutes with an
            // absence on the second give 480, and a correction of -60 brings that to 420.
            const TGlobalPozKPBuf &worked = positionAt(card.POZ, workedRow);
            if (card.KOREKTA)
                minutes += worked.S;
            for (int day = month.days(); day >= 1 && !card.KOREKTA; --day)
                minutes += absent[size_t(day)] ? 0 : worked.G[day];
            // Paid overtime stands in the card's header, not by the day, so absences do not reduce
            // it.
            if (paidOvertimeCountsAsWork())
                minutes += card.ZAPL_50 + card.ZAPL_100;
        }
    return minutes;
}

int WorkedTime::GetDniPrac(int IPrac, int Year, int Month) {
    const auto employments = monthInEmploymentsOf(IPrac, {Year, Month});
    return int(
        (employedDaysWithCode(employments, IsPracDay) & ~absentDays(employments, {Year, Month})).count());
}

int WorkedTime::GetDniZatr(int IPrac, int Year, int Month) {
    // Absences are not looked at here, so a day of leave still counts as a day of employment.
    const auto isInside = [](int code) { return code != kpDniNieobjUm; };
    return int(employedDaysWithCode(monthInEmploymentsOf(IPrac, {Year, Month}), isInside).count());
}

// Leaves with EKWIWALENT set do not take a day out here, unlike in GetGodzPrac. Minutes add up
// over the employments, so one day may contribute from two cards.
int WorkedTime::GetGodzNomPrac(int IPrac, int Year, int Month) {
    const auto employments = monthInEmploymentsOf(IPrac, {Year, Month});
    const DayMarks absent = absentDays(employments, {Year, Month}, false);
    int minutes = 0;
    for (const EmploymentMonth &each : employments)
        for (const TGlobalKPBuf &card : each.cards)
            for (int day = card.month.days(); day >= 1; --day)
                minutes += card.DP[day] == kpDniPracy && !absent[size_t(day)] ? card.NGP[day] : 0;
    return minutes;
}

// Older versions have stored the codes of absences too, which may be gone by now.
int WorkedTime::GetAllDni(int IZatr, int What) {
    int days = 0;
    // The headers are enough, as the day codes are in DP. Only the first days of DP up to the
    // month's length are counted, so in a month of 30 days the 31st item is ignored.
    for (const TGlobalKPBuf &card : readCardHeaders(IZatr))
        if (What == kpDniNieobjUm || isTakenFromCard(What, card.month.year))
            days += int(std::count(card.DP.items.begin(), card.DP.items.begin() + card.month.days(), What));
    return days;
}
