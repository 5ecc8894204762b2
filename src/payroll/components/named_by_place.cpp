#include "payroll/components/named_by_place.h"

#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

int placeOf(const RADOTable &table) {
    return selectValue(databaseOf(table),
                       u"SELECT COUNT(*) FROM %1 WITH (NOLOCK) WHERE [X_I]<=:Own"_s.arg(table.TableName),
                       {{u"Own"_s, table[u"X_I"].AsInteger()}})
        .toInt();
}

References formulasNaming(std::vector<int> FormulaReads::*rows, int first, int last) {
    const auto namesIt = [&](const QString &formula) {
        return std::ranges::any_of(FormulaReads::of(formula, true).*rows,
                                   [&](int named) { return named >= first && named <= last; });
    };
    const auto components = std::ranges::count_if(MmDM->components(), [&](const ComponentDefinition &each) {
        return namesIt(each.Definicja) || namesIt(each.Definicja1) || namesIt(each.Definicja2);
    });
    CreateObjects();
    const auto fields =
        std::ranges::count_if(tab_ob, [&](const auto &field) { return field && namesIt(field->definicja); });
    References found{.count = int(components + fields)};
    for (const auto &[table, count] : {std::pair(MmDM->SkladnikT, components), {MmDM->PolaSysT, fields}})
        if (count > 0)
            found.columns += u"%1.[Definicja] (%2)"_s.arg(table->_OutTableName).arg(count);
    return found;
}
