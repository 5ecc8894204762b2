/*
 * Moves the leave card between KART_URL and the structures that the rules of leave count with, and
 * gathers what else they need about earlier jobs and contracts. Rows are read for the current
 * employment, with leave cut off at its last day. The caller counts on a copy and hands both lists
 * to storeBalances, which writes the differences. Limits have a read of their own, with or without
 * a lock, and a new one should be added in the same transaction as the locking read.
 */
#include "worktime/leave/stored_leave.h"

#include "foundation/rounding.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/positions/claimed_details.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/employments/last_day.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/earlier_employments.h"
#include "worktime/leave/limit_rows.h"
#include "worktime/leave/selected_kinds.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// The computation of annual leave begins with the years of school, and those of other limits leave an empty
// text. On cards with hourly rates a limit that was typed in explains such a rate.
bool explainsComputation(const TField &explanation) {
    const QString text = explanation.AsString();
    // A null is asked for apart from the text, because an empty explanation marks a computed limit
    // and a missing one doesn't.
    return !explanation.IsNull() && (text.isEmpty() || text.startsWith(u"ILS="));
}

// One statement serves both the plain and the locking read, and only the hint and the timeout
// differ. It has no condition on ANULUJ, so cancelled limits come too, unlike in leaveRowsWhere.
std::vector<StoredLimit> limitsWith(QStringView tableHint, int kind, int seconds) {
    const auto stored = selectRows(
        companyDatabase,
        u"SELECT [X_I], [OD], [KOREKTA], [WYJ], [LIMIT], [LIMIT_GODZ] FROM KART_URL WITH (%1) WHERE "
        u"[X_I_HISTORII]=:Employment AND [L]=1 AND [R_DNIA]=:Kind ORDER BY [OD], [X_I]"_s.arg(tableHint),
        {{u"Employment"_s, worktime::employment()}, {u"Kind"_s, kind}}, seconds);
    std::vector<StoredLimit> limits;
    for (const TDataSet &row : stored)
        limits.push_back({.key = row[u"X_I"].AsInteger(),
                          .from = dateOf(row[u"OD"].AsDateTime()),
                          .corrected = row[u"KOREKTA"].AsBoolean(),
                          .explained = explainsComputation(row[u"WYJ"]),
                          .limit = {row[u"LIMIT"].AsInteger(), row[u"LIMIT_GODZ"].AsInteger()},
                          .explanation = row[u"WYJ"].AsString()});
    return limits;
}

// In the order of the balance. The condition may name :Employment.
std::vector<LeaveRow> leaveRowsWhere(const QString &condition, SqlParameters parameters) {
    // Added here for every statement, so callers pass only the parameters of their own condition.
    parameters.emplace_back(u"Employment"_s, worktime::employment());
    const auto stored = selectRows(
        u"SELECT [X_I], [R_DNIA], [OD], [DO], [L], [STATUS], [EKWIWALENT], [LIMIT], [LIMIT_GODZ], [IL_DNI], "
        u"[IL_GODZ], [POZOSTALO], [POZOSTALO_GODZ], [KOR_POZOST], [KOR_POZOST_GODZ], [MOD], [SR_GODZ], "
        u"[KWOTA] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [ANULUJ]=0 AND %1 "
        u"ORDER BY [OD], [L] DESC, [X_I]"_s.arg(condition),
        parameters);
    const TDateTime end = lastDayOfLeave();
    std::vector<LeaveRow> rows;
    for (const TDataSet &row : stored) {
        const int kind = row[u"R_DNIA"].AsInteger();
        const bool isLimit = row[u"L"].AsBoolean();
        // Limits and cash equivalents stand whatever the last day is. With an end on 15 June,
        // leave of 10 to 20 June is read as ending on the 15th, and leave from 20 June counts as
        // rejected. This happens only in the rows in memory, so a later end of the employment
        // brings the days back at the next read.
        const TDateTime from = dateOf(row[u"OD"].AsDateTime()),
                        last = isLimit || isCashEquivalent(kind) ? MAX_DATE : end;
        rows.push_back({.key = row[u"X_I"].AsInteger(),
                        .kind = kind,
                        .from = from,
                        .to = std::min(dateOf(row[u"DO"].AsDateTime()), last),
                        .isLimit = isLimit,
                        .rejected = row[u"STATUS"].AsInteger() == statusRejected || from > last,
                        .givenMinutes = row[u"EKWIWALENT"].AsBoolean(),
                        .limit = {row[u"LIMIT"].AsInteger(), row[u"LIMIT_GODZ"].AsInteger()},
                        .taken = {row[u"IL_DNI"].AsInteger(), row[u"IL_GODZ"].AsInteger()},
                        .left = {row[u"POZOSTALO"].AsInteger(), row[u"POZOSTALO_GODZ"].AsInteger()},
                        .corrected = row[u"KOR_POZOST"].AsBoolean(),
                        .correction = row[u"KOR_POZOST_GODZ"].AsInteger(),
                        .dayHours = row[u"MOD"].AsFloat(),
                        .hourlyRate = row[u"SR_GODZ"].AsCurrency(),
                        .pay = row[u"KWOTA"].AsCurrency()});
    }
    return rows;
}

} // namespace

