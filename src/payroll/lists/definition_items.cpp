#include "payroll/lists/definition_items.h"

#include "foundation/messages.h"
#include "foundation/rx_memory_data.h"
#include "payroll/component_slots.h"
#include "payroll/lists/too_many_columns.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"
#include "tables/notes_of_edit.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

struct ChangeOfItems {
    bool begun = false; // in the edit of their definition
};

// None for an item that no longer exists.
std::optional<DefinitionItem> itemOf(rpOps kind, int id) {
    if (kind == rpSystemowe) {
        if (!SysField::exists(id))
            return {};
        return DefinitionItem{kind, id, systemField(id).PobierzNazwe(), incomeCategoryOfField(id)};
    }
    const auto component = MmDM->component(id);
    if (!component)
        return {};
    return DefinitionItem{kind, id, component->Nazwa, incomeCategoryOfComponent(component->Kod_WPO)};
}

// A field before a component, where both have the name.
std::optional<DefinitionItem> itemNamed(const QString &name) {
    CreateObjects();
    for (const std::unique_ptr<TPrzodek> &field : tab_ob)
        if (field && field->PobierzNazwe() == name)
            return itemOf(rpSystemowe, field->i_pola);
    for (const ComponentDefinition &component : MmDM->components())
        if (component.Nazwa == name)
            return itemOf(rpSkladnik, component.X_I);
    return {};
}

// As fields read each other; none reads a component in the same lap.
int placeInOrder(const ListLayout &layout, ListColumn column) {
    const int id = layout.idIn(column);
    return column.kind == rpSystemowe && SysField::exists(id) ? systemField(id).nr_pola : 0;
}

// A host may fill slots and leave the order to us. Without any order that goes for all of them; else only for
// those that he has filled since, as he takes a column away by leaving it out of X_Indeks.
std::vector<ListColumn> columnsOf(const ListLayout &layout, const ListLayout &before) {
    std::vector<ListColumn> columns = layout.columns();
    const bool hasOrder = !columns.empty();
    for (const ListColumn slot : allSlots()) {
        const int id = layout.idIn(slot);
        if (id == 0 || (hasOrder && id == before.idIn(slot)) || std::ranges::count(columns, slot) > 0)
            continue;
        const auto isBefore = [&](ListColumn column) {
            return placeInOrder(layout, column) <= placeInOrder(layout, slot);
        };
        columns.insert(std::find_if(columns.rbegin(), columns.rend(), isBefore).base(), slot);
    }
    return columns;
}

} // namespace

DefinitionItems::DefinitionItems() {
    const auto byUser = [this](void (DefinitionItems::*step)()) {
        return [=, this](TDataSet &) {
            if (!building)
                (this->*step)();
        };
    };
    DefListPolaT->BeforeInsert = byUser(&DefinitionItems::beginItemChange);
    DefListPolaT->AfterInsert = [this](TDataSet &) {
        if (!building && DefListPolaT->RecordCount() >= ComponentSlots::MaxPola)
            throw Exception(u"Można utworzyć tylko %1 pozycji"_s.arg(ComponentSlots::MaxPola));
    };
    // The table has more slots than lists pay. What is stored there already stays, and in copies, too.
    for (int slot = ComponentSlots::usualSlots + 1; slot <= ComponentSlots::enhancedSlots; ++slot) {
        TField &component = DefListT->FieldByName(slotField({rpSkladnik, slot}));
        component.OnValidate = [this, slot](const TField &given) {
            if (slot > mostSlotsOf(rpSkladnik) && given.AsInteger() != 0 && !DefListT->DisableEvents())
                throw tooManyOf(rpSkladnik);
        };
    }
    DefListPolaT->BeforeEdit = DefListPolaT->BeforeDelete = byUser(&DefinitionItems::changeShownItem);
    DefListPolaT->BeforePost = byUser(&DefinitionItems::DefListPolaTBeforePost);
    DefListPolaT->AfterPost = DefListPolaT->AfterDelete = byUser(&DefinitionItems::dflstUpdateLp);
}

// --- From the definition to its items

DefinitionItems::Row DefinitionItems::currentRow() const {
    const bool isNew = DefListT->State() == TDataSetState::Insert;
    return {.X_I = isNew ? 0 : DefListT[u"X_I"].AsInteger(),
            .insert = isNew ? notesOfEdit(*DefListT) : nullptr,
            .layout = ListLayout::of(*DefListT)};
}

void DefinitionItems::forgetItems() {
    const QScopedValueRollback quiet(building, true);
    shown.reset();
    DefListPolaT->Open(); // empties it
}

void DefinitionItems::dflstCreateDefListPolaT() {
    const int line = DefListPolaT->Active() ? DefListPolaT->RecNo() : 0;
    forgetItems();
    const QScopedValueRollback quiet(building, true);
    DefListPolaT->SequenceMode = false;
    if (!DefListT->IsEmpty()) {
        const Row row = currentRow();
        const std::shared_ptr<const ListDefinition> stored = LDM->definition(row.X_I); // none for a new one
        for (const ListColumn column : columnsOf(row.layout, stored ? stored->layout : ListLayout()))
            if (const auto item = itemOf(column.kind, row.layout.idIn(column)))
                showItem(*item);
        shown = row;
    }
    DefListPolaT->SequenceMode = true;
    if (line > 0 && line <= DefListPolaT->RecordCount())
        DefListPolaT->SetRecNo(line);
    else
        DefListPolaT->First();
}

