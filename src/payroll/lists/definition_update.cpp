#include "payroll/lists/definition_update.h"

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "platform/system/window_messages.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

bool sameColumns(const ListLayout &a, const ListLayout &b) {
    return a.X_Indeks == b.X_Indeks && std::ranges::all_of(a.columns(), [&](ListColumn column) {
               return a.idIn(column) == b.idIn(column);
           });
}

// Pay and pay with author's costs may stand side by side.
bool mixesIncome(const ListLayout &layout) {
    int before = 0;
    for (const ListColumn column : layout.columns()) {
        const auto component = column.kind == rpSkladnik ? MmDM->component(layout.idIn(column)) : nullptr;
        if (!component || component->Kod_WPO <= 0)
            continue;
        const auto [lower, upper] = std::minmax(before, component->Kod_WPO);
        if (before > 0 && lower != upper &&
            std::pair(lower, upper) != std::pair<int, int>(IncomeKind::pay, IncomeKind::payWithAuthorsCosts))
            return true;
        before = component->Kod_WPO;
    }
    return false;
}

// A correction has the columns of what it corrects: without one that has left the definition since, it would
// take back what that had paid. Who chooses another definition for it gets that one's.
ListLayout wantedLayout(const TDataSet &list, const ListDefinition &definition) {
    const int corrected = list[u"Korekta2"].AsBoolean() ? list[u"X_IKorLista2"].AsInteger() : 0;
    if (corrected == 0)
        return definition.layout;
    const auto row = selectRows(u"SELECT * FROM Lista WHERE [X_I]=:List AND [X_IDefList]=:Definition"_s,
                                {{u"List"_s, corrected}, {u"Definition"_s, definition.X_I}});
    return row->Eof() ? definition.layout : ListLayout::of(*row);
}

// Of the columns, in that order. Slots of other components are free; those of system fields keep what they
// had.
ListLayout updated(const ListLayout &list, const ListLayout &definition, bool keepOrder) {
    ListLayout layout = list;
    if (!keepOrder)
        layout.X_Indeks = definition.X_Indeks;
    layout.ids[rpSkladnik] = {};
    for (const ListColumn column : layout.columns())
        layout.idIn(column) = definition.idIn(column);
    return layout;
}

std::vector<int> lockedByOthers(QStringView table) {
    return selectNumbers(commonDatabase,
                         u"SELECT [X_IDE] FROM LOCKS WHERE [X_TABLENAME]=:Table AND [X_FIRMIDE]=:Firm "
                         u"AND [X_IUSER]<>:User"_s,
                         {{u"Table"_s, table.toString()},
                          {u"Firm"_s, MainVar::mainFirmaIde},
                          {u"User"_s, MainVar::mainUserIde}});
}

// The amounts of the list's positions, in one of the two tables that keep them.
class StoredAmounts {
public:
    StoredAmounts(RADOTable &values, QStringView id, int list) : values(values), id(id), list(list) {}

    // A slot of the layout that holds another id than its stored amounts loses them: they would pass for
    // those of what came after.
    void fitTo(const ListLayout &layout, rpOps kind) const {
        const auto stored = selectRows(
            u"SELECT DISTINCT [X_IP],[%1] FROM %2 WHERE %3"_s.arg(id, values.TableName, ofPositions),
            {{u"List"_s, list}});
        const std::vector<ListColumn> columns = layout.columns();
        for (const TDataSet &row : stored) {
            const ListColumn slot = {kind, row[u"X_IP"].AsInteger()};
            const int held = row.FieldByName(id).AsInteger();
            if (std::ranges::count(columns, slot) == 0 || held == layout.idIn(slot))
                continue; // amounts of a removed column stay
            if (held == 0)
                change(u"UPDATE %1 SET [%2]=:New"_s.arg(values.TableName, id), slot.slot, held,
                       layout.idIn(slot));
            else
                change(u"DELETE FROM %1"_s.arg(values.TableName), slot.slot, held);
        }
    }

private:
    void change(const QString &statement, int slot, int held, std::optional<int> newId = {}) const {
        SqlParameters parameters = {{u"List"_s, list}, {u"Slot"_s, slot}, {u"Held"_s, held}};
        if (newId)
            parameters.emplace_back(u"New"_s, *newId);
        changeRows(u"%1 WHERE %2 AND [X_IP]=:Slot AND ISNULL([%3],0)=:Held"_s.arg(statement, ofPositions, id),
                   parameters);
    }

    static constexpr QStringView ofPositions =
        u"[X_I_POZL] IN (SELECT [X_I] FROM NPOZLIST WHERE [X_ILista]=:List)";
    RADOTable &values;
    QStringView id;
    int list;
};

} // namespace

// --- Questions

bool DefinitionUpdate::CompareListAndDefList() {
    const auto definition = LDM->definitionOfList();
    const ListLayout list = ListLayout::of(*ListaT);
    if (!definition || !sameColumns(wantedLayout(*ListaT, *definition), list))
        return false;
    if (mixesIncome(list))
        WarningMsg(u"Na tej liście znajdują się składniki, których kod \"do przychodu brutto\" różni się.\r\n"
                   u"Może mieć to konsekwencje przy tworzeniu PITów, kartotek i zestawień"_s);
    return true;
}

