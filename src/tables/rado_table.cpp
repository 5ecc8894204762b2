#include "tables/rado_table.h"

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "platform/system/window_messages.h"
#include "tables/host_rows.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_buffer.h"
#include "tables/row_follower.h"
#include "tables/table_module.h"
#include "tables/transaction.h"
#include "tables/walk_order.h"

#include <algorithm>

using namespace MainVar;

namespace {

std::vector<RADOTable *> &livingTables() {
    static std::vector<RADOTable *> tables;
    return tables;
}

} // namespace

const std::vector<RADOTable *> &RADOTable::all() { return livingTables(); }

RADOTable::RADOTable(TComponent *owner)
    : TADOQuery(owner), NotesOfLatestEdit(std::make_shared<NotesOfEdit>()), LQ(std::make_unique<TADOQuery>()),
      walks(std::make_unique<HostWalks>()) {
    CommandTimeout = 120;
    LQ->CursorLocation = TCursorLocation::Server;
    LQ->AutoCalcFields = false;
    LQ->DisableControls();

    Parameters.BeforeAccess = [this] { letLeadersCatchUp(); }; // or they would overwrite what a rule sets
    OnFilterRecord = [this](TDataSet &DataSet, bool &Accept) { FilterRecord(DataSet, Accept); };
    OnDeleteError = [this](TDataSet &DataSet, const DatabaseError &E, TDataAction &Action) {
        DeleteError(DataSet, E, Action);
    };
    OnPostError = [this](TDataSet &DataSet, const DatabaseError &E, TDataAction &Action) {
        PostError(DataSet, E, Action);
    };
    OnEditError = [this](TDataSet &DataSet, const DatabaseError &E, TDataAction &Action) {
        EditError(DataSet, E, Action);
    };
    AroundChange = [this](const auto &change) { Connection() ? allOrNothing(change) : change(); };
    livingTables().push_back(this);
}

RADOTable::~RADOTable() {
    beginDestruction();
    Close();
    std::erase(livingTables(), this);
    // Whatever list the table stands in, its own master's or one that it was once linked to: no later scroll
    // or lock may reach it.
    for (RADOTable *table : livingTables()) {
        std::erase_if(table->MasterDetail,
                      [this](const TMasterDetail &entry) { return entry.DTable == this; });
        for (auto *list : {&table->RTL, &table->steered, &table->steeredBy})
            std::erase(*list, this);
    }
}

RADOTable *RADOTable::FindTableByName(const QString &outwardName) {
    const QString name = Lib::PLUpperCase(outwardName);
    if (name.isEmpty())
        return nullptr;
    for (RADOTable *table : tablesOfAllModules())
        if (Lib::PLUpperCase(table->_OutTableName) == name)
            return table;
    return nullptr;
}

// --- Event switches

void RADOTable::SetDisableEvents(bool Value) {
    SetDisableEventsNoCalc(Value);
    FEnableCalcFields = !Value;
}

void RADOTable::SetDisableEventsNoCalc(bool Value) {
    FDisableEvents = FDisableEditEvents = FDisablePostEvents = Value;
}

bool RADOTable::GetDisableEvents() {
    const bool before = FDisableEvents;
    SetDisableEvents(true);
    return before;
}

void RADOTable::SendMessage(int FormHandle, int MessageID, int param1, int param2) {
    MessageError = false;
    sendWindowMessage(FormHandle, MessageID, param1, param2);
    if (MessageError)
        throw AbortException();
}

void RADOTable::sendToWindow(int MessageID) {
    if (_LFormHandle != 0)
        SendMessage(_LFormHandle, MessageID);
}

// --- Transactions

void RADOTable::SetTrans(tsOps TransMode) {
    if (BatchDetails)
        return endBatchOfDetails(TransMode);
    if (rado::joinsTransaction(_Bin, TransMode))
        return;
    if (!sqlDialect().can.editTransactions)
        return;
    TADOConnection *connection = _Bin ? mainBinConnection : mainDaneXConnection;
    int &count = _Bin ? BinTransCount : DaneXTransCount;
    if (!connection || connection->InTransaction() == (TransMode == tsOps::tsBegin))
        return;
    if (TransMode == tsOps::tsBegin) {
        connection->BeginTrans();
        ++count;
        return;
    }
    TransMode == tsOps::tsCommit ? connection->CommitTrans() : connection->RollbackTrans();
    count = std::max(count - 1, 0);
}

// Details that keep their changes back write or drop them with the master's row; the connection stays out of
// it.
void RADOTable::endBatchOfDetails(tsOps TransMode) {
    const TField *ide = FindField(u"X_I");
    if (TransMode == tsOps::tsBegin || !ide || ide->AsInteger() == 0)
        return;
    for (const TMasterDetail &detail : MasterDetail)
        TransMode == tsOps::tsCommit ? detail.DTable->UpdateBatch() : detail.DTable->CancelBatch();
}
