#include "payroll/positions/position_columns.h"

#include "payroll/interpreter/position_slots.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/system_field.h"
#include "tables/notes_of_edit.h"
#include "tables/rows_by_sql.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

PEType columnOfComponent(ListColumn column, int id) {
    const auto component = MmDM->component(id);
    if (!component)
        throw Exception(u"Nie znaleziony składnik (Ide=%1)"_s.arg(id));
    return {.column = column,
            .I = id,
            .Nazwa = component->Nazwa,
            .TypWz = component->Typ_pola_Wz,
            .TypWw = component->Typ_pola_Ww,
            .Prec = component->Prec,
            .Hidden = component->Hidden};
}

PEType columnOfField(ListColumn column, int id) {
    RADOTable &names = *MmDM->TmpPolaSysT;
    names.Reopen();
    if (id <= 0 || id > SysField::count || !names.Locate(u"X_I"_s, id))
        throw Exception(u"Nieznalezione pole systemowe (Ide=%1)"_s.arg(id));
    const TPrzodek &field = systemField(id);
    return {.column = column,
            .I = id,
            .Nazwa = field.PobierzNazwe(),
            .TypWw = field.typPola,
            .Hidden = names[u"Hidden"].AsBoolean()};
}

void showStored(PEType &column, int position) {
    column.stored = column.valuesOf(position);
    column.automatic = !(column.stored.Korekta & computedValueFixed);
    if (column.isSystemField()) {
        column.sourced = true;
        column.automatic = column.automatic && !systemField(column.I).UserCanEdit();
    } else {
        const auto component = MmDM->component(column.I);
        column.sourced = !(column.stored.Korekta & givenValueFixed) && component && component->Kod_POB != 0;
    }
}

} // namespace

PEType::Values PEType::valuesOf(int position) const {
    if (isSystemField()) {
        pozlistWartoscSys value;
        pzlstGetSys(position, column.slot, value);
        return {.Ww = value.ww, .Korekta = value.korekta};
    }
    pozlistWartoscSkl value;
    pzlstGetSkl(position, column.slot, value);
    return {.Wz = value.wz.toDouble(),
            .Ww = value.ww,
            .Nom = value.nom,
            .Wsp = value.wsp,
            .Korekta = value.korekta};
}

// --- Whose columns and values arrPP holds

// The list's slots are compared only when its row may have changed since.
bool PositionColumns::isBuiltForCurrentList() {
    if (shown->list == 0 || shown->list != ListaT[u"X_I"].AsInteger())
        return false;
    const std::pair now = {ListaT->TimesRead(), notesOfEdit(*ListaT)};
    if (!ListaT->Editing() && now == shown->comparedAt)
        return true;
    if (ListLayout::of(*ListaT) != shown->layout)
        return false;
    if (!ListaT->Editing())
        shown->comparedAt = now;
    return true;
}

int PositionColumns::currentPosition() const {
    return PozListT->State() == TDataSetState::Insert ? 0 : PozListT[u"X_I"].AsInteger();
}

bool PositionColumns::columnsShowCurrentPosition() {
    return isBuiltForCurrentList() && shown->position == currentPosition();
}

void PositionColumns::prepareColumns() {
    if (!isBuiltForCurrentList())
        pzlstCreatePozListPolaT();
    else if (shown->position != currentPosition())
        pzlstUpdatePozListPolaT();
}

void PositionColumns::keepingColumns(const std::function<void()> &work) {
    const QScopedValueRollback columns(arrPP);
    const QScopedValueRollback whose(*shown);
    work();
}

// --- Building and filling

void PositionColumns::pzlstCreatePozListPolaT() {
    const QScopedValueRollback noScrolling(PozListT->DisableAfterScroll, true);
    *shown = {};
    arrPP.clear();
    if (ListaT->NoRecords())
        return;
    const ListLayout layout = ListLayout::of(*ListaT);
    for (const ListColumn column : layout.columns())
        arrPP.push_back(column.kind == rpSkladnik ? columnOfComponent(column, layout.idIn(column))
                                                  : columnOfField(column, layout.idIn(column)));
    *shown = {.built = true, .list = ListaT[u"X_I"].AsInteger(), .layout = layout};
    pzlstUpdatePozListPolaT();
}

void PositionColumns::pzlstUpdatePozListPolaT() {
    if (!isBuiltForCurrentList())
        return;
    LDM->forgetResults(); // their values go
    showStoredValues();
}

void PositionColumns::showStoredValues() {
    const int position = currentPosition();
    forgetPositionValues();
    const bool isComputed = position > 0 && !PozListT[u"VerDate"].IsNull();
    for (PEType &column : arrPP) {
        showStored(column, position);
        column.working = column.stored;
        column.typedIn = false;
        column.computed = isComputed;
    }
    shown->position = position;
}

// --- Questions and single values

bool PositionColumns::JestPole(int IPole) {
    return std::ranges::any_of(
        arrPP, [&](const PEType &column) { return column.isSystemField() && column.I == IPole; });
}

void PositionColumns::SetSkladnik(int ISkl, Money Nom, Money Wz, Money Ww, Money Wsp) {
    for (const ListColumn column : columnsOfIndex(PozListT[u"X_Indeks"].AsBytes())) {
        if (column.kind != rpSkladnik || ListaT->FieldByName(slotField(column)).AsInteger() != ISkl)
            continue;
        const int position = PozListT[u"X_I"].AsInteger();
        pzlstSetSkl(position, column.slot,
                    {.I = ISkl, .nom = Nom, .ww = Ww, .wz = Wz, .wsp = Wsp.toDouble()});
        if (columnsShowCurrentPosition())
            noteStored(column, position);
        return;
    }
}

// A later post must neither bring the former value back nor take the new one for its own.
void PositionColumns::noteStored(ListColumn written, int position) {
    const auto column = std::ranges::find(arrPP, written, &PEType::column);
    if (column == arrPP.end())
        return;
    const bool wasChanged = column->typedIn || column->working != column->stored;
    showStored(*column, position);
    if (!wasChanged)
        column->working = column->stored;
}

Money PositionColumns::GetSysSQL(int IPoz, int IPole) {
    return selectValue(
               u"SELECT [WW] FROM POZLSYS WHERE [X_I_POZL]=:Position AND [X_I_SYS]=:Field ORDER BY [X_I]"_s,
               {{u"Position"_s, IPoz}, {u"Field"_s, IPole}})
        .toMoney();
}
