#include "documents/values/common_values.h"

#include "documents/catalogue/category_sources.h"
#include "documents/documents_module.h"
#include "documents/engine/open_tables.h"
#include "documents/values/contract_tags.h"
#include "documents/values/employment_lengths.h"
#include "documents/values/gendered_words.h"
#include "documents/values/personal_data.h"
#include "documents/values/position_tags.h"
#include "documents/values/record_tags.h"
#include "documents/values/template_use.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/host_rows.h"
#include "tables/table_walk.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

int unitOfEmployment(QStringView link) {
    openWithMasters(*PDM->ZatrT);
    return PDM->ZatrT->FieldByName(link).AsInteger();
}

// Of some lists a certain row counts, wherever the host has left them: the unit in which the employee works,
// the parameters by which pay is computed, the user who prints.
std::optional<int> rowThatCounts(ctOps mode) {
    switch (mode) {
    case ctFirma:
        return firmOfEmployer();
    case ctOddzial:
        return unitOfEmployment(u"X_IOddzial");
    case ctDzial:
        return unitOfEmployment(u"X_IDzial");
    case ctZespol:
        return unitOfEmployment(u"X_IZespol");
    case ctUser:
        return MainVar::mainUserIde;
    case ctParamNalicz:
        if (const auto active = MmDM->activeParameterSet(); active && !MmDM->ParametryVisible)
            return active->X_I;
        return {};
    default:
        return {};
    }
}

// A host may have detached the employees, or the employments, and moved on. What hangs on them is then
// somebody else's, and a paper would put it under his name.
void insistOnRowsOfChosen(RADOTable &table) {
    RADOTable *master = table.MasterTable();
    if (master != &*PDM->ZatrT && master != &*PDM->PracownikT)
        return;
    const TParam *link =
        master->DisableMasterDetail ? table.Parameters.FindParam(table.MasterFields) : nullptr;
    if (link && link->Value.toInt() != master->FieldByName(table.MasterFields).AsInteger())
        throw Exception(u"Tabela %1 nie pokazuje danych wybranego rekordu tabeli %2"_s.arg(
            table._OutTableName, master->_OutTableName));
    insistOnRowsOfChosen(*master);
}

void fillFromTable(ctOps mode, RADOTable &table, const UsedCategories &used) {
    openWithMasters(table);
    insistOnRowsOfChosen(table);
    if (mode == ctAktZatr)
        updateEmploymentLengths();
    const std::optional<int> row = rowThatCounts(mode);
    if (!used.loops[mode]) {
        std::optional<TableWalk> pastFilters;
        if (row && table[u"X_I"].AsInteger() != *row) {
            pastFilters.emplace(table);
            if (!table.Locate(u"X_I"_s, *row))
                return;
        }
        return RmlDM->SetCommonTagsValues(mode, table, used);
    }
    if (row)
        table.Locate(u"X_I"_s, *row);
    {
        // Details follow the walk, and are to be printed as the host has chosen them.
        std::optional<HostRows> chosen;
        if (!table.MasterDetail.empty())
            chosen.emplace();
        std::optional<TableWalk> byDate;
        if (mode == ctHistoria)
            byDate.emplace(table, TableWalk::Rows{.order = u"X_IPracownik;Od"_s});
        RmlDM->SetCommonTagsValues(mode, table, used);
    }
    // What the records add has gone to the loop only. Positions of pay lists are added up, so each counts
    // once.
    if (mode != ctPozList && !table.IsEmpty())
        SetAdditionalCommonTags(mode, table, true);
}

// Some may have come, or have got another name, since the documents were made.
void declareComponents(ctOps mode) {
    for (const ComponentDefinition &component : MmDM->components())
        RmlDM->NewCommonTag(commonTagName(mode, component.Nazwa));
}

// Without the row that says whether he is a man or a woman they would be torn out of their sentences.
bool hasWordsOfEmployee(const UsedTags &tags) {
    return std::ranges::any_of(employeeWords(), [&](const GenderedWord &word) {
        return tags.contain(word.tag(ctPracDane).remove(u'#'));
    });
}

void fill(const CategorySource &category, const UsedCategories &used, const UsedTags &tags) {
    if (category.source == TagSource::payComponents)
        declareComponents(category.mode);
    switch (const ctOps mode = category.mode) {
    case ctListaSkl:
    case ctListaSys:
        openWithMasters(*LDM->PozListT);
        return SetPositionSumTags(mode, tags);
    case ctUmPracaSkladWz:
    case ctUmPracaSkladWw:
        openWithMasters(*PDM->UmPracaT);
        return SetContractComponentTags(mode);
    case ctDaneDoNaliczen:
        openWithMasters(*BDM->DoNaliczT);
        return SetCalcDataComponentTags(mode);
    default:
        if (category.source == TagSource::fields)
            fillFromTable(mode, category.table(), used);
    }
}

} // namespace

void SetCommonValues(const QStringList &Lines, const ctSet &CommonTagsCollection) {
    const UsedCategories used = {.data = GetUsedCategories(Lines, CommonTagsCollection),
                                 .loops = GetLoopTables(Lines)};
    const UsedTags tags = GetUsedTags(Lines);
    if (used.data[ctPracDane] && hasWordsOfEmployee(tags))
        requirePersonalData();
    const bool showsPositions = tags.contain(u"PZL_Skladniki_listy"_s);
    RmlDM->SetAdditionalCommonTags = [showsPositions](ctOps mode, RADOTable &table, bool onlyCurrent) {
        if (mode != ctPozList || showsPositions)
            SetAdditionalCommonTags(mode, table, onlyCurrent);
    };
    forgetPositionSums(); // a document may have read positions of its own after its common values
    const Finally nextBeginsAnew(forgetPositionSums);
    for (const CategorySource &category : categorySources())
        if (used.data[category.mode])
            fill(category, used, tags);
    sendWindowMessage(MainVar::MainFormHandle, valuesTakenMessage);
    for (const UserTableCategory &category : userTableCategories())
        if (used.data[category.mode])
            fillFromTable(category.mode, category.table, used);
}
