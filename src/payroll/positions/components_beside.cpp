#include "payroll/positions/components_beside.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/lists/column_index.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

std::optional<std::vector<int>> componentsBeside(int position, const TSourceData &computed) {
    const auto list = worktime::selectRows(
        u"SELECT * FROM Lista WITH (NOLOCK) WHERE [X_I]=(SELECT [X_ILista] FROM NPOZLIST WITH (NOLOCK) "
        u"WHERE [X_I]=:Position) AND [Od]=:First AND [Do]=:Last"_s,
        {{u"Position"_s, position},
         {u"First"_s, Variant::dateTime(computed.DataOd)},
         {u"Last"_s, Variant::dateTime(computed.DataDo)}});
    if (list->IsEmpty())
        return std::nullopt;
    const ListLayout layout = ListLayout::of(*list);
    std::vector<int> components;
    for (const ListColumn column : layout.columns())
        if (column.kind == rpSkladnik)
            components.push_back(layout.idIn(column));
    return components;
}
