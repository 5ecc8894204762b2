// A detail is read when somebody looks at it. An employee has some hundred tables below him, and whoever
// walks the employees looks at few of them.
//
// A move of the master only puts its value into the detail's parameter. The detail then owes its rows, and
// all below it wait with it. The first look lets the leaders catch up (the master, and tables whose handlers
// steer this one) and then reads. Where the moment of reading could be noticed, it is done at once.

#include "platform/system/window_messages.h"
#include "tables/rado_table.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Saved in place of the key of a first row that has not been read.
const QByteArray unreadFirstRow = "\n"_ba;

bool followsMaster(const TMasterDetail &entry) { return !entry.DetailClosed && entry.DTable->Active(); }

} // namespace

void RADOTable::Steer(RADOTable &Other) {
    steered.push_back(&Other);
    Other.steeredBy.push_back(this);
}

// --- Whether it may wait

bool RADOTable::isWatched() const {
    if (State() != TDataSetState::Browse || _LFormHandle != 0 || InMemory)
        return true;
    bool handlers = BeforeScroll || AfterScroll || OnRecordsetChangeComplete;
    qsizetype links = 0;
    for (const TDataSource *source : sources()) {
        handlers |= bool(source->OnDataChange);
        links += source->LinkCount();
    }
    // Whoever else hangs on a data source, a control or a plain query, doesn't know how to wait.
    const auto isLinked = [](const TMasterDetail &entry) { return entry.DTable->DataSource() != nullptr; };
    return (handlers && (!HandlersWait || anyWindowExists())) ||
           links > std::ranges::count_if(MasterDetail, isLinked);
}

RADOTable::Urgency RADOTable::urgency() const {
    const auto isBusy = [](const RADOTable *table) { return table->Active() && table->isWatched(); };
    if (isWatched() || std::ranges::any_of(steered, isBusy))
        return Urgency::seen;
    Urgency greatest = Urgency::none;
    for (const TMasterDetail &entry : MasterDetail) {
        const RADOTable &detail = *entry.DTable;
        if (!detail.FMasterSource || detail.FMasterSource->DataSet() != this)
            return Urgency::seen; // it has another master by now, and would not ask this one to catch up
        if (followsMaster(entry))
            greatest = std::max(greatest, detail.urgency());
        else if (!detail.Active() && !DisableAfterOpenEvent)
            greatest = std::max(greatest, Urgency::closedDetails);
    }
    return greatest;
}

// --- The master has moved

void RADOTable::followOrWait(bool otherMaster, const std::function<void()> &read) {
    const RADOTable *master = owesRows ? MasterTable() : nullptr;
    if (master && master->catchingUp)
        return; // it waits for this very move
    const Urgency need = FMasterSource ? urgency() : Urgency::seen;
    if (need == Urgency::none) {
        const bool keepsRow = !otherMaster && !NoIdeField && !hasBeenWalkedOver();
        if (keepsRow && !owesRows)
            owedPosition = positionWithoutReading();
        else if (!keepsRow)
            owedPosition.clear();
        return oweRows(otherMaster);
    }
    if (otherMaster)
        owedPosition.clear();
    read();
    if (need == Urgency::closedDetails)
        openDetails();
}

// A move opens closed details, a look doesn't. Under a table without rows they would stay closed, and it
// would be read at every move.
void RADOTable::openDetails() {
    DoMasterDetail(false, true);
    for (size_t i = 0; i < MasterDetail.size() && !DisableMasterDetail; ++i)
        if (RADOTable &detail = *MasterDetail[i].DTable;
            followsMaster(MasterDetail[i]) && detail.urgency() == Urgency::closedDetails)
            detail.openDetails();
}

// Those of the same row keep theirs. Whether it is the same shows when this table is read.
void RADOTable::oweRows(bool otherMaster) {
    waiting = owesRows = true;
    DllHistDate = 0; // the scroll is now; a date that is given later outlives the reading
    if (otherMaster) // even if it comes back to the same row, that is a move for its details
        LastMasterIde = -1;
    for (RADOTable *table : steered)
        table->startWaiting();
    for (const TMasterDetail &entry : MasterDetail) {
        if (!followsMaster(entry))
            continue;
        if (!otherMaster) {
            entry.DTable->startWaiting();
        } else {
            entry.DTable->owedPosition.resize(0);
            entry.DTable->oweRows(otherMaster);
        }
    }
}

