// Moving among the rows and changing them.

#include "platform/dataset/data_source.h"
#include "platform/dataset/dataset.h"
#include "platform/dataset/entered_values.h"
#include "platform/system/finally.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

void TDataSet::checkActive() const {
    CatchUp();
    if (!Active())
        throw DatabaseError(u"%1: Cannot perform this operation on a closed dataset"_s.arg(Name));
}

void TDataSet::checkEditing() const {
    if (!Editing())
        throw DatabaseError(u"%1: Dataset not in edit or insert mode"_s.arg(Name));
}

// --- Moving

bool TDataSet::stepToAccepted(int direction) {
    const auto start = recordset->hasRow() ? std::optional(recordset->bookmark()) : std::nullopt;
    while (step(direction))
        if (isAccepted())
            return true;
    if (start)
        recordset->moveToBookmark(*start);
    return false;
}

void TDataSet::settle() {
    if (recordset->isBeside())
        empty = recordset->isOnGoneRow() && recordset->rowCount() == 0;
    else
        empty = !recordset->hasRow() || (!isAccepted() && !stepToAccepted(1) && !stepToAccepted(-1));
    atBegin = atEnd = empty;
}

void TDataSet::showRow(TDataChange change) {
    calculate();
    tell(change);
}

void TDataSet::Resync() {
    checkActive();
    settle();
    showRow(TDataChange::Moved);
}

ado::Recordset *TDataSet::Recordset() const {
    CatchUp();
    return recordset.get();
}

bool TDataSet::Bof() const {
    CatchUp();
    return atBegin;
}

bool TDataSet::Eof() const {
    CatchUp();
    return atEnd;
}

bool TDataSet::IsEmpty() const {
    CatchUp();
    return empty && state != TDataSetState::Insert;
}

bool TDataSet::IsOnGoneRow() const { return Recordset() && recordset->isOnGoneRow(); }

void TDataSet::leaveRow() {
    checkActive();
    leavingRow(false);
    CheckBrowseMode();
}

void TDataSet::First() {
    leaveRow();
    goTo(0, TDataChange::Moved);
}

void TDataSet::goTo(qsizetype row, TDataChange change) {
    DoBeforeScroll();
    checkActive();
    recordset->moveTo(row);
    arrive(change);
}

void TDataSet::arrive(TDataChange change) {
    settle();
    atBegin |= recordset->row() == 0;
    showRow(change);
    DoAfterScroll();
}

void TDataSet::Last() {
    leaveRow();
    DoBeforeScroll();
    checkActive();
    recordset->moveTo(recordset->rowCount() - 1);
    settle();
    atEnd = true;
    showRow(TDataChange::Moved);
    DoAfterScroll();
}

int TDataSet::MoveBy(int distance) {
    leaveRow();
    DoBeforeScroll();
    CatchUp();
    const int direction = distance > 0 ? 1 : -1;
    if (distance == 0 || hasEnded(direction))
        return 0;
    atBegin = atEnd = false;
    int moved = 0;
    while (moved != distance && stepToAccepted(direction))
        moved += direction;
    if (moved != distance)
        (distance > 0 ? atEnd : atBegin) = true;
    if (!recordset->hasRow()) // the last row was one that no longer passed the filter
        settle();
    showRow(TDataChange::Moved);
    DoAfterScroll();
    return moved;
}

int TDataSet::RecordCount() const { return Recordset() ? int(recordset->rowCount()) : 0; }

int TDataSet::RecNo() const {
    const bool onRow = Recordset() && !empty && state != TDataSetState::Insert && !recordset->isBeside();
    return onRow ? int(recordset->row()) + 1 : -1;
}

void TDataSet::SetRecNo(int number) {
    leaveRow();
    if (number == RecNo())
        return;
    DoBeforeScroll();
    checkActive();
    recordset->moveTo(number - 1);
    Resync();
    DoAfterScroll();
}

TBookmark TDataSet::Bookmark() const {
    return Recordset() && !empty && recordset->hasRow() ? TBookmark{readings, recordset->bookmark()}
                                                        : TBookmark();
}

