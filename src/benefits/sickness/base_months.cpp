#include "benefits/sickness/base_months.h"

#include "platform/ado/ado_query.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

LastBase readBase(int card) {
    LastBase base;
    const auto rows = worktime::selectRows(
        u"SELECT TOP 12 [MC], [ROK], [NDP], [DPU], [PODST_CHOR], [PODST_CHOR3], [PODST_CHOR6], "
        u"[PODST_CHOR12], "
        u"[WSP_REWAL], [ETAT], [NIEOB], [KOREKTA] FROM POZ_KRTZ WITH (NOLOCK) WHERE [X_I_KARTY]=:Card "
        u"ORDER BY [X_I]"_s,
        {{u"Card"_s, card}});
    for (TLastPodstawa &month : base) {
        if (rows->Eof())
            break;
        const TDataSet &row = *rows;
        month = {.MC = row[u"MC"].AsInteger(),
                 .ROK = row[u"ROK"].AsInteger(),
                 .NDP = row[u"NDP"].AsInteger(),
                 .DPU = row[u"DPU"].AsInteger(),
                 .PODST_CHOR = row[u"PODST_CHOR"].AsCurrency(),
                 .PODST_CHOR3 = row[u"PODST_CHOR3"].AsCurrency(),
                 .PODST_CHOR6 = row[u"PODST_CHOR6"].AsCurrency(),
                 .PODST_CHOR12 = row[u"PODST_CHOR12"].AsCurrency(),
                 .WSP_REWAL = row[u"WSP_REWAL"].AsFloat(),
                 .ETAT = row[u"ETAT"].AsFloat(),
                 .NIEOB = row[u"NIEOB"].AsInteger(),
                 .KOREKTA = row[u"KOREKTA"].AsBoolean()};
        rows->Next();
    }
    return base;
}

void SortLastPodstawa(LastBase &base) {
    const auto month = [](const TLastPodstawa &each) { return each.ROK * 12 + each.MC; };
    std::ranges::stable_sort(base, std::greater(), month);
}
