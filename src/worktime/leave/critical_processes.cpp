#include "worktime/leave/critical_processes.h"

#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

std::vector<WholeDays> daysAway(int employment, WholeDays days) {
    std::vector<WholeDays> away;
    for (const TGlobalKUBuf &leave : readLeaves(employment, days))
        if (!leave.EKWIWALENT)
            away.push_back(leave.days);
    for (const TGlobalKZBuf &sickness : readSicknesses(employment, days))
        away.push_back(sickness.days);
    for (const TGlobalKNBuf &absence : readAbsencePeriods(employment, days))
        away.push_back(absence.days);
    return away;
}

int fewestOthersPresent(int process, int employment, WholeDays days) {
    std::vector<int> present(size_t(days.to - days.from) + 1);
    const auto others = selectRows(u"SELECT DISTINCT [X_I_Zatr] FROM PROCESKRYTPRAC WITH (NOLOCK) "
                                   u"WHERE [X_I_Proces]=:Process AND [X_I_Zatr]<>:Employment"_s,
                                   {{u"Process"_s, process}, {u"Employment"_s, employment}});
    for (const TDataSet &other : others) {
        const std::vector<WholeDays> away = daysAway(other[u"X_I_Zatr"].AsInteger(), days);
        for (size_t i = 0; i < present.size(); ++i)
            present[i] += std::ranges::none_of(
                away, [&](WholeDays gone) { return gone.contains(days.from + double(i)); });
    }
    return std::ranges::min(present);
}

} // namespace

std::optional<QString> understaffedProcess(int employment, WholeDays days) {
    const auto processes = selectRows(
        u"SELECT [X_I], [Nazwa], [Od], [Do], [IlPrac] FROM PROCESKRYT WITH (NOLOCK) WHERE [X_I] IN "
        u"(SELECT [X_I_Proces] FROM PROCESKRYTPRAC WHERE [X_I_Zatr]=:Employment) ORDER BY [X_I]"_s,
        {{u"Employment"_s, employment}});
    for (const TDataSet &process : processes) {
        const WholeDays shared =
            days.within(WholeDays::between(process[u"Od"].AsDateTime(), process[u"Do"].AsDateTime()));
        if (!shared.isEmpty() && fewestOthersPresent(process[u"X_I"].AsInteger(), employment, shared) <
                                     process[u"IlPrac"].AsInteger())
            return process[u"Nazwa"].AsString();
    }
    return {};
}