bool TDataSet::GotoBookmark(TBookmark bookmark) {
    leaveRow();
    const auto isShown = [&] { return Recordset() && bookmark.reading == readings && Shows(bookmark.row); };
    if (!isShown())
        return false;
    DoBeforeScroll();
    if (!isShown()) // the handler read the rows again
        return false;
    recordset->moveToBookmark(bookmark.row);
    Resync();
    DoAfterScroll();
    return true;
}

// --- Changing

void TDataSet::CheckBrowseMode() {
    checkActive();
    if (Editing() && !RefusalToLeave.isEmpty())
        throw Exception(RefusalToLeave);
    askToLeave();
    if (Editing())
        takeTyped();
    if (Editing())
        modified ? Post() : Cancel();
    checkActive(); // any handler may close the dataset
}

void TDataSet::Insert() {
    leaveRow();
    if (!canModify())
        throw DatabaseError(u"%1: Cannot modify a read-only dataset"_s.arg(Name));
    const QScopedValueRollback busy(inOwnStep, true);
    try {
        DoBeforeInsert();
        DoBeforeScroll();
        checkActive();
        recordset->addNew();
        setState(TDataSetState::Insert);
        calculate();
        DoOnNewRecord();
    } catch (...) {
        if (state == TDataSetState::Insert) {
            recordset->cancelUpdate();
            setState(TDataSetState::Browse);
            showRow(TDataChange::Moved);
        }
        changeRefused();
        throw;
    }
    modified = false; // an untouched new row goes when it is left
    showRow(TDataChange::Moved);
    DoAfterInsert();
    DoAfterScroll();
}

// The place of a new row follows from the order of the rows.
void TDataSet::Append() { Insert(); }

void TDataSet::Edit() {
    checkActive();
    if (Editing())
        return;
    if (IsEmpty() && !recordset->isOnGoneRow())
        return Insert();
    CheckBrowseMode();
    if (!canModify())
        throw DatabaseError(u"%1: Cannot modify a read-only dataset"_s.arg(Name));
    const QScopedValueRollback busy(inOwnStep, true);
    try {
        DoBeforeEdit();
        CatchUp();
        attempt(OnEditError, [this] {
            if (empty || !recordset->hasRow())
                throw DatabaseError(u"Bieżący wiersz został usunięty."_s);
        });
    } catch (...) {
        changeRefused();
        throw;
    }
    setState(TDataSetState::Edit);
    showRow(TDataChange::Row);
    DoAfterEdit();
}

// Runs an operation until it succeeds or the handler gives it up.
void TDataSet::attempt(const TDataSetErrorEvent &onError, const std::function<void()> &operation) {
    for (;;) {
        try {
            return operation();
        } catch (const DatabaseError &error) {
            TDataAction action = TDataAction::Fail;
            if (onError)
                onError(*this, error, action);
            if (action == TDataAction::Fail)
                throw;
            if (action == TDataAction::Abort)
                throw AbortException();
        }
    }
}

void TDataSet::checkRequiredFields() const {
    for (const TField *field : fields)
        if (field->Required && !field->ReadOnly && field->FieldKind == TFieldKind::Data && field->IsNull())
            throw DatabaseError(u"Field '%1' must have a value"_s.arg(field->DisplayLabel()));
}

void TDataSet::Post() {
    checkActive();
    checkEditing();
    takeTyped(); // a text that its field refuses stays in its window
    const Finally shown([this] {
        if (Editing()) // refused, and as it was entered
            showRow(TDataChange::Row);
    });
    runChange([this] { post(); });
}

void TDataSet::post() {
    const QScopedValueRollback busy(inOwnStep, true);
    const EnteredValues entered(*recordset);
    try {
        const int postsBefore = posts;
        askToLeave();
        if (!Editing() && posts != postsBefore)
            return; // a rule of a detail, which goes first, has posted this row with all that was entered
        DoBeforePost();
        if (!Editing())
            return; // the handler gave the row up
        attempt(OnPostError, [this] {
            checkRequiredFields();
            const auto write = [this] { recordset->update(); };
            AroundWrite ? AroundWrite(write) : write();
        });
        ++posts;
    } catch (...) {
        // What the handlers have changed in the row goes with what they have written elsewhere: one that was
        // split would keep only its first part, and a link would lead to a row that has gone.
        if (Editing())
            entered.putBack(*recordset, state == TDataSetState::Insert);
        throw;
    }
    empty = atBegin = atEnd = false;
    setState(TDataSetState::Browse);
    showRow(TDataChange::Row);
    DoAfterPost();
}

