// Deleting rows, and keeping those that others refer to.

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"
#include "tables/references.h"
#include "tables/row_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/silent_refusal.h"
#include "tables/steps_left_behind.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

constexpr QStringView massDeleteQuestions[] = {
    u"Usuwasz WSZYSTKIE podświetlone pozycje. Kontynuować?",
    u"Usuwasz BEZPOWROTNIE WSZYSTKIE podświetlone pozycje. Kontynuować?",
    u"USUWASZ BEZPOWROTNIE WSZYSTKIE PODŚWIETLONE POZYCJE. Kontynuować?",
};

// Users' triggers and mails tell of the row when another one is current already.
std::unique_ptr<ado::Recordset> rowToDelete; // until its table hears that it is gone

// The current row alone, as it is stored.
std::unique_ptr<ado::Recordset> copyOfRow(const ado::Recordset &rows) {
    auto copy = std::make_unique<ado::Recordset>(rows.columns());
    copy->addNew();
    for (int column = 0; column < int(rows.columns().size()); ++column)
        copy->setValue(column, rows.valueIn(rows.bookmark(), column));
    copy->update();
    return copy;
}

} // namespace

// --- One row

// A step that fails once the row has gone brings it back. It stays the current one: else whoever tries again
// would delete its neighbour.
void RADOTable::Delete() {
    const QByteArray position = Active() && State() != TDataSetState::Insert ? GetBookmark() : QByteArray();
    try {
        TADOQuery::Delete();
    } catch (...) {
        succeeds([&] {
            if (Active() && !Editing() && keyAt(positionWithoutReading()) != keyAt(position))
                owesRows ? returnWithoutReading(position) : void(goToPosition(position));
        });
        throw;
    }
}

void RADOTable::DoBeforeDelete() {
    DeletingAborted = false;
    ChangedByRule = false; // the row may be one that users protect
    refuseInLostTransaction();
    refuseWhenRowIsGone();
    CheckLock(0, false);
    for (RADOTable *table : RTL)
        table->CheckLock(0, false);
    if (FDisableEvents || NoRecords())
        return;

    BeforeDeleteIde = loggedIde();
    deletedKey = currentIde();
    deletedCreator = integerOf(u"X_F7");
    const QString reason = reasonNotTo(deletingRows, *this, [this] { return isAlienRow(); });
    if (!reason.isEmpty())
        refuse(reason);
    refuseWhenReferredTo();

    DoMasterDetail(false, true);
    sendToWindow(beforeDeleteMessage);
    ForceEditInMaster();
    DeletedIde = BeforeDeleteIde;
    DoUserTriggers(beforeDeleteTrigger);
    TADOQuery::DoBeforeDelete();
    rowToDelete = IlUT > 0 || IlUA > 0 ? copyOfRow(*Recordset()) : nullptr;
    refuseInLostTransaction(); // a user's trigger may have ended it
}

void RADOTable::refuseWhenReferredTo() {
    const References references = NoRI ? References() : referencesTo(*this);
    if (references.count == 0)
        return;
    const QString details = referredRowText(references);
    if (!SilentRI)
        DetailErrorMsg(u"Tej pozycji nie można usunąć."_s, details);
    DeletingAborted = true;
    if (IsFormActive) {
        sendToWindow(changeEndedMessage);
        sendToWindow(deleteRefusedMessage);
    }
    abortSilently(details);
}

void RADOTable::DoAfterDelete() {
    for (const HeldLock &lock : std::exchange(ongoing, {}).locks) // the row went while it was edited
        if (lock.table)
            lock.table->ReleaseLock(lock.key);
    SetRef(true);
    if (FDisableEvents)
        return;
    auto row = std::exchange(rowToDelete, nullptr);
    // The handler may delete further rows.
    const int ide = BeforeDeleteIde, key = deletedKey, creator = deletedCreator;
    TADOQuery::DoAfterDelete();
    DeletedIde = ide;
    deletedKey = key;
    {
        const Finally current([this] { deletedRow.reset(); });
        const QScopedValueRollback protects(ChangedByRule, false); // though the handler has changed others
        deletedRow = std::move(row);
        DoUserTriggers(afterDeleteTrigger);
        DoUserActions(afterDeleteActions, 0, 0);
    }
    if (FindField(u"X_I") && FindField(u"X_P")) {
        try {
            changeUncounted(
                commonDatabase,
                u"DELETE FROM HIGHLIGHTS WHERE [X_TABLENAME]=:Name AND [X_IREC]=:Key AND [X_FIRMIDE]=:Firm AND [X_USERIDE]=:User"_s,
                {{u"Name"_s, Name}, {u"Key"_s, key}, {u"Firm"_s, firmOf(_Bin)}, {u"User"_s, mainUserIde}});
        } catch (const DatabaseError &) {
            // A mark without its row selects nothing.
        }
    }
    tellFormOfEnd(afterDeleteMessage);
    if (logsChanges())
        CreateTableLog(ide, loggedDelete, creator, GetMasterIde());
}