bool DefinitionUpdate::CheckListAndDefList() {
    const auto columns = [this] {
        return std::tuple(ListaT[u"X_I"].AsInteger(), ListaT[u"X_IDefList"].AsInteger(),
                          ListaT[u"X_Indeks"].AsBytes());
    };
    const auto before = columns();
    if (std::get<0>(before) == 0)
        return true;
    const int readings = ListaT->TimesRead();
    ListaT->_Requery(false, false, true);
    if (ListaT->TimesRead() != readings)
        LDM->LastListaId = 0; // it may be paid on another day now, at other rates
    if (columns() == before)
        return true;
    ErrorMsg(u"Definicja została zmieniona przez innego użytkownika"_s);
    sendWindowMessage(PozListT->_LFormHandle, listChangedByOthersMessage);
    return false;
}

bool DefinitionUpdate::CheckIfListaEdited() const {
    const std::vector<int> locked = lockedByOthers(u"LISTA");
    return std::ranges::count(locked, ListaT[u"X_I"].AsInteger()) > 0;
}

bool DefinitionUpdate::CheckIfPozlistEdited() const {
    const int list = ListaT[u"X_I"].AsInteger();
    const std::vector<int> locked = list == 0 ? std::vector<int>() : lockedByOthers(u"NPOZLIST");
    return std::ranges::any_of(locked, [&](int position) {
        return findValue(u"SELECT [X_I] FROM NPOZLIST WHERE [X_I]=:Position AND [X_ILista]=:List"_s,
                         {{u"Position"_s, position}, {u"List"_s, list}})
            .has_value();
    });
}

bool DefinitionUpdate::mayEditList() const {
    return ListaT->CanEdit && (ListaT->CanAlienEdit || ListaT[u"X_F7"].AsInteger() == MainVar::mainUserIde);
}

// --- Bringing in line

void DefinitionUpdate::lstUpdateDefinicjeListy(udlOps mode, bool Force) {
    if (ListaT->IsEmpty() || ListaT[u"Zamknieta"].AsBoolean())
        return;
    const auto definition = LDM->definitionOfList();
    if (!definition)
        throw Exception(u"Nieokreślona definicja naliczania wynagrodzeń"_s);
    if (!Force && CompareListAndDefList())
        return;
    const bool wasEdited = ListaT->Editing();
    if (!wasEdited && !mayEditList()) // he sees the columns that it has
        return;
    if (!LDM->settledPosition().isEmpty()) // amounts that it lost could not be computed again
        return;
    const bool isStored = ListaT[u"X_I"].AsInteger() > 0;
    if (mode == udlAloud && isStored && PozListT->HasRecords() &&
        Confirm(u"Aktualna definicja %1 różni się od definicji zapamiętanej w liście.\r\n"
                u"Uaktualnić definicję listy?"_s.arg(Lib::PLUpperCase(definition->Nazwa))) != answerYes)
        return;
    if (CheckIfPozlistEdited())
        return ErrorMsg(u"Nie można uaktualnić listy, ponieważ jedna z pozycji jest zablokowana przez innego "
                        u"użytkownika"_s);
    if (!wasEdited && CheckIfListaEdited())
        throw Exception(u"Lista jest edytowana przez innego użytkownika"_s);
    if (PozListT->Editing()) // its own post would no longer find the row as it was
        PozListT->Post();
    changeQuietly(*ListaT, [&] {
        takeLayout(updated(ListLayout::of(*ListaT), wantedLayout(*ListaT, *definition), Force));
        if (isStored)
            LDM->rewritePositionsWithList();
    });
    if (!wasEdited && TmpListaT->Active())
        TmpListaT->Requery();
}

void DefinitionUpdate::takeLayout(const ListLayout &layout) {
    const ListLayout before = ListLayout::of(*ListaT);
    if (layout.X_Indeks != before.X_Indeks)
        ListaT[u"X_Indeks"].SetAsBytes(layout.X_Indeks);
    for (const ListColumn slot : allSlots())
        if (layout.idIn(slot) != before.idIn(slot))
            ListaT->FieldByName(slotField(slot)).SetAsInteger(layout.idIn(slot));
}

void DefinitionUpdate::pzlstUpdateDefinicjeListy() {
    const int list = ListaT[u"X_I"].AsInteger();
    const ListLayout layout = ListLayout::of(*ListaT);
    inTransaction(companyDatabase, [&] {
        StoredAmounts(*PozLSklT, u"X_I_SKL", list).fitTo(layout, rpSkladnik);
        StoredAmounts(*PozLSysT, u"X_I_SYS", list).fitTo(layout, rpSystemowe);
        changeRows(u"UPDATE NPOZLIST SET [X_Indeks]=:Index WHERE [X_ILista]=:List"_s,
                   {{u"Index"_s, layout.X_Indeks}, {u"List"_s, list}});
    });
    for (const ModuleTable positions : {PozListT, TmpPozListT, LkPozListT})
        showChanges(*positions);
}