void RADOTable::ReadLater() {
    const QByteArray position = positionWithoutReading();
    oweRows(false);
    returnWithoutReading(position);
}

void RADOTable::startWaiting() {
    if (std::exchange(waiting, true))
        return;
    for (RADOTable *table : steered)
        table->startWaiting();
    for (const TMasterDetail &entry : MasterDetail)
        if (followsMaster(entry))
            entry.DTable->startWaiting();
}

// --- Somebody looks

void RADOTable::letLeadersCatchUp() const {
    if (const TDataSet *master = FMasterSource ? FMasterSource->DataSet() : nullptr)
        master->CatchUp();
    for (const RADOTable *leader : steeredBy)
        leader->CatchUp();
}

// As it would have gone at the move: by the value noted then, as the master may have moved on while detached;
// whatever was switched off since; and unheard by windows that came since.
void RADOTable::catchUp() {
    letLeadersCatchUp();
    if (const auto step = std::exchange(putOff, nullptr)) {
        waiting = owesRows;
        step();
    }
    if (!owesRows) {
        waiting = false;
        return;
    }
    const WindowsDeaf unheard;
    const QScopedValueRollback window(_LFormHandle, 0);
    const QScopedValueRollback historyDate(DllHistDate);
    const QScopedValueRollback late(catchingUp, true), noted(keepsParameters, true),
        events(FDisableEvents, false), scrollEvents(FDisableScrollEvents, false),
        afterScroll(DisableAfterScroll, false), details(DisableMasterDetail, false);
    // Whether others have written tells who has taken a row away to which it is to return.
    const int seenBefore = LastRef;
    if (!owedPosition.isEmpty() && !InMemory)
        CheckRef();
    try {
        readOwedRows();
    } catch (...) {
        LastRef = seenBefore;
        throw;
    }
}

// That read takes the place of the owed one, unless those who wait for this table might not hear of it.
void RADOTable::prepareOwnRead() {
    letLeadersCatchUp();
    if (!steered.empty() || (!MasterDetail.empty() && (ControlsDisabled() || DisableMasterDetail)))
        CatchUp();
}

void RADOTable::readOwedRows() {
    const QByteArray position = std::exchange(owedPosition, {});
    waiting = owesRows = false;
    if (position.isEmpty()) // a host who walked these rows before, under the same master, begins again
        walks = std::make_unique<HostWalks>();
    try {
        requeryAt(positionFieldName(), keyAt(position));
    } catch (...) { // another master's rows must not show
        if (Active()) {
            owedPosition = position;
            waiting = owesRows = true;
        }
        throw;
    }
    if (position.isEmpty())
        firstPosition = GetBookmark();
}

// The details never got the value of the row that they wait for. They show nothing rather than the rows of
// the one before.
void RADOTable::forgetWaiting() {
    if (!FReopening) { // a host may open the table anew during his walk, and come back to his row
        walks->leave();
        walks->outlastRows();
    }
    putOff = nullptr;
    waiting = false;
    owedPosition.clear();
    if (!std::exchange(owesRows, false))
        return;
    for (const TMasterDetail &entry : MasterDetail) {
        if (!entry.DetailClosed)
            entry.DTable->ForgetMasterRow();
        if (followsMaster(entry))
            entry.DTable->oweRows(true);
    }
}

// --- Saving positions wakes nobody

void RADOTable::runWhatWasPutOff() {
    for (const RADOTable *table = this; table; table = table->MasterTable())
        if (table->putOff)
            table->CatchUp();
}

QByteArray RADOTable::positionWithoutReading() {
    runWhatWasPutOff();
    if (owesRows)
        return owedPosition.isEmpty() && FindField(positionFieldName()) ? unreadFirstRow : owedPosition;
    const QScopedValueRollback asItIs(waiting, false);
    return GetBookmark();
}

void RADOTable::returnWithoutReading(const QByteArray &Position) {
    if (Position.isEmpty())
        return;
    runWhatWasPutOff();
    if (owesRows)
        owedPosition = Position == unreadFirstRow ? QByteArray() : Position;
    else if (const QByteArray &wanted = Position == unreadFirstRow ? firstPosition : Position;
             wanted != positionWithoutReading())
        returnTo(wanted);
}