void TDataSet::Cancel() {
    if (State() == TDataSetState::Browse)
        return;
    checkActive();
    if (!Editing())
        return;
    const QScopedValueRollback busy(inOwnStep, true);
    if (state == TDataSetState::Insert)
        leavingRow(true);
    askToLeave();
    DoBeforeCancel();
    const bool wasNew = state == TDataSetState::Insert;
    if (wasNew)
        DoBeforeScroll();
    if (!Active())
        return; // the changes went with the rows
    recordset->cancelUpdate();
    setState(TDataSetState::Browse);
    showRow(wasNew ? TDataChange::Moved : TDataChange::Row);
    DoAfterCancel();
    if (wasNew)
        DoAfterScroll();
}

void TDataSet::Delete() {
    checkActive();
    if (state == TDataSetState::Insert)
        return Cancel();
    if (empty)
        throw DatabaseError(u"%1: Cannot perform this operation on an empty dataset"_s.arg(Name));
    if (!canModify())
        throw DatabaseError(u"%1: Cannot modify a read-only dataset"_s.arg(Name));
    runChange([this] { deleteRow(); });
}

void TDataSet::deleteRow() {
    leavingRow(false);
    askToLeave();
    DoBeforeDelete();
    DoBeforeScroll();
    attempt(OnDeleteError, [this] {
        checkActive();
        recordset->deleteRow();
    });
    recordset->cancelUpdate(); // of a row deleted while it was edited
    setState(TDataSetState::Browse);
    Resync();
    DoAfterDelete();
    DoAfterScroll();
}

// --- Reading again

std::unique_ptr<ado::Recordset> TDataSet::reread() {
    auto rows = readRows();
    if (!rows)
        return {};
    if (recordset)
        rows->setSort(recordset->sort());
    if (filtered)
        rows->setFilter(filterText);
    if (!recordset || recordset->columns() != rows->columns())
        bindFields();
    std::swap(recordset, rows);
    countReading();
    return rows;
}

void TDataSet::countReading() {
    ++readings;
    rowsReplaced();
}

void TDataSet::Requery() {
    CheckBrowseMode();
    reread();
    goTo(0, TDataChange::Reread);
}

void TDataSet::requeryKeeping(const QString &keyField) {
    CheckBrowseMode();
    const TField *field = FindField(keyField);
    const int column = field ? field->column : -1;
    const auto gone = column >= 0 && recordset->isOnGoneRow() ? recordset->currentKey() : std::nullopt;
    requeryAt(keyField, gone ? Variant(*gone) : column < 0 || empty ? Variant() : recordset->value(column));
}

void TDataSet::requeryAt(const QString &keyField, const Variant &key) {
    const std::unique_ptr<ado::Recordset> former = reread();
    ado::RowFilter sameRow;
    if (!key.isNull())
        recordset->require(sameRow, FieldByName(keyField).column, key);
    if (key.isNull() || !(recordset->find(sameRow) ? isAccepted() : keepRow(key, former.get())))
        return goTo(0, TDataChange::Reread);
    DoBeforeScroll();
    checkActive();
    arrive(TDataChange::Reread);
}

void TDataSet::Refresh() {
    CheckBrowseMode();
    DoBeforeRefresh();
    checkActive();
    const qsizetype row = recordset->row();
    std::vector<std::pair<int, Variant>> key;
    for (int column = 0; !empty && column < int(recordset->columns().size()); ++column)
        if (recordset->columns()[size_t(column)].key)
            key.emplace_back(column, recordset->value(column));
    reread();
    ado::RowFilter sameRow;
    for (const auto &[column, value] : key)
        recordset->require(sameRow, column, value);
    if (key.empty() || !recordset->find(sameRow))
        recordset->moveTo(row);
    settle();
    showRow(TDataChange::Reread);
    DoAfterRefresh();
}
