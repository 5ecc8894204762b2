#include "payroll/positions/components_beside.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/system_fields/field_ids.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

const PositionBeside::Component *PositionBeside::find(int component) const {
    const auto found = std::ranges::find(components, component, &Component::id);
    return found == components.end() ? nullptr : &*found;
}

std::vector<PositionBeside> positionsBeside(const TSourceData &computed) {
    const auto rows = worktime::selectRows(
        u"SELECT P.[X_I], L.[Korekta2], D.[WW], S.[X_I_SKL], S.[WSP] FROM NPOZLIST P WITH (NOLOCK) "
        u"JOIN Lista L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] "
        u"LEFT JOIN POZLSYS D WITH (NOLOCK) ON D.[X_I_POZL]=P.[X_I] AND D.[X_I_SYS]=:BenefitDays "
        u"LEFT JOIN POZLSKL S WITH (NOLOCK) ON S.[X_I_POZL]=P.[X_I] AND S.[KOREKTA] IN (0, 2) "
        u"AND (S.[NOM]<>0 OR S.[WW]<>0) "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND L.[Od]=:First AND L.[Do]=:Last "
        u"AND P.[X_I]<>:Position AND P.[X_I]<>:Corrected ORDER BY P.[X_I]"_s,
        {{u"BenefitDays"_s, int(SysField::TDnZas)},
         {u"Employment"_s, computed.IZatrudnienie},
         {u"First"_s, Variant::dateTime(computed.DataOd)},
         {u"Last"_s, Variant::dateTime(computed.DataDo)},
         {u"Position"_s, computed.IPozListy},
         {u"Corrected"_s, computed.IPozListy2}});
    std::vector<PositionBeside> positions;
    for (TDataSet &row = *rows; !row.Eof(); row.Next()) {
        const int position = row[u"X_I"].AsInteger();
        if (positions.empty() || positions.back().position != position)
            positions.push_back({.position = position,
                                 .isCorrection = row[u"Korekta2"].AsBoolean(),
                                 .benefitDays = row[u"WW"].AsCurrency().toDouble()});
        if (const int component = row[u"X_I_SKL"].AsInteger(); component != 0)
            positions.back().components.push_back({component, row[u"WSP"].AsFloat() < 1});
    }
    return positions;
}
