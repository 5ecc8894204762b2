#include "payroll/positions/absence_on_lists.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/known_absences.h"
#include "personnel/personnel_module.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/work_context.h"

#include <algorithm>
#include <map>
#include <ranges>

using namespace Qt::StringLiterals;

std::unique_ptr<TADOQuery> absenceOnList(const RADOTable &absences, const AbsenceClaims &claims) {
    return selectRows(
        u"SELECT TOP 1 A.*, L.[Numer] FROM %1 A JOIN NPOZLIST P ON P.[X_IZatrudnienie]=A.[%2] "
        u"JOIN LISTA L ON L.[X_I]=P.[X_ILista] WHERE A.[X_I]=:Absence AND (P.[X_I]=A.[%3] OR P.[X_I]=A.[%4]) "
        u"ORDER BY CASE WHEN P.[X_I]=A.[%3] THEN 0 ELSE 1 END"_s.arg(absences.TableName, claims.employment,
                                                                     claims.payer, claims.settledBy),
        {{u"Absence"_s, absences[u"X_I"].AsInteger()}});
}

bool hasChanged(const RADOTable &absence, const TDataSet &stored, std::span<const QStringView> columns) {
    return std::ranges::any_of(columns, [&](QStringView column) {
        return absence.FieldByName(column).Value() != stored.FieldByName(column).Value();
    });
}

void warnOfDaysPaidForGood(TDateTime since) {
    const TDateTime end = PDM->ZatrT[u"Do"].AsDateTime();
    if (end == 0 || !LDM || MainVar::mainLastError.contains(listIsOutdated))
        return;
    const AllAbsences absences = readAllAbsences(worktime::employment(), {CardMonth::of(since).first(), end});
    const auto isDue = [&](TDateTime day) {
        const auto covers = [day](const auto &absence) { return absence.days.contains(day); };
        return day <= end && std::ranges::none_of(absences.periods, covers) &&
               std::ranges::none_of(absences.leaves, covers) &&
               std::ranges::none_of(absences.sicknesses, covers);
    };
    const auto rows = selectRows(
        u"SELECT L.[X_I], L.[Numer], L.[X_IDefList], %1 AS [Corrected], L.[Do], P.[X_Nieobecnosci] FROM "
        u"NPOZLIST P WITH (NOLOCK) JOIN LISTA L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] WHERE "
        u"P.[X_IZatrudnienie]=:Employment AND P.[VerDate] IS NOT NULL AND L.[Do]>=:Since ORDER BY L.[X_I]"_s
            .arg(correctedListInSql),
        {{u"Employment"_s, worktime::employment()}, {u"Since"_s, Variant::dateTime(since)}});
    std::map<int, QString> wrong;
    bool isLastMonthPaid = false;
    for (const TDataSet &row : rows) {
        const auto definition = LDM->definition(row[u"X_IDefList"].AsInteger());
        if (!definition || !definition->X_MAIN)
            continue;
        isLastMonthPaid |= row[u"Do"].AsDateTime() >= end;
        wrong.erase(row.FieldByName(u"Corrected").AsInteger());
        if (!std::ranges::all_of(daysPaidAsWorked(row[u"X_Nieobecnosci"].AsString()), isDue))
            wrong[row[u"X_I"].AsInteger()] = row[u"Numer"].AsString();
    }
    if (isLastMonthPaid && !wrong.empty())
        WarningMsg(
            u"Na liście %1 jest wynagrodzenie za dni, za które się nie należy."_s.arg(
                QStringList(std::views::values(wrong).begin(), std::views::values(wrong).end()).join(u", ")) +
            listIsOutdated);
}