void DefinitionItems::showItem(const DefinitionItem &item) {
    const int number = DefListPolaT->RecordCount() + 1;
    DefListPolaT->Append();
    DefListPolaT[u"Nazwa_pola"].SetAsString(item.name);
    DefListPolaT[u"Rodzaj_pola"].SetAsInteger(item.kind);
    DefListPolaT[u"X_IPole"].SetAsInteger(item.id);
    DefListPolaT[u"Lp"].SetAsInteger(number);
    DefListPolaT->Post();
}

void DefinitionItems::dflstCreatePolaLista() {
    CreateObjects();
    dflstPolaLista.clear();
    for (const ComponentDefinition &component : MmDM->components())
        if (component.Aktywny)
            dflstPolaLista += component.Nazwa;
    for (const std::unique_ptr<TPrzodek> &field : tab_ob)
        if (field)
            dflstPolaLista += field->PobierzNazwe();
    dflstPolaLista.removeDuplicates();
    dflstPolaLista.sort(Qt::CaseInsensitive);
}

// --- People change the items

// An item is a part of the definition, so its change is an edit of the definition.
void DefinitionItems::beginItemChange() {
    if (DefListT->IsEmpty() && DefListT->State() != TDataSetState::Insert)
        throw AbortException();
    if (shown != currentRow())
        dflstCreateDefListPolaT();
    if (!DefListT->Editing())
        DefListT->Edit();
    noteOfEdit<ChangeOfItems>(*DefListT).begun = true;
}

// The rows may be made anew for it, and then the item has moved or gone.
void DefinitionItems::changeShownItem() {
    const Variant::Array item = {DefListPolaT[u"Rodzaj_pola"].Value(), DefListPolaT[u"X_IPole"].Value()};
    const bool wasShown = shown == currentRow();
    beginItemChange();
    if (!wasShown && !DefListPolaT->Locate(u"Rodzaj_pola;X_IPole"_s, item))
        throw AbortException();
}

void DefinitionItems::DefListPolaTBeforePost() {
    const QString name = DefListPolaT[u"Nazwa_pola"].AsString();
    if (const auto item = itemNamed(name)) {
        DefListPolaT[u"Rodzaj_pola"].SetAsInteger(item->kind);
        DefListPolaT[u"X_IPole"].SetAsInteger(item->id);
        return;
    }
    ErrorMsg(u"Brak pola lub składnika: \"%1\""_s.arg(name));
    if (DefListPolaT->State() == TDataSetState::Insert)
        throw AbortException();
}

void DefinitionItems::dflstUpdateLp() {
    const QScopedValueRollback quiet(building, true);
    const int line = DefListPolaT->RecNo();
    int number = 0;
    for (DefListPolaT->First(); !DefListPolaT->Eof(); DefListPolaT->Next()) {
        DefListPolaT->Edit();
        DefListPolaT[u"Lp"].SetAsInteger(++number);
        DefListPolaT->Post();
    }
    if (line > 0 && line <= number)
        DefListPolaT->SetRecNo(line);
}

// --- From the items to the definition

std::vector<DefinitionItem> DefinitionItems::items() const {
    std::vector<DefinitionItem> all;
    const int line = DefListPolaT->RecNo();
    for (DefListPolaT->First(); !DefListPolaT->Eof(); DefListPolaT->Next()) {
        const rpOps kind = DefListPolaT[u"Rodzaj_pola"].AsInteger() == rpSkladnik ? rpSkladnik : rpSystemowe;
        const int id = DefListPolaT[u"X_IPole"].AsInteger();
        const auto known = itemOf(kind, id);
        all.push_back({kind, id, DefListPolaT[u"Nazwa_pola"].AsString(), known ? known->category : 0});
    }
    if (line > 0)
        DefListPolaT->SetRecNo(line);
    return all;
}

void DefinitionItems::arrangeDefinition() {
    MmDM->lookForChangedDefinitions();
    if (DefListPolaT->Active() && DefListPolaT->Editing())
        DefListPolaT->Post();
    if (!noteOfEdit<ChangeOfItems>(*DefListT).begun || shown != currentRow())
        dflstCreateDefListPolaT();
    const ListLayout before = ListLayout::of(*DefListT), after = layoutOf(items(), before);
    for (const ListColumn slot : allSlots())
        if (after.idIn(slot) != before.idIn(slot))
            DefListT->FieldByName(slotField(slot)).SetAsInteger(after.idIn(slot));
    if (after.X_Indeks != before.X_Indeks)
        DefListT[u"X_Indeks"].SetAsBytes(after.X_Indeks);
}

void DefinitionItems::CheckWPOSys(int SysI, IncomeCategories &WPO) const {
    if (const int category = markedCategoryOfField(SysI))
        WPO.set(size_t(category));
}

void DefinitionItems::CheckWPOSkl(int SklI, IncomeCategories &WPO) const {
    const auto component = MmDM->component(SklI);
    if (component && component->Kod_WPO >= IncomeKind::pay && component->Kod_WPO <= IncomeKind::rest)
        WPO.set(size_t(component->Kod_WPO));
}
