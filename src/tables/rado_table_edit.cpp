// Beginning an insert or an edit.

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "tables/lookup_by_key.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_buffer.h"
#include "tables/rado_edit_support.h"
#include "tables/row_rights.h"
#include "tables/silent_refusal.h"
#include "tables/steps_left_behind.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

// --- What all steps share

void RADOTable::refuse(const QString &Text) const {
    if (IsFormActive)
        throw Exception(Text);
    abortSilently(Text);
}

int RADOTable::integerOf(QStringView FieldName) const {
    const TField *field = FindField(FieldName);
    return field ? field->AsInteger() : 0;
}

Variant RADOTable::currentKey() const {
    const TField *key = FindField(PrimaryKeyField);
    return key ? key->Value() : Variant();
}

// The column is looked up first because integerOf gives 0 for a missing one, which would make rows
// of a table without X_F7 look alien to a user with a nonzero number.
bool RADOTable::isAlienRow() const { return FindField(u"X_F7") && integerOf(u"X_F7") != mainUserIde; }

void RADOTable::refuseOnGoneRow() const {
    if (IsOnGoneRow())
        refuse(u"Ten rekord został usunięty przez innego użytkownika"_s);
}

// Reads the row again and compares keys. If it has gone, the refresh leaves the table either on a
// gone row or on another one, whose key differs. DoBeforeEdit calls this after holdLock, so the
// check comes after the locks are taken.
void RADOTable::refuseWhenRowIsGone() {
    refuseOnGoneRow();
    if (!_RefreshEnabled || !FindField(PrimaryKeyField))
        return;
    const QScopedValueRollback keep(DllHistDate); // the refresh scrolls, but the caller stays on his row
    const Variant key = currentKey();
    _Refresh(false, false);
    refuseOnGoneRow();
    if (currentKey() != key)
        refuse(u"Ten rekord został usunięty przez innego użytkownika"_s);
}

// A transaction already running on the connection is left to whoever began it.
void RADOTable::beginOwnTransaction() {
    const TADOConnection *connection = sqlConnection(_Bin);
    if (!transactsItself() || !connection || connection->InTransaction())
        return;
    SetTrans(tsOps::tsBegin);
    // Read back from the connection, not assumed, so that changeRefused rolls back only what
    // really began here.
    ongoing.beganTransaction = connection->InTransaction();
}

void RADOTable::restoreDroppedFilter() {
    RestoreFilter();
    sendToWindow(filterRestoredMessage);
}

void RADOTable::tellFormOfEnd(int Message) {
    sendToWindow(Message);
    if (IsFormActive)
        sendToWindow(changeEndedMessage);
}

// FKeys runs parallel to Fields(), index by index. An empty OnlyOfKey takes every sub-select;
// otherwise entries that depend on other keys keep what they held.
void RADOTable::rememberLookupKeys(QStringView OnlyOfKey) {
    if (!mainFastLookup)
        return;
    FKeys.resize(Fields().size());
    for (size_t i = 0; i < FKeys.size(); ++i) {
        const TField &field = *Fields()[i];
        if (isSubSelect(field) && (OnlyOfKey.isEmpty() || field.KeyFields == OnlyOfKey))
            FKeys[i] = lookupKeyOf(field);
    }
}

// A field beyond the end of FKeys counts as remembered with key 0, so a sub-select whose key is
// now 5 is reported as changed.
bool RADOTable::lookupKeysChanged() const {
    for (size_t i = 0; i < Fields().size(); ++i)
        if (isSubSelect(*Fields()[i]) && lookupKeyOf(*Fields()[i]) != (i < FKeys.size() ? FKeys[i] : 0))
            return true;
    return false;
}

void RADOTable::changeRefused() {
    const NotesOfEdit::End noted(*this);
    // Taken out before any step runs, so that code called from these steps finds nothing left to
    // undo a second time.
    const OngoingChange taken = std::exchange(ongoing, {});
    DisableScrollSetTrans = false;
    if (taken.beganTransaction) // first: it would bring released locks back
        succeeds([&] { SetTrans(tsOps::tsRollBack); });
    for (const HeldLock &lock : taken.locks)
        if (lock.table && (!lock.wasHeld || lock.table == this))
            succeeds([&] { lock.table->ReleaseLock(lock.key); });
    if (taken.droppedFilter)
        succeeds([&] { restoreDroppedFilter(); });
    if (InsertState) // the details were waiting for rows of the new master
        succeeds([&] { DoMasterDetail(false, false); });
}

