#include "tables/details_of_edit.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/steps_left_behind.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using TablePointer = ComponentPointer<RADOTable>;

struct KeptDetails {
    TablePointer table;
    DetailsOfEdit details;
};
std::vector<KeptDetails> keptDetails;

struct DetailOfNewRow {
    TablePointer master;
    int edit = 0; // of the master
    TablePointer table;
    QString column; // its key
    int value = 0;
};
std::vector<DetailOfNewRow> detailsOfNewRows;

StepsLeftBehind steps;

bool hangsOnCurrentRow(const RADOTable &detail, const RADOTable &master) {
    const TField *link = detail.FindField(detail.DetailFields), *key = master.FindField(detail.MasterFields);
    return link && key && !key->IsNull() && link->Value() == key->Value();
}

DetailsOfEdit detailsKeptOf(const RADOTable &table) {
    const auto found =
        std::ranges::find_if(keptDetails, [&table](const KeptDetails &kept) { return kept.table == &table; });
    return found != keptDetails.end() ? found->details : DetailsOfEdit();
}

void deleteDetails(const TablePointer &master, int edit) {
    const auto isItsDetail = [&](const DetailOfNewRow &each) {
        return each.master == master && each.edit == edit;
    };
    for (const DetailOfNewRow &each : detailsOfNewRows)
        if (isItsDetail(each) && each.table) {
            changeUncounted(
                databaseOf(*each.table),
                u"DELETE FROM %1 WHERE %2=:Value"_s.arg(rado::nameInSql(*each.table), bracketed(each.column)),
                {{u"Value"_s, each.value}});
            each.table->SetRef(false);
            if (const DetailsOfEdit further = detailsKeptOf(*each.table);
                further.remove && each.column == u"X_I")
                further.remove(each.value);
        }
    std::erase_if(detailsOfNewRows, isItsDetail);
}

} // namespace

void keepDetailsOfEdit(RADOTable &table, const DetailsOfEdit &details) {
    std::erase_if(keptDetails, [](const KeptDetails &kept) { return !kept.table; }); // its module has gone
    keptDetails.push_back({&table, details});
}

void rado::noteDetailOfNewRow(RADOTable &detail) {
    const RADOTable *below = &detail;
    RADOTable *master = detail.MasterTable();
    while (master && master->State() != TDataSetState::Insert)
        below = std::exchange(master, master->MasterTable());
    if (!master || !hangsOnCurrentRow(*below, *master) || !detail.FindField(u"X_I"))
        return;
    for (DetailOfNewRow &each : detailsOfNewRows) // the detail's own go with it
        if (each.master == &detail && each.edit == detail.ChangesBegun)
            each.master = master, each.edit = master->ChangesBegun;
    std::erase_if(detailsOfNewRows, [](const DetailOfNewRow &each) { // by now they are stored, or gone
        return !each.master || each.master->ChangesBegun != each.edit;
    });
    // Rows that are written in batches don't learn their keys.
    const bool isBatched = detail[u"X_I"].IsNull() && below == &detail;
    const QString column = isBatched ? detail.DetailFields : u"X_I"_s;
    detailsOfNewRows.push_back(
        {master, master->ChangesBegun, &detail, column, detail.FieldByName(column).AsInteger()});
}

void rado::deleteDetailsOfNewRow(RADOTable &table) {
    if (!detailsOfNewRows.empty())
        clearUpAfterEdit(
            [its = TablePointer(&table), edit = table.ChangesBegun] { deleteDetails(its, edit); });
}

void rado::giveUpDetails(RADOTable &table, const EndedEdit &edit) {
    clearUpAfterEdit([edit, its = TablePointer(&table)] {
        if (!its)
            return;
        const DetailsOfEdit details = detailsKeptOf(*its);
        if (edit.isInsert) {
            deleteDetails(its, edit.number);
            if (details.remove)
                details.remove(edit.key);
        } else if (details.restore && !its->Editing()) { // else the host has gone on
            details.restore(edit.key, edit.number);
        }
    });
}

void rado::clearUpAfterEdit(const std::function<void()> &step) { steps.run(step); }
void rado::giveUpDetailsLeftBehind() { steps.tryAgain(); }
void rado::forgetDetailsLeftBehind() { steps.forget(); }
