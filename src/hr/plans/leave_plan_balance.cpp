#include "hr/plans/leave_plan_balance.h"

#include "hr/plans/schedule_records.h"
#include "hr/registers/approval_stamp.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/work_context.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int poolOfLeave(int kind) {
    return kind == rdUrlopDodatkowy ? additionalLeavePool : annualLeavePool;
}

// Each limit of the year begins a month after the one before. Where the month is shorter, on its last day.
bool limitsComeMonthly(std::span<const CardLeave> leaves) {
    if (leaves.empty())
        return false;
    TDateTime expected = leaves.front().from;
    bool monthly = false;
    for (const CardLeave &row : leaves.subspan(1)) {
        if (row.limit <= 0 || decodeDate(row.from).year != decodeDate(expected).year)
            continue;
        expected = addMonths(expected, 1);
        const CardMonth month = CardMonth::of(expected);
        monthly = row.from == expected || row.from == month.last();
        if (!monthly)
            return false;
    }
    return monthly;
}

// What the row leaves, in days of another length.
int minutesByDay(const LeaveRow &row, double dayHours) {
    return dayHours == 0 || row.dayHours == 0 || dayHours == row.dayHours
               ? row.left.minutes
               : int(std::lrint(row.left.minutes * dayHours / row.dayHours));
}

void grant(TPracownik &employee, const CardLeave &row, bool monthly) {
    const int pool = poolOfLeave(row.kind);
    int &available = employee.Dostepne[pool];
    if (available != 0) {
        available = monthly ? row.left : available + row.limit;
        return;
    }
    available = row.left;
    if (row.limit < row.left)
        employee.DostepnePoprzOkres[pool] = row.left - row.limit;
}

} // namespace

bool CardLeave::liesIn(CardMonth month) const {
    return CardMonth::of(from) == month && CardMonth::of(to) == month;
}

bool CardLeave::takesDays() const { return !isLimit && status != statusRejected; }

bool CardLeave::mayChangeIn(CardMonth month) const {
    return takesDays() && liesIn(month) && !byTheHour && !isPaid && status == statusPlanned;
}

WholeDays CardLeave::daysIn(CardMonth month) const {
    return WholeDays{from, to}.within(WholeDays::ofMonths(month, month));
}

std::vector<CardLeave> readCardLeaves(int employment, int year) {
    const WholeDays days = WholeDays::ofMonths({year, 1}, {year, 12});
    const auto rows = selectRows(
        u"SELECT [X_I], [R_DNIA], [OD], [DO], [L], [EKWIWALENT], [X_I_LISTY], [STATUS], [LIMIT_GODZ], "
        u"[POZOSTALO_GODZ], [IL_GODZ] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment "
        u"AND [R_DNIA] IN (0, 3, 5) AND [ANULUJ]=0 AND [OD]<:After AND ([OD]>=:First OR [DO]>=:First) "
        u"ORDER BY [OD], [L] DESC, [X_I]"_s,
        {{u"Employment"_s, employment},
         {u"First"_s, Variant::dateTime(days.from)},
         {u"After"_s, Variant::dateTime(days.to + 1)}});
    std::vector<CardLeave> leaves;
    for (const TDataSet &row : rows) {
        const int status = row[u"STATUS"].AsInteger();
        leaves.push_back({.key = row[u"X_I"].AsInteger(),
                          .kind = row[u"R_DNIA"].AsInteger(),
                          .from = dateOf(row[u"OD"].AsDateTime()),
                          .to = dateOf(row[u"DO"].AsDateTime()),
                          .isLimit = row[u"L"].AsBoolean(),
                          .byTheHour = row[u"EKWIWALENT"].AsBoolean(),
                          .isPaid = row[u"X_I_LISTY"].AsInteger() > 0,
                          .status = status,
                          .limit = row[u"LIMIT_GODZ"].AsInteger(),
                          .left = row[u"POZOSTALO_GODZ"].AsInteger(),
                          .taken = status == statusRejected ? 0 : row[u"IL_GODZ"].AsInteger()});
    }
    return leaves;
}

// Leave on demand and leave that was paid out are taken from the same limit.
int annualLeaveLeftBefore(int employment, int year) {
    return selectValue(
               u"SELECT TOP 1 [POZOSTALO_GODZ] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment "
               u"AND [R_DNIA] IN (0, 5, 6) AND [ANULUJ]=0 AND [OD]<:First "
               u"ORDER BY [OD] DESC, [L], [X_I] DESC"_s,
               {{u"Employment"_s, employment}, {u"First"_s, Variant::dateTime(encodeDate(year, 1, 1))}})
        .toInt();
}

int leaveLeftIn(CardMonth month, std::span<const LeaveRow> sinceNewYear, LeaveKind pool, int carriedOver,
                const LeaveRules &rules) {
    LeavePools pools(rules);
    pools.goOnFrom({.kind = pool, .left = {.minutes = carriedOver}});
    int left = carriedOver;
    double dayHours = 0, dayHoursInMonth = 0;
    for (LeaveRow row : sinceNewYear) {
        if (poolOf(row.kind) != pool)
            continue;
        if (row.dayHours == 0) // nobody has counted it yet
            row.dayHours = dayHours;
        dayHours = row.dayHours;
        if (!row.isLimit)
            row.left = pools.leftAfter(row);
        pools.goOnFrom(row);
        if (row.from <= month.last()) {
            left = row.left.minutes;
            dayHoursInMonth = row.dayHours;
        } else {
            left = std::min(left, minutesByDay(row, dayHoursInMonth));
        }
    }
    return left;
}

void showBalance(TPracownik &employee, std::span<const CardLeave> leaves, CardMonth month) {
    const TDateTime newYear = CardMonth{month.year, 1}.first();
    const std::span ofYear(std::ranges::lower_bound(leaves, newYear, {}, &CardLeave::from), leaves.end());
    const bool monthly = limitsComeMonthly(ofYear);
    for (const CardLeave &row : ofYear) {
        if (row.from > month.last())
            break;
        if (row.limit > 0)
            grant(employee, row, monthly);
        const int pool = poolOfLeave(row.kind);
        const bool before = row.from < month.first(), planned = row.status == statusPlanned;
        employee.UzyteWszystkie[pool] += row.taken;
        employee.UzyteWszystkie0[pool] += before ? row.taken : 0;
        employee.UzyteWszystkiePlan[pool] += planned ? row.taken : 0;
        employee.UzyteWszystkiePlan0[pool] += planned && before ? row.taken : 0;
    }
    for (const int pool : {annualLeavePool, additionalLeavePool})
        employee.Dostepne[pool] = std::max(employee.Dostepne[pool], employee.DostepnePoprzOkres[pool]);
}

void showLeaves(TPracownik &employee, std::span<const CardLeave> leaves, CardMonth month) {
    for (const CardLeave &row : leaves) {
        if (row.takesDays() && !row.mayChangeIn(month))
            forEachDay(row.daysIn(month),
                       [&](const DateParts &date) { employee.isLeaveFixed[date.day] = true; });
        if (row.isLimit || !row.liesIn(month))
            continue;
        for (int day = decodeDate(row.from).day; day <= decodeDate(row.to).day; ++day)
            if (row.isPaid || row.status == statusApproved)
                employee.UrlopBlokada[day] = true;
            else
                (row.status == statusPlanned ? employee.UrlopPlanowany : employee.UrlopOdrzucony)[day] =
                    quint8(row.kind);
    }
}