// --- Inserting

void RADOTable::DoBeforeInsert() {
    NotesOfEdit::begin(*this);
    ChangedByRule = RulesAtWork > 0;
    if (!ChangedByRule && !MasterDetail.empty())
        noteOfEdit<DetailsBeforeInsert>(*this).rows.emplace(*this);
    // Clears the flag when the change doesn't come from a rule; a rule's own insert leaves it as
    // it was.
    EntryWasLost &= ChangedByRule;
    // Emptied before this insert sets any of it. A leftover beganTransaction or droppedFilter
    // would make changeRefused undo something that this insert never did.
    ongoing = {};
    if (mainDefInterface)
        throw AbortException();
    for (RADOTable *table : RTL)
        holdLock(*table);
    sqlDialect().can.keepEditedRow ? _Refresh(false, false) : requeryByCounter(true);
    // Zeros mean that no key is known yet, so lookupKeysChanged reports any sub-select whose key
    // gets a value in the new row.
    if (mainFastLookup)
        FKeys.assign(Fields().size(), 0);
    InsertState = true;
    BeforeInsertJ = integerOf(u"X_J"); // with events off too: the new row goes behind this one
    if (!FDisableEvents)
        startInsert();
}

// The right to insert is checked before anything is altered, so a refusal there leaves the filter
// in place. The transaction begins only after the handler has run, so a handler that throws leaves
// none open here.
void RADOTable::startInsert() {
    BeforeInsertIde = currentIde();
    if (const QString reason = reasonNotTo(insertingRows, *this); !reason.isEmpty())
        refuse(reason);
    if (!SFilter.isEmpty()) { // the new row might not pass it
        sendToWindow(filterDroppedMessage);
        SetFilter({}, CFilter);
        // Set only once SetFilter has succeeded: a failing SetFilter takes back its own level, and
        // a further RestoreFilter would then pop someone else's.
        ongoing.droppedFilter = true;
    }
    GetLastI();
    DoMasterDetail(true, false);
    ForceEditInMaster();
    runBeforeInsertHandler();
    beginOwnTransaction();
    sendToWindow(beforeInsertMessage);
    // Stays on until DoOnNewRecord clears it, or changeRefused if the insert doesn't get that far.
    DisableScrollSetTrans = true;
}

void RADOTable::DoOnNewRecord() {
    noteMasterKey();
    DisableScrollSetTrans = false;
    if (FDisableEvents)
        return;
    {
        // These guards end with the block, so the user fields and triggers below run with
        // calculation and events as they were before.
        const QScopedValueRollback filling(FBeforeNewRecord, true);
        const QScopedValueRollback noCalculation(AutoCalcFields, false);
        const auto off = eventsOff(*this);
        if (_FromBufInsert && Buffer)
            Buffer->LoadRecord();
        // An AutoInc key is left to the server; any other gets LastI.
        if (TField *ide = FindField(u"X_I"); ide && ide->DataType() != TFieldType::AutoInc)
            ide->SetAsInteger(LastI);
        stampCreator();
        if (TField *changer = FindField(u"X_F6"))
            changer->SetValue(_FromBufInsert ? Variant(0) : Variant());
        if (TField *changed = FindField(u"X_F6DataCzas"))
            changed->Clear();
        if (_FromBufInsert || !sqlDialect().can.masterKeyAtPost) // a copy may be for another master
            takeMasterKey();
        TADOQuery::DoOnNewRecord();
    }
    if (mainFastLookup)
        fillLookupsOfNewRow();
    DefUserFields();
    CalcUserFields(newRecordFields);
    DoUserTriggers(newRecordTrigger);
    sendToWindow(newRecordMessage);
}

// The server has not seen the row yet, so each sub-select is asked by itself, with the key in place of the
// column.
void RADOTable::fillLookupsOfNewRow() {
    for (TField *field : Fields()) {
        if (!isSubSelect(*field))
            continue;
        // Caught for each field, so one failing lookup doesn't keep the others from being filled.
        // A missing or empty key reads as 0 and is skipped.
        try {
            if (const int key = integerOf(field->KeyFields); key > 0)
                if (const std::optional<Variant> shown = shownByLookup(field->Origin, key, _Bin))
                    field->SetValue(*shown);
        } catch (const Exception &) {
            // The name shows once the row is posted.
        }
    }
}

