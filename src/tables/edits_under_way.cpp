#include "tables/edits_under_way.h"

#include "foundation/main_var.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"
#include "tables/record_masters.h"
#include "tables/steps_left_behind.h"

#include <QScopedValueRollback>

#include <algorithm>

namespace {

int integerKeyOf(const RADOTable &table) {
    const TField *key = table.FindField(table.PrimaryKeyField);
    return key && key->Value().holds<qint64>() ? key->AsInteger() : 0;
}

} // namespace

// What a copy takes along, and the history that an edit has written, can't be noted again. And a rule knows
// what to do with an edit of its own that has failed.
rado::EditsUnderWay::Edit::Edit(RADOTable &table)
    : table(&table), key(integerKeyOf(table)), notes(notesOfEdit(table)),
      details(notes->of<DetailsOfNewRow>()), isCopy(table._FromBufInsert),
      isNew(table.State() == TDataSetState::Insert), isModified(table.Modified()),
      isOfHost(!table.ChangedByRule),
      canBeginAgain(&table != posted && (isOfHost || TDataSet::RulesAtWork == 0) &&
                    !(isCopy && table.LoadDetailsAfterPost) && table.DllHistDate == 0),
      values(*table.Recordset()) {
    locks.emplace_back(&table, key);
    for (RADOTable *each : table.RTL)
        locks.emplace_back(each, integerKeyOf(*each));
}

rado::EditsUnderWay::EditsUnderWay() {
    std::vector<RADOTable *> editing;
    std::ranges::copy_if(RADOTable::all(), std::back_inserter(editing),
                         [](const RADOTable *table) { return table->Editing(); });
    if (editing.size() > 1)
        std::ranges::stable_sort(editing, {}, [](const RADOTable *table) { return levelOf(*table); });
    for (RADOTable *table : editing)
        edits.emplace_back(*table);
}

// The keys that were given since are given again, maybe to rows of another program.
void rado::EditsUnderWay::clearUpAfterRollback() {
    forgetDetailsLeftBehindSince(leftBehind);
    for (const Edit &edit : edits)
        edit.notes->of<DetailsOfNewRow>() = edit.details;
    for (RADOTable *each : std::vector(RADOTable::all()))
        if (const ComponentPointer<RADOTable> table = each;
            each->Editing() && std::ranges::none_of(edits, [&](const Edit &edit) {
                return edit.table == each && edit.goesOn();
            }))
            succeeds([&] {
                const bool isOfHost = !table->ChangedByRule;
                noteOfEdit<DetailsOfNewRow>(*table).clear();
                cancelSurely(*table);
                table->EntryWasLost |= isOfHost;
            });
    for (Edit &edit : edits) {
        edit.hasEnded = !edit.goesOn();
        for (const auto &[table, key] : edit.locks) // the rollback has brought them back
            if (table && key != 0 && edit.hasEnded)
                succeeds([&] { table->ReleaseLock(key); });
    }
}

void rado::EditsUnderWay::beginAgain() const {
    const QScopedValueRollback reason(MainVar::mainLastError); // why all this was taken back
    std::vector<const Edit *> lost;
    for (const Edit &edit : edits)
        if (edit.hasEnded && !edit.beginAgain()) {
            edit.giveUp();
            if (edit.isOfHost && edit.table != posted) // of that one he hears now
                lost.push_back(&edit);
        }
    // His next post there, or in a master: that would store the row without what was entered below it.
    for (const Edit *edit : lost)
        for (RADOTable *table = edit->table; table; table = table->MasterTable())
            table->EntryWasLost |= table == edit->table || table->Editing();
}

void rado::EditsUnderWay::giveUpEnded() const {
    for (const Edit &edit : edits)
        if (edit.hasEnded)
            edit.giveUp();
}

bool rado::EditsUnderWay::Edit::beginAgain() const {
    if (!canBeginAgain || !table || !table->Active() || table->Editing() ||
        (!isNew && integerKeyOf(*table) != key))
        return false;
    const QScopedValueRollback whose(TDataSet::RulesAtWork, isOfHost ? 0 : 1);
    return succeeds([this] {
        table->DisableControls();
        const Finally controls([this] { table->EnableControls(); });
        table->_FromBufInsert = isCopy;
        isNew ? table->Insert() : table->Edit();
        if (const int newKey = integerKeyOf(*table); isNew && newKey != key) // it has rows of its own already
            giveUpDetails(*table, {newKey, notesOfEdit(*table), isNew});
        values.putBack(*table->Recordset(), isNew);
        if (isNew)
            table->LastI = key; // rows may hang on it already
        NotesOfEdit::resume(*table, notes);
        if (isModified)
            table->NoteEntry();
        if (isOfHost)
            table->InsistOnMaster();
    });
}

void rado::EditsUnderWay::Edit::giveUp() const {
    if (table && key != 0)
        giveUpDetails(*table, {key, notes, isNew});
}