// --- Who refers to whom

bool RADOTable::GetRIDetails(int &n, QString &_s) {
    if (NoRI)
        return false;
    const References references = referencesTo(*this);
    n = references.count;
    _s = references.columns.join(u"\r\n"_s);
    return n > 0;
}

void RADOTable::AddRI(const QString &_DetailField, const QString &_MasterField, RADOTable &_MasterT) {
    // The outward name alone doesn't tell auxiliary tables apart: they have none.
    const auto isSame = [&](const TRIDetail &detail) {
        return detail.DisplayName == _OutTableName && detail.DetailField == _DetailField &&
               detail.TableName.compare(TableName, Qt::CaseInsensitive) == 0;
    };
    if (auto &list = _MasterT.ListOfRIDetails; std::ranges::none_of(list, isSame))
        list.push_back(
            {_OutTableName, TableName, _DetailField, _MasterField, PFilter, _Bin ? u"Bin"_s : QString()});
}

void RADOTable::DelRI(const QString &OutTableName, const QString &_DetailField) {
    const auto found = std::ranges::find_if(ListOfRIDetails, [&](const TRIDetail &detail) {
        return detail.DisplayName == OutTableName && detail.DetailField == _DetailField;
    });
    if (found != ListOfRIDetails.end())
        ListOfRIDetails.erase(found);
}

// --- Many rows

bool RADOTable::DeleteRecords() {
    constexpr QStringView hint = u"WITH (NOLOCK)";
    QString rows = fromPart(LQuery);
    if (const qsizetype place = rows.indexOf(hint); place >= 0)
        rows.remove(place, hint.size());
    if (!succeeds([&] { derivedQuery(u"DELETE "_s + rows, sqlConnection(_Bin)).ExecSQL(); }))
        return false;
    if (Active())
        Requery();
    return true;
}

void RADOTable::EmptyTable() {
    _ExecSQL(u"DELETE FROM "_s + rado::nameInSql(*this));
    if (Active())
        Requery();
}

bool RADOTable::Empty() {
    if (!Active())
        return true;
    const QScopedValueRollback noQuestion(_BeforeDeleteConfirmation, false);
    const QScopedValueRollback noScrollEvents(FDisableScrollEvents, true);
    DisableLForm();
    const Finally window([this] { EnableLForm(); });
    DeletingAborted = false;
    try {
        for (Last(); !IsEmpty();)
            Delete();
    } catch (const AbortException &) {
        if (!DeletingAborted)
            throw;
    }
    return !DeletingAborted;
}

void RADOTable::DeleteAllSelectedRecords() {
    for (const QStringView question : massDeleteQuestions)
        if (Confirm(question.toString(), buttonsYesNo) != answerYes)
            return;
    int deleted = 0;
    {
        const int window = _LFormHandle; // it hears of the beginning, though of no single row
        DisableLFormBM();
        const Finally end([this] {
            EnableLFormBM();
            sendToWindow(deletedSelectedMessage);
            sendToWindow(afterDeletingSelectedMessage);
        });
        const QScopedValueRollback noQuestion(_BeforeDeleteConfirmation, false);
        const QScopedValueRollback deleting(DeletingAllSelectedRecords, true);
        SendMessage(window, deletingSelectedMessage);
        const int selected = _SelectedRecordCount();
        Last();
        BeginStripe(2, selected, true, prgBreakEnable, u"Usuwanie"_s, u"Usuwanie podświetlonych pozycji"_s);
        const Finally stripe([this] { EndStripe(); });
        deleted = deleteSelectedRows();
    }
    InfoMsg(u"OK. Usunięto %1 %2"_s.arg(QString::number(deleted), SetKoncowka_e(u"pozycja"_s, deleted)), {});
}

// From the current row back to the first.
int RADOTable::deleteSelectedRows() {
    int deleted = 0;
    while (!Bof()) {
        if (!SelectedRecord()) {
            Prior();
            continue;
        }
        if (GoStripe({}))
            break;
        const int place = RecNo();
        deleteOrMark();
        ++deleted;
        if (!IsEmpty()) { // back from wherever a handler's requery went
            SetRecNo(std::min(place, TADOQuery::RecordCount()));
            Resync();
        }
    }
    return deleted;
}

void rado::leaveDeletedRow(RADOTable &table) {
    ado::Recordset &rows = *table.Recordset();
    if (!rows.isBeside())
        return;
    rows.moveTo(rows.row());
    table.Resync();
    table.ForceScroll();
}

// Some modules only mark a row as deleted and abort: a row that has left the table is deleted all the same.
void RADOTable::deleteOrMark() {
    const Variant key = currentKey();
    try {
        Delete();
    } catch (const AbortException &) {
        if (DeletingAborted || key.isNull())
            throw;
        _Requery(false, true, false);
        if (!TADOQuery::Lookup(PrimaryKeyField, key, PrimaryKeyField).isNull())
            throw;
        leaveDeletedRow(*this);
    }
}
