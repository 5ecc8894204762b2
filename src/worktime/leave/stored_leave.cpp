#include "worktime/leave/stored_leave.h"

#include "foundation/rounding.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/positions/claimed_details.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/personnel_module.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

std::vector<LeaveRow> readLeaveRows(WholeDays starts) {
    const auto stored = worktime::selectRows(
        u"SELECT [X_I], [R_DNIA], [OD], [DO], [L], [STATUS], [EKWIWALENT], [LIMIT], [LIMIT_GODZ], [IL_DNI], "
        u"[IL_GODZ], [POZOSTALO], [POZOSTALO_GODZ], [KOR_POZOST], [KOR_POZOST_GODZ], [MOD], [SR_GODZ], "
        u"[KWOTA] "
        u"FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [OD]>=:First AND [OD]<:After "
        u"AND [ANULUJ]=0 ORDER BY [OD], [L] DESC, [X_I]"_s,
        {{u"Employment"_s, worktime::employment()},
         {u"First"_s, Variant::dateTime(starts.from)},
         {u"After"_s, Variant::dateTime(std::min(starts.to, MAX_DATE) + 1)}});
    std::vector<LeaveRow> rows;
    for (TDataSet &row = *stored; !row.Eof(); row.Next())
        rows.push_back({.key = row[u"X_I"].AsInteger(),
                        .kind = row[u"R_DNIA"].AsInteger(),
                        .from = dateOf(row[u"OD"].AsDateTime()),
                        .to = dateOf(row[u"DO"].AsDateTime()),
                        .isLimit = row[u"L"].AsBoolean(),
                        .rejected = row[u"STATUS"].AsInteger() == statusRejected,
                        .givenMinutes = row[u"EKWIWALENT"].AsBoolean(),
                        .limit = {row[u"LIMIT"].AsInteger(), row[u"LIMIT_GODZ"].AsInteger()},
                        .taken = {row[u"IL_DNI"].AsInteger(), row[u"IL_GODZ"].AsInteger()},
                        .left = {row[u"POZOSTALO"].AsInteger(), row[u"POZOSTALO_GODZ"].AsInteger()},
                        .corrected = row[u"KOR_POZOST"].AsBoolean(),
                        .correction = row[u"KOR_POZOST_GODZ"].AsInteger(),
                        .dayHours = row[u"MOD"].AsFloat(),
                        .hourlyRate = row[u"SR_GODZ"].AsCurrency(),
                        .pay = row[u"KWOTA"].AsCurrency()});
    return rows;
}

WholeDays daysOfYear(int year) {
    return CardMonth{year, 1}.exists() ? WholeDays::ofMonths({year, 1}, {year, 12}) : WholeDays{1, 0};
}

std::vector<EarlierJob> readEarlierJobs() {
    const auto stored = worktime::selectRows(
        u"SELECT [Od], [Do], [Rodzaj_zatrudnienia], [HTymczasowy], [Wykorzyst_dni_url_wypocz], "
        u"[Wykorzyst_dni_url_chor], [Wykorzyst_dni_url_dod], [Wykorzyst_url_dzieck], [Wykorzyst_nadg] "
        u"FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND %1 ORDER BY [Od], [X_I]"_s.arg(
            PDM->HistoriaT->PFilter),
        {{u"Employee"_s, PDM->ZatrT[u"X_IPracownik"].AsInteger()}});
    std::vector<EarlierJob> jobs;
    for (TDataSet &job = *stored; !job.Eof(); job.Next()) {
        const auto activity = Activity(job[u"Rodzaj_zatrudnienia"].AsInteger());
        jobs.push_back({.from = job[u"Od"].AsDateTime(),
                        .to = job[u"Do"].AsDateTime(),
                        .isWork = activity >= Activity::publicSector && activity <= Activity::farming,
                        .throughAgency = job[u"HTymczasowy"].AsBoolean(),
                        .annualDays = job[u"Wykorzyst_dni_url_wypocz"].AsFloat(),
                        .daysOnDemand = job[u"Wykorzyst_dni_url_chor"].AsFloat(),
                        .additionalDays = job[u"Wykorzyst_dni_url_dod"].AsFloat(),
                        .childcareDays = job[u"Wykorzyst_url_dzieck"].AsFloat(),
                        .overtime = job[u"Wykorzyst_nadg"].AsFloat()});
    }
    return jobs;
}

bool isApprenticeIn(int year) {
    const int kind =
        worktime::selectValue(u"SELECT TOP 1 [Rodzaj_pracownika] FROM UMPRACA WITH (NOLOCK) WHERE "
                              u"[X_IAktZatrudnienie]=:Employment "
                              u"AND %1 AND [OkresOd]<=:Last AND ([OkresDo]>=:First OR [OkresDo] IS NULL) "
                              u"ORDER BY [Data_zawarcia_umowy] DESC, [X_I] DESC"_s.arg(approvedContracts),
                              {{u"Employment"_s, worktime::employment()},
                               {u"First"_s, Variant::dateTime(daysOfYear(year).from)},
                               {u"Last"_s, Variant::dateTime(daysOfYear(year).to)}})
            .toInt();
    return WorkerKind::isJuvenile(kind);
}

void leaveCardWasWritten() { claims::showEntries({dtmTabele->tblKartUrl, dtmTabele->tblTmpKartUrl}); }

Money leavePay(Money hourlyRate, int minutes) {
    return Money::fromDouble(MyRound(hourlyRate.toDouble() * minutes / 60, -2));
}
