#include "payroll/sums/component_sets.h"

#include "payroll/components/component_definition.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/lists/column_index.h"

void ComponentSets::pzlstPrepareCurrentListaSkl(std::vector<int> &CurrentListaSkl) const {
    CurrentListaSkl.clear();
    if (!ListaT->Active() || ListaT->IsEmpty())
        return;
    for (const ListColumn column : columnsOfIndex(ListaT[u"X_Indeks"].AsBytes()))
        if (column.kind == rpSkladnik)
            CurrentListaSkl.push_back(ListaT->FieldByName(slotField(column)).AsInteger());
}

void ComponentSets::pzlstPrepareCurrentListaSklAngaz(std::vector<int> &CurrentListaSkl) const {
    const auto &components = Compiler.Source.AngUrl;
    CurrentListaSkl =
        size_t(IAngazForUrl) < components.size() ? components[size_t(IAngazForUrl)] : std::vector<int>();
}