// MAX_DATE stands for no end, so the comparison in leaveRowsWhere then cuts nothing.
TDateTime lastDayOfLeave() {
    return hasLeaveByCivilContract() ? MAX_DATE : lastDayOfEmployment(worktime::employment());
}

std::vector<LeaveRow> readLeaveRows(WholeDays starts) {
    // The upper bound is the day after the last one and is itself left out, so a start stored with
    // a time of day on the last day is still found. The end is held to MAX_DATE before that day is
    // added.
    return leaveRowsWhere(u"[OD]>=:First AND [OD]<:After"_s,
                          {{u"First"_s, Variant::dateTime(starts.from)},
                           {u"After"_s, Variant::dateTime(std::min(starts.to, MAX_DATE) + 1)}});
}

// Kinds that share a pool are read together, as they draw on one balance. The inner SELECT finds
// the last day before 1 January on which one of them has a row. For 10 May 2023 with the last
// earlier row on 20 December 2021, reading starts from that row, whose remainder the count can go
// on from. The inner SELECT must leave out cancelled rows as well, or one of them could move the
// start past the last valid row. Without an earlier row only those of the year come.
std::vector<LeaveRow> readBalance(int kind, TDateTime upTo) {
    return leaveRowsWhere(
        u"[R_DNIA] IN (%1) AND [OD]<:After AND [OD]>=(SELECT ISNULL(MAX(B.[OD]), 0) FROM KART_URL B WITH "
        u"(NOLOCK) WHERE B.[X_I_HISTORII]=:Employment AND B.[R_DNIA] IN (%1) AND B.[ANULUJ]=0 AND "
        u"B.[OD]<:Year)"_s.arg(leaveKindsThat([kind](int each) { return poolOf(each) == kind; })),
        {{u"After"_s, Variant::dateTime(dateOf(upTo) + 1)},
         {u"Year"_s, Variant::dateTime(encodeDate(decodeDate(upTo).year, 1, 1))}});
}

std::vector<StoredLimit> readLimits(int kind) { return limitsWith(u"NOLOCK", kind, rado::statementTimeout); }

// HOLDLOCK keeps the range locked until the transaction ends, also against new rows. UPDLOCK makes
// a second program wait at this read already; with shared locks both could read, and then block
// each other when they write.
std::vector<StoredLimit> lockLimits(int kind, int seconds) {
    return limitsWith(u"UPDLOCK, HOLDLOCK", kind, seconds);
}

WholeDays daysOfYear(int year) {
    // A year outside the calendar gives a range that ends before it begins, so it holds no day.
    return CardMonth{year, 1}.exists() ? WholeDays::ofMonths({year, 1}, {year, 12}) : WholeDays{1, 0};
}

