#include "payroll/system_fields/kind_names.h"

#include "benefits/benefits_module.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/field_lists.h"
#include "payroll/system_fields/system_field.h"

#include <span>

using namespace Qt::StringLiterals;

namespace {

std::span<const int> fieldsByKindOf(const RADOTable &registry) {
    if (&registry == &*ZDM->PotrcnT)
        return fieldLists::deductionsByKind;
    if (&registry == &*ZDM->WkladyT)
        return fieldLists::savingsByKind;
    return fieldLists::flatSumsByKind;
}

} // namespace

void nameKindsAfterFields(RADOTable &registry) {
    if (!MmDM) // tables are opened while the modules are made, too
        return;
    TSI kinds = *std::ranges::find(registry.DeclaredCodes, u"RODZAJ"_s, &TSI::FieldName);
    for (qsizetype kind = 0; const int id : fieldsByKindOf(registry)) {
        const TPrzodek &field = systemField(id);
        if (const QString name = field.PobierzNazwe(); name != field.origin)
            kinds.Texts[kind] = name;
        ++kind;
    }
    registry.SetSmallIntValTables(kinds.FieldName, kinds.Texts, kinds.Values);
}

void nameKindsAfterFields() {
    if (ZDM)
        for (RADOTable *registry : {&*ZDM->PotrcnT, &*ZDM->WkladyT, &*ZDM->RyczaltT})
            if (registry->Active()) {
                nameKindsAfterFields(*registry);
                registry->GetSmallIntValField(registry->FieldByName(u"RODZAJ"));
            }
}