void RADOTable::DoAfterInsert() {
    if (FDisableEvents)
        return;
    {
        const QScopedValueRollback noCalculation(AutoCalcFields, false);
        stampCreator();
    }
    NewRecordInserted = true;
    TADOQuery::DoAfterInsert();
    CalcUserFields(afterInsertFields);
    DoUserTriggers(afterInsertTrigger);
    sendToWindow(afterInsertMessage);
}

void RADOTable::SetNewRecordInfo() {
    if (State() != TDataSetState::Insert)
        return;
    // Comes before the log entry, which takes X_F7 from the row as it then stands.
    stampCreator();
    if (logsChanges())
        CreateTableLog(loggedIde(), loggedInsert, integerOf(u"X_F7"), GetMasterIde());
}

// --- Editing

void RADOTable::DoBeforeEdit() {
    NotesOfEdit::begin(*this);
    ChangedByRule = RulesAtWork > 0;
    EntryWasLost &= ChangedByRule;
    ongoing = {};
    refuseOnGoneRow(); // before it is locked: it has no key
    if (mainDefInterface)
        throw AbortException();
    // Such an edit goes on without locks, refresh or rules, and DoAfterEdit skips its part as
    // well.
    if (UpdatingJ)
        return;
    holdLock(*this);
    for (RADOTable *table : RTL)
        holdLock(*table);
    refuseWhenRowIsGone();
    // Must follow the refresh, which may bring other keys than the row showed; lookupKeysChanged
    // compares with these.
    rememberLookupKeys();
    // Otherwise changeRefused would take a refused edit for an insert and reload the details.
    InsertState = false;
    BeforeEditJ = integerOf(u"X_J");
    if (!FDisableEvents && !FDisableEditEvents)
        startEdit();
}

void RADOTable::checkMayEdit() {
    const QString reason = reasonNotTo(editingRows, *this, [this] { return isAlienRow(); });
    if (!HighLighting && !reason.isEmpty())
        refuse(reason);
    // Only yes goes on; no and cancel both abort the edit.
    if (_BeforeEditConfirmation &&
        Confirm(u"Rozpoczynasz poprawę pozycji w oknie %1. Na pewno?"_s.arg(_OutTableName),
                buttonsYesNoCancel) != answerYes)
        throw AbortException();
}

void RADOTable::startEdit() {
    BeforeInsertIde = 0;
    checkMayEdit();
    if (!DisableSendBeforeEdit)
        sendToWindow(beforeEditMessage);
    ForceEditInMaster();
    if (!DisableBeforeEditEvent) {
        // An edit of this same table inside the handler empties ongoing in DoBeforeEdit, and the
        // rollback brings this edit's notes back. beginOwnTransaction has to stay behind this
        // block, or its beganTransaction would be lost with the rollback.
        const QScopedValueRollback keep(ongoing); // the handler may change other rows first
        TADOQuery::DoBeforeEdit();
        DoUserTriggers(beforeEditTrigger);
    }
    beginOwnTransaction();
    // Marks left from an earlier edit would otherwise count as changes of this one.
    if (DoHistory && DoLocalHistory)
        for (THistoryField &entry : HistoryFields)
            entry.Changed = false;
    if ((IlUT > 0 || IlUA > 0) && Buffer)
        Buffer->SaveRecord(); // triggers and actions compare with the row as it was
}

void RADOTable::DoAfterEdit() {
    if (UpdatingJ || FDisableEvents || FDisableEditEvents)
        return;
    NewRecordInserted = false;
    TADOQuery::DoAfterEdit();
    CalcUserFields(afterEditFields);
    DoUserTriggers(afterEditTrigger);
    sendToWindow(afterEditMessage);
    // DllHistDate still has the caller's value here, because refuseWhenRowIsGone puts it back
    // after its refresh.
    if (DoHistory && DoLocalHistory && (_LFormHandle != 0 || InAction || DllHistDate > 0))
        InsertIntoHTable();
}
