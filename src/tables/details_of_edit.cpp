/*
 * Remembers rows that were stored under a master still being inserted, and deletes them when that
 * insert is given up. noteDetailOfNewRow puts a row into the edit notes of the master;
 * deleteDetailsOfNewRow or giveUpDetails later turns the notes into steps, one for each row. The
 * steps run through one list shared by all tables, which keeps refused ones for another try.
 */
#include "tables/details_of_edit.h"

#include "tables/notes_of_edit.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/steps_left_behind.h"

using namespace Qt::StringLiterals;

namespace {

StepsLeftBehind steps;

// Another program's row may have got the key after a rollback, but not that of a master still being entered.
std::pair<QString, SqlParameters> conditionOf(const rado::DetailOfNewRow &detail) {
    // A row with key 7 under master 3 must match both values. One without a key is found by its
    // link alone, which takes in all rows under that master.
    QStringList conditions;
    SqlParameters values;
    if (detail.key != 0) {
        conditions += u"[X_I]=:Key"_s;
        values.emplace_back(u"Key"_s, detail.key);
    }
    if (!detail.linkedTo.isNull()) {
        conditions += bracketed(detail.link) + u"=:Master"_s;
        values.emplace_back(u"Master"_s, detail.linkedTo);
    }
    return {conditions.join(u" AND "_s), values};
}

bool hangsOnCurrentRow(const RADOTable &detail, const RADOTable &master) {
    const TField *link = detail.FindField(detail.DetailFields), *key = master.FindField(detail.MasterFields);
    return link && key && !key->IsNull() && link->Value() == key->Value();
}

void deleteDetail(const rado::DetailOfNewRow &detail) {
    if (!detail.table)
        return;
    const auto [condition, values] = conditionOf(detail);
    const WhichDatabase database = databaseOf(*detail.table);
    const QString rows = u" FROM %1 WHERE "_s.arg(rado::nameInSql(*detail.table)) + condition;
    // The further steps get just the key, so the row is first looked up with its link as well;
    // otherwise they could clear up under another program's row. This must precede the DELETE,
    // while the row can still be found.
    if (const auto further = detail.table->KeptDetailsOfEdit;
        further && detail.key != 0 && findValue(database, u"SELECT [X_I]"_s + rows, values))
        further->remove(detail.key);
    changeUncounted(database, u"DELETE"_s + rows, values);
    detail.table->SetRef(false);
}

// They stay noted: a rollback may bring them back.
void deleteDetails(NotesOfEdit &edit) {
    // Walks a copy of the notes, and each step holds its own copy of the row, as it may be tried
    // again after the edit has ended.
    for (const rado::DetailOfNewRow &each : rado::DetailsOfNewRow(edit.of<rado::DetailsOfNewRow>()))
        rado::clearUpAfterEdit([each] { deleteDetail(each); });
}

} // namespace

void keepDetailsOfEdit(RADOTable &table, const DetailsOfEdit &details) {
    table.KeptDetailsOfEdit = std::make_shared<const DetailsOfEdit>(details);
}

void rado::noteDetailOfNewRow(RADOTable &detail) {
    const RADOTable *below = &detail;
    RADOTable *master = detail.MasterTable();
    // Climbs to the nearest master in an insert; below ends as the table directly under it. With A
    // in insert, B stored and C as the detail, master is A and below is B, whose row must hang on
    // A's current one.
    while (master && master->State() != TDataSetState::Insert)
        below = std::exchange(master, master->MasterTable());
    if (!master || !hangsOnCurrentRow(*below, *master) || !detail.FindField(u"X_I"))
        return;
    DetailsOfNewRow &details = noteOfEdit<DetailsOfNewRow>(*master);
    // They are noted before the detail itself, so that deleting goes from the lowest rows upwards.
    for (const DetailOfNewRow &each : std::exchange(noteOfEdit<DetailsOfNewRow>(detail), {}))
        details.push_back(each); // the detail's own go with it
    const TField *link = detail.FindField(detail.DetailFields);
    const DetailOfNewRow noted = {.table = &detail,
                                  .key = detail[u"X_I"].AsInteger(),
                                  .link = detail.DetailFields,
                                  .linkedTo = link ? link->Value() : Variant()};
    // With neither key nor link the DELETE would have no condition.
    if (noted.key != 0 || !noted.linkedTo.isNull())
        details.push_back(noted);
}

void rado::deleteDetailsOfNewRow(RADOTable &table) { deleteDetails(*notesOfEdit(table)); }

void rado::giveUpDetails(RADOTable &table, const EndedEdit &edit) {
    if (edit.isInsert)
        deleteDetails(*edit.notes);
    // The step may run later: its copy of edit keeps the notes alive, and its turns null when the
    // table is gone.
    clearUpAfterEdit([edit, its = ComponentPointer<RADOTable>(&table)] {
        const auto details = its ? its->KeptDetailsOfEdit : nullptr;
        if (!details)
            return;
        if (edit.isInsert)
            details->remove(edit.key);
        else if (details->restore && !its->Editing()) // else the host has gone on
            details->restore(edit.key, *edit.notes);
    });
}

void rado::clearUpAfterEdit(const std::function<void()> &step) { steps.run(step); }
void rado::giveUpDetailsLeftBehind() { steps.tryAgain(); }
void rado::forgetDetailsLeftBehind() { steps.forget(); }
size_t rado::countDetailsLeftBehind() { return steps.count(); }
void rado::forgetDetailsLeftBehindSince(size_t earlier) { steps.forgetSince(earlier); }
