#include "tables/details_of_edit.h"

#include "tables/details_in_transaction.h"
#include "tables/notes_of_edit.h"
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
    std::weak_ptr<NotesOfEdit> edit; // of its master
    TablePointer table;
    int key = 0; // 0 for rows that are written in batches: they don't learn theirs
    QString link;
    Variant linkedTo;
    int number = 0;

    // Another program's row may have got the key after a rollback, but not that of a master still being
    // entered.
    std::pair<QString, SqlParameters> condition() const {
        QStringList conditions;
        SqlParameters values;
        if (key != 0) {
            conditions += u"[X_I]=:Key"_s;
            values.emplace_back(u"Key"_s, key);
        }
        if (!linkedTo.isNull()) {
            conditions += bracketed(link) + u"=:Master"_s;
            values.emplace_back(u"Master"_s, linkedTo);
        }
        return {conditions.join(u" AND "_s), values};
    }
};
std::vector<DetailOfNewRow> detailsOfNewRows;
int detailsNoted = 0;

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

void deleteDetail(const DetailOfNewRow &detail) {
    if (!detail.table)
        return;
    const auto [condition, values] = detail.condition();
    const WhichDatabase database = databaseOf(*detail.table);
    const QString rows = u" FROM %1 WHERE "_s.arg(rado::nameInSql(*detail.table)) + condition;
    if (const DetailsOfEdit further = detailsKeptOf(*detail.table);
        further.remove && detail.key != 0 && findValue(database, u"SELECT [X_I]"_s + rows, values))
        further.remove(detail.key);
    changeUncounted(database, u"DELETE"_s + rows, values);
    detail.table->SetRef(false);
}

// They stay noted until the next are: a rollback may bring them back.
void deleteDetails(const std::shared_ptr<NotesOfEdit> &edit) {
    for (const DetailOfNewRow &each : std::vector(detailsOfNewRows))
        if (each.edit.lock() == edit)
            rado::clearUpAfterEdit([each] { deleteDetail(each); });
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
        if (each.edit.lock() == notesOfEdit(detail))
            each.edit = notesOfEdit(*master);
    std::erase_if(detailsOfNewRows, [](const DetailOfNewRow &each) { return each.edit.expired(); });
    const TField *link = detail.FindField(detail.DetailFields);
    const DetailOfNewRow noted = {.edit = notesOfEdit(*master),
                                  .table = &detail,
                                  .key = detail[u"X_I"].AsInteger(),
                                  .link = detail.DetailFields,
                                  .linkedTo = link ? link->Value() : Variant(),
                                  .number = ++detailsNoted};
    if (noted.key != 0 || !noted.linkedTo.isNull())
        detailsOfNewRows.push_back(noted);
}

void rado::deleteDetailsOfNewRow(RADOTable &table) { deleteDetails(notesOfEdit(table)); }

rado::DetailsSoFar rado::detailsSoFar() { return {detailsNoted, steps.count()}; }

void rado::forgetDetailsSince(const DetailsSoFar &start) {
    std::erase_if(detailsOfNewRows,
                  [&start](const DetailOfNewRow &each) { return each.number > start.noted; });
    steps.forgetSince(start.leftBehind);
}

void rado::giveUpDetails(RADOTable &table, const EndedEdit &edit) {
    if (edit.isInsert)
        deleteDetails(edit.notes);
    clearUpAfterEdit([edit, its = TablePointer(&table)] {
        if (!its)
            return;
        const DetailsOfEdit details = detailsKeptOf(*its);
        if (edit.isInsert) {
            if (details.remove)
                details.remove(edit.key);
        } else if (details.restore && !its->Editing()) { // else the host has gone on
            details.restore(edit.key, *edit.notes);
        }
    });
}

void rado::clearUpAfterEdit(const std::function<void()> &step) { steps.run(step); }
void rado::giveUpDetailsLeftBehind() { steps.tryAgain(); }
void rado::forgetDetailsLeftBehind() { steps.forget(); }
