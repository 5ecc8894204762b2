/*
 * Builds KolSkl, the shared order of pay columns, from all active definitions or from one.
 * Definitions become lists of fields and components, which are merged if there are several, then
 * numbered and published together with the section ends. There is one KolSkl for both uses, so
 * preparing it for one clears the flag of the other.
 */
#include "documents/values/pay_columns.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "main/kept_for_company.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// What the columns were made of, as long as GenKolSklCreated or ListaKolSklCreated says so.
constexpr int allDefinitions = 0;
// The flag alone doesn't do: after definition 5 a request for 6 finds the flag set but another
// number here, and builds anew.
KeptForCompany<std::optional<int>> preparedFrom;

// The number in idsys can't tell them apart, since numberComponents gives one to components too.
bool isField(const TKolSkl &column) { return column.idskl == 0; }

// Called after each single insertion, so one removal is enough. What falls out is the last column,
// not necessarily the new one.
void keepWithinTable(PayColumns &columns) {
    if (columns.size() > mostPayColumns)
        columns.pop_back();
}

// Keeps the fields in rising order without duplicates: 20 goes between 10 and 30, and a second 20
// changes nothing.
void insertField(PayColumns &columns, const TKolSkl &field) {
    const auto next = std::ranges::find_if(
        columns, [&](const TKolSkl &column) { return isField(column) && column.idsys >= field.idsys; });
    if (next != columns.end() && next->idsys == field.idsys)
        return;
    columns.insert(next, field);
    keepWithinTable(columns);
}

// What a definition holds, in its order. What was deleted since takes no column.
PayColumns columnsOf(const ListDefinition &definition) {
    PayColumns columns;
    for (const ListColumn column : definition.layout.columns()) {
        const int id = definition.layout.idIn(column);
        if (column.kind == rpSystemowe) {
            if (SysField::exists(id))
                columns.push_back({.idsys = systemField(id).nr_pola, .nazwa = MmDM->nameOfField(id)});
        } else if (const auto component = MmDM->component(id)) {
            columns.push_back({.idskl = id, .nazwa = component->Nazwa});
        }
    }
    return columns;
}

void lookForChanges() {
    MmDM->lookForChangedDefinitions();
    LDM->lookForChangedDefinitions();
    systemField(SysField::TPrzychodBrutto); // the fields have their names and numbers once they exist
}

// The firm may end the sections elsewhere than at the gross income and the deductions: at the fields that it
// names. Another firm's names don't count here.
void readSectionBoundaries() {
    const auto named = [](const QString &key) {
        return DM->ReadLocalDefProgramIniString(u"Wydruki plac"_s, key, {});
    };
    const QString first = named(u"R11"_s), second = named(u"R12"_s);
    // One missing name is enough to bring back both defaults.
    if (first.isEmpty() || second.isEmpty()) {
        SectionBoundary1 = systemField(SysField::TPrzychodBrutto).nr_pola;
        SectionBoundary2 = systemField(SysField::TPotrRazem).nr_pola;
        return;
    }
    // A name that no field bears leaves its boundary at 0.
    SectionBoundary1 = SectionBoundary2 = 0;
    for (int id = 1; id <= SysField::count; ++id) {
        const QString name = MmDM->nameOfField(id);
        if (name == first)
            SectionBoundary1 = systemField(id).nr_pola;
        if (name == second)
            SectionBoundary2 = systemField(id).nr_pola;
    }
}

void show(PayColumns columns) {
    numberComponents(columns);
    // The ends are places in these columns, so they are found before the columns are moved away
    // and must change together with KolSkl.
    KolSklSection1End = sectionEnd(columns, SectionBoundary1);
    KolSklSection2End = sectionEnd(columns, SectionBoundary2);
    KolSkl = std::move(columns);
}

} // namespace

PayColumns mergedColumns(std::span<const PayColumns> definitions) {
    PayColumns merged;
    for (const PayColumns &definition : definitions)
        for (const TKolSkl &column : definition)
            if (isField(column))
                insertField(merged, column);
    // The fields are all in place by now, so a component can be put before its own. From 10, c7,
    // 20 and c7, 10, 30 comes 10, c7, 20, 30: the second c7 is passed over.
    for (const PayColumns &definition : definitions)
        for (auto column = definition.begin(); column != definition.end(); ++column) {
            if (isField(*column) || std::ranges::find(merged, column->idskl, &TKolSkl::idskl) != merged.end())
                continue;
            // Components that share a next field keep their order, as each goes directly before
            // that field.
            const auto field = std::find_if(column, definition.end(), isField);
            merged.insert(field == definition.end()
                              ? merged.end()
                              : std::ranges::find_if(merged,
                                                     [&](const TKolSkl &other) {
                                                         return isField(other) && other.idsys == field->idsys;
                                                     }),
                          *column);
            keepWithinTable(merged);
        }
    return merged;
}

// Runs from the back, so the next field is already known: in c7, 20, c8 the component c7 gets 20,
// and c8, with no field behind it, gets 0.
void numberComponents(PayColumns &columns) {
    int next = 0;
    for (auto column = columns.rbegin(); column != columns.rend(); ++column)
        isField(*column) ? next = column->idsys : column->idsys = next;
}

int sectionEnd(const PayColumns &columns, int boundary) {
    // A component before the field bears the same number and would end the section too early,
    // hence the test for a field.
    const auto end = std::ranges::find_if(
        columns, [&](const TKolSkl &column) { return isField(column) && column.idsys == boundary; });
    return end == columns.end() ? noSectionEnd : int(end - columns.begin());
}

void PrepareKolSkl() {
    if (MainVar::GenKolSklCreated && *preparedFrom == allDefinitions)
        return;
    // Comes before the definitions are read, so that the columns are made from their present
    // state.
    lookForChanges();
    std::vector<PayColumns> definitions;
    for (const ListDefinition &definition : *LDM->allDefinitions())
        if (definition.Aktywna)
            definitions.push_back(columnsOf(definition));
    readSectionBoundaries();
    show(mergedColumns(definitions));
    *preparedFrom = allDefinitions;
    MainVar::GenKolSklCreated = true;
    MainVar::ListaKolSklCreated = false;
}

void PrepareKolSklLista(int IdDefList) {
    if (MainVar::ListaKolSklCreated && *preparedFrom == IdDefList)
        return;
    lookForChanges();
    const auto definition = LDM->definition(IdDefList);
    // A definition that LDM doesn't hold is taken from the row on which the reopened table stands.
    if (!definition)
        LDM->DefListT->Reopen();
    PayColumns columns = columnsOf(definition ? *definition : ListDefinition::ofRow(*LDM->DefListT));
    readSectionBoundaries();
    show(std::move(columns));
    *preparedFrom = IdDefList;
    MainVar::ListaKolSklCreated = true;
    MainVar::GenKolSklCreated = false;
}