std::vector<EarlierJob> readEarlierJobs() {
    const auto stored = selectEarlierEmployments(
        u"[X_I], [Od], [Do], [AzNazwa], [Tymczasowy], [Rodzaj_zatrudnienia], [HTymczasowy], "
        u"[Wykorzyst_dni_url_wypocz], [Wykorzyst_dni_url_chor], [Wykorzyst_dni_url_dod], "
        u"[Wykorzyst_url_dzieck], [Wykorzyst_nadg]"_s);
    // Filled at the first job in this firm and then kept, so the leave cards are read once at
    // most, and not at all when every job was elsewhere.
    std::optional<std::map<int, LeaveTakenHere>> takenHere;
    std::vector<EarlierJob> jobs;
    for (const TDataSet &job : stored) {
        const bool here = wasInThisFirm(job);
        const auto activity = Activity(job[u"Rodzaj_zatrudnienia"].AsInteger());
        if (here && !takenHere)
            takenHere = leaveTakenInThisFirm();
        // A job that the map doesn't have gets an empty entry from the brackets.
        const LeaveTakenHere taken = here ? (*takenHere)[job[u"X_I"].AsInteger()] : LeaveTakenHere();
        // The certificate and the card describe the same leave, so the larger counts and not the
        // sum: 12 days certified and 15 on the card are 15.
        const auto daysOf = [&](QStringView certified, double onCard) {
            return std::max(job.FieldByName(certified).AsFloat(), onCard);
        };
        // The test of the activity is a range, so it depends on the order of the enumeration: a
        // value put between publicSector and farming counts as work. Overtime comes from the
        // certificate alone.
        jobs.push_back(
            {.from = job[u"Od"].AsDateTime(),
             .to = job[u"Do"].AsDateTime(),
             .isWork = here || (activity >= Activity::publicSector && activity <= Activity::farming),
             .throughAgency = job[u"HTymczasowy"].AsBoolean(),
             .annualDays = daysOf(u"Wykorzyst_dni_url_wypocz", taken.annual),
             .daysOnDemand = daysOf(u"Wykorzyst_dni_url_chor", taken.onDemand),
             .additionalDays = daysOf(u"Wykorzyst_dni_url_dod", taken.additional),
             .childcareDays = daysOf(u"Wykorzyst_url_dzieck", taken.childcare),
             .overtime = job[u"Wykorzyst_nadg"].AsFloat()});
    }
    return jobs;
}

bool isApprenticeIn(int year) {
    // Takes approved contracts that touch the year, an open end included, and of these the one
    // that starts last. With contracts from 1 January and 1 September the second decides for the
    // whole year; the key settles equal starts.
    const int kind = selectValue(u"SELECT TOP 1 [Rodzaj_pracownika] FROM UMPRACA WITH (NOLOCK) WHERE "
                                 u"[X_IAktZatrudnienie]=:Employment "
                                 u"AND %1 AND [OkresOd]<=:Last AND ([OkresDo]>=:First OR [OkresDo] IS NULL) "
                                 u"ORDER BY [OkresOd] DESC, [X_I] DESC"_s.arg(approvedContracts),
                                 {{u"Employment"_s, worktime::employment()},
                                  {u"First"_s, Variant::dateTime(daysOfYear(year).from)},
                                  {u"Last"_s, Variant::dateTime(daysOfYear(year).to)}})
                         .toInt();
    return WorkerKind::isJuvenile(kind);
}

// Past the rules of a post: a leave that sickness has interrupted would be refused by them, and is the very
// one that must be counted again.
bool storeBalances(const std::vector<LeaveRow> &before, const std::vector<LeaveRow> &after) {
    // The two lists are compared by position, so the count must keep the number and the order of
    // the rows as they were read.
    if (before == after)
        return false;
    inTransaction(companyDatabase, [&] {
        for (size_t i = 0; i < after.size(); ++i) {
            const LeaveRow &row = after[i];
            if (row == before[i])
                continue;
            // Only counted columns are written. The end and the rejection that leaveRowsWhere
            // derives from the last day are not among them, so the card keeps the dates and the
            // status it had.
            SqlParameters columns = {{u"MOD"_s, row.dayHours}};
            if (!row.isLimit)
                columns.insert(columns.end(),
                               {{u"IL_DNI"_s, row.taken.days}, {u"IL_GODZ"_s, row.taken.minutes}});
            // Leave of a kind without a balance keeps its remainder columns untouched.
            if (row.isLimit || hasBalance(row.kind))
                columns.insert(columns.end(),
                               {{u"POZOSTALO"_s, row.left.days}, {u"POZOSTALO_GODZ"_s, row.left.minutes}});
            // The amount is written only when the count changed it, so a row rewritten for its
            // days alone keeps its pay.
            if (row.pay != before[i].pay)
                columns.emplace_back(u"KWOTA"_s, row.pay);
            updateRow(*dtmTabele->tblKartUrl, row.key, std::move(columns));
        }
    });
    return true;
}

void leaveCardWasWritten() {
    showChanges(*dtmTabele->tblKartUrl);
    showChanges(*dtmTabele->tblTmpKartUrl);
}

Money leavePay(Money hourlyRate, int minutes) {
    // Minutes are multiplied before the division and rounding comes last: 30.50 an hour for 470
    // minutes is 238.9167, so 238.92.
    return Money::fromDouble(MyRound(hourlyRate.toDouble() * minutes / 60, -2));
}
