// Giving up an insert or an edit, and closing.

#include "foundation/edition.h"
#include "foundation/lib_text.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "tables/details_of_edit.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_edit_support.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace rado;

namespace {

void dropClientFilter(TDataSet &table) {
    try {
        table.SetFiltered(false);
    } catch (const Exception &) {
        // The table closes all the same.
    }
    // Outside the try, so the filter text is emptied even when switching the filter off has
    // failed.
    table.SetFilter(QString());
}

} // namespace

// True means that the ordinary cancel went through. False means that it threw, even if the silent
// second attempt then ended the edit; an exception from that second attempt reaches the caller.
bool rado::cancelSurely(RADOTable &table) {
    try {
        table.Cancel();
        return true;
    } catch (const Exception &) {
        // The first attempt may have failed after the edit had ended, and then there is nothing
        // left to cancel. With events off, DoBeforeCancel asks nothing and leaves the details
        // alone, and DoAfterCancel does not roll back.
        if (table.Editing()) {
            const auto off = eventsOff(table);
            table.SetDisableEvents(true);
            table.Cancel();
        }
        return false;
    }
}

void rado::giveUpSurely(RADOTable &table) {
    const TField *key = table.FindField(u"X_I");
    // Noted before the cancel, which ends the insert state and may take the row with its key away.
    const EndedEdit edit = {key ? key->AsInteger() : 0, notesOfEdit(table),
                            table.State() == TDataSetState::Insert};
    const QScopedValueRollback unasked(table._BeforeCancelConfirmation, false);
    // A silent cancel has skipped the work on the details, so it is made up for here. Without a
    // key there is no row to find them by.
    if (!cancelSurely(table) && edit.key != 0)
        giveUpDetails(table, edit);
}

void rado::readAgain(RADOTable &table) {
    try {
        table._Requery(false, true, true);
    } catch (const Exception &) {
        table.ReadLater();
    }
}

void RADOTable::DoBeforeCancel() {
    if (!FDisableEvents) {
        if (_BeforeCancelConfirmation) {
            QString question = State() == TDataSetState::Insert ? u"Zrezygnować z nowej pozycji"_s
                                                                : u"Zrezygnować ze zmian"_s;
            if (!_OutTableName.isEmpty())
                question += u" w oknie "_s + Lib::PLUpperCase(_OutTableName);
            const int answer = Confirm(question + u'?', buttonsYesNoCancel);
            // No and Cancel both keep the edit. The exception leaves before any detail is
            // cancelled or deleted, so the user can go on as before.
            if (answer == answerCancel || answer == answerNo)
                throw AbortException();
        }
        if (transactsItself())
            CancelMasterDetail();
        TADOQuery::DoBeforeCancel();
        if (State() == TDataSetState::Insert)
            deleteDetailsOfNewRow(*this);
        sendToWindow(beforeCancelMessage);
        // DoAfterCancel takes this back.
        DisableScrollSetTrans = true;
    }
    // Also done when events are off.
    dropHistoryOfEdit(*this);
}

void RADOTable::DoAfterCancel() {
    const NotesOfEdit::End noted(*this);
    DllHistDate = 0;
    lostTexts.clear();
    FailedMove.clear();
    DisableScrollSetTrans = false;
    const bool rollsBack = !FDisableEvents && transactsItself();
    if (rollsBack) // first: it would bring released locks back
        SetTrans(tsOps::tsRollBack);
    releaseLocks();
    {
        // The exchange empties all that was noted of the edit, held locks included, so
        // releaseLocks has to come first. The filter returns at the end of this block, on the
        // early return and after an exception as well, and thus before the search for the old row
        // below.
        const Finally filter([this, dropped = std::exchange(ongoing, {}).droppedFilter] {
            if (dropped)
                restoreDroppedFilter();
        });
        if (FDisableEvents)
            return;
        _FromBufInsert = false;
        // The rollback has undone changes to the details in the database, so their rows are read
        // again.
        if (rollsBack)
            RequeryMasterDetail();
        {
            const QScopedValueRollback keep(InsertState);
            TADOQuery::DoAfterCancel();
            tellFormOfEnd(afterCancelMessage);
        }
    }
    // Back to the row that was current before the insert. Its details are restored only if that
    // row is found; 0 means that none was noted.
    if (BeforeInsertIde != 0 && FindField(u"X_I") && Locate(u"X_I"_s, BeforeInsertIde))
        if (const auto &details = noteOfEdit<DetailsBeforeInsert>(*this).rows)
            details->restore();
    for (size_t i = 0; DoHistory && DoLocalHistory && i < HistoryFields.size(); ++i)
        if (std::exchange(HistoryFields[i].Changed, false))
            writeBackHistoryValue(HistoryFields[i]);
}

// --- Closing, calculating

void RADOTable::DoBeforeClose() {
    if (!FDisableEvents) {
        // A reopening is no real close, so the edition's hook is not called for it.
        if (edition().tableCloses && !FReopening && !FCFilterReopening && !Waits())
            edition().tableCloses(*this);
        if (!Editing() && !Waits()) // it would post the half-done row, or read; then it goes after the rows
            dropClientFilter(*this);
        TADOQuery::DoBeforeClose();
        sendToWindow(beforeCloseMessage);
    }
    if (!Editing())
        return;
    // The change goes with the rows, and no cancel follows that would give back what it took.
    if (std::exchange(ongoing.droppedFilter, false)) // only its level: filtering would post the row
        FilterLevel = std::max(FilterLevel - 1, 0);
    // Runs when the method is left, after the history is dropped and even if that throws.
    const Finally rest([this] { changeRefused(); });
    dropHistoryOfEdit(*this);
}

void RADOTable::DoAfterClose() {
    if (FDisableEvents)
        return;
    // Catches the filter that DoBeforeClose had to leave alone during an edit or a wait.
    dropClientFilter(*this);
    if (!FCFilterReopening)
        CVDone = false;
    if (!DisableBeforeOpenEvent) { // else the next open would not list them again
        HistoryFields.clear();
        FieldGroups.clear();
        if (!FReopening && !FCFilterReopening)
            arrSI.clear();
    }
    TADOQuery::DoAfterClose();
}

void RADOTable::DoOnCalcFields() {
    if (!FEnableCalcFields && FDisableEvents)
        return;
    // An empty table shows 1, a row with a positive record number shows that number, and any other
    // row stays blank.
    if (LpFieldCreated && edition().lpIsRecordNumber)
        FieldByName(u"Lp"_s).SetValue(NoRecords() ? Variant(1) : RecNo() > 0 ? Variant(RecNo()) : Variant());
    TADOQuery::DoOnCalcFields();
}
