// A master keeps the list of its details and brings them to its current row. So that scrolling stays fast,
// details that nobody looks at can be left behind ("closed") until they are needed.

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "tables/host_rows.h"
#include "tables/missing_master.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace MainVar;
using namespace rado;
using namespace Qt::StringLiterals;

namespace {

bool hasIntegerIde(const TDataSet &table) {
    const TField *ide = table.FindField(u"X_I");
    return ide && (ide->DataType() == TFieldType::Integer || ide->DataType() == TFieldType::AutoInc);
}

// By position, as a handler that runs meanwhile may link or unlink a table.
template <typename Step>
void forEachDetail(RADOTable &master, Step step) {
    for (size_t i = 0; i < master.MasterDetail.size(); ++i)
        step(master.MasterDetail[i], *master.MasterDetail[i].DTable);
}

bool mayFallBehind(const TMasterDetail &entry) { return !entry.LFormVisible && !entry.ForceDetail; }

void leaveBehind(TMasterDetail &entry) {
    if (!entry.Custom)
        entry.DTable->SetDataSource(nullptr);
    entry.DetailClosed = true;
}

// The rows last read stay when the master is closed. Rules that ask it whose they are get no answer. A link
// by a parameter needs no master: a host may have set the value.
bool hasLostItsMaster(const RADOTable &table) {
    const RADOTable *master = table.MasterTable();
    return master && ((!master->Active() && !table._CustomMasterDetail) || hasLostItsMaster(*master));
}

// Another program may have deleted it since. What hangs on it would belong to nobody.
bool isGone(const RADOTable &master, const Variant &key) {
    return !master.InMemory &&
           !findValue(databaseOf(master), u"SELECT [X_I] FROM %1 WHERE [X_I]=:Key"_s.arg(nameInSql(master)),
                      {{u"Key"_s, key}});
}

} // namespace

// --- The link

RADOTable *RADOTable::MasterTable() const {
    return FMasterSource ? dynamic_cast<RADOTable *>(FMasterSource->DataSet()) : nullptr;
}

TMasterDetail *RADOTable::entryInMaster() const {
    if (RADOTable *master = MasterTable())
        for (TMasterDetail &entry : master->MasterDetail)
            if (entry.DTable->Name == Name)
                return &entry;
    return nullptr;
}

int RADOTable::masterValue() const { return FMasterSource->DataSet()->FieldByName(MasterFields).AsInteger(); }

TParam *RADOTable::linkParameter() {
    const auto link = std::ranges::find_if(Parameters, [this](const TParam &param) {
        return param.Name == MasterFields || param.Name.compare(MasterFields, Qt::CaseInsensitive) == 0;
    });
    return link == Parameters.end() ? nullptr : &*link;
}

void RADOTable::ForgetMasterRow() {
    LastMasterIde = -1; // its own details follow again, whatever key the next row has
    if (TParam *link = FMasterSource ? linkParameter() : nullptr)
        link->Value = _CustomMasterDetail ? Variant(0) : Variant();
}

int RADOTable::currentIde() const {
    const TField *ide = FindField(u"X_I");
    return ide ? ide->AsInteger() : 0;
}

void RADOTable::SetMasterSource(TDataSource *Value) {
    if (const TMasterDetail *entry = entryInMaster(); entry && !Value) {
        auto &list = MasterTable()->MasterDetail;
        list.erase(list.begin() + (entry - list.data()));
    }
    const bool wasOpen = Active();
    const QScopedValueRollback inPlace(FReopening, FReopening || wasOpen);
    Close();
    FMasterSource = Value;
    // Before the open, which links only a table that the master knows.
    if (RADOTable *master = MasterTable();
        master && master->FindField(master->PrimaryKeyField) && !entryInMaster()) {
        TMasterDetail &entry = master->MasterDetail.emplace_back();
        entry.DTable = this;
        entry.Custom = _CustomMasterDetail;
    }
    SetActive(wasOpen);
}

void RADOTable::linkToMaster() {
    const TDataSet *master = FMasterSource->DataSet();
    if (master && _CustomMasterDetail && hasIntegerIde(*master)) {
        SetDataSource(nullptr);
        if (!Parameters.FindParam(MasterFields))
            Parameters.CreateParameter(MasterFields, TFieldType::Integer, false, 0, 0);
    } else if (const TMasterDetail *entry = entryInMaster();
               entry && (entry->ForceDetail || !entry->DetailClosed)) {
        SetDataSource(FMasterSource);
    }
}

void RADOTable::ChangeMaster(const QString &_DetailFields, const QString &_IndexFieldNames,
                             TDataSource *_MasterSource) {
    Close();
    DetailFields = _DetailFields;
    IndexFieldNames = _IndexFieldNames;
    SetMasterSource(_MasterSource);
    SetDataSource(_CustomMasterDetail ? nullptr : _MasterSource);
    Reopen(true);
}

// --- Following the master

void RADOTable::DoMasterDetail(bool InsertMode, bool Force) {
    if (MasterDetail.empty() || !Active() || DisableMasterDetail || !hasIntegerIde(*this))
        return;
    if (currentIde() == LastMasterIde && !InsertMode && !Force)
        return;
    LastMasterIde = InsertMode ? 0 : currentIde();
    forEachDetail(*this, [&](const TMasterDetail &entry, RADOTable &detail) {
        const bool followsByParameter = entry.Custom && !entry.DetailClosed;
        if (!detail.Active() && !DisableAfterOpenEvent && !catchingUp) // else it was closed after the move
            detail.Reopen();
        if (followsByParameter && (detail.Active() || catchingUp))
            refreshDetail(detail, InsertMode);
        detail.sendToWindow(masterMovedMessage);
    });
}

void RADOTable::refreshDetail(RADOTable &detail, bool InsertMode) {
    const Variant value = InsertMode ? LastI : FieldByName(detail.MasterFields).AsInteger();
    TParam *link = detail.linkParameter();
    const bool otherMaster = link && std::exchange(link->Value, value) != value;
    if (!detail.Active())
        return;
    detail.followOrWait(otherMaster, [&detail] {
        {
            const QScopedValueRollback silent(detail.DisableAfterScroll, true);
            detail.Requery();
            detail.sendToWindow(detailRequeriedMessage);
        }
        detail.DoAfterScroll();
    });
}

void RADOTable::followMaster(bool otherValues) {
    if (!otherValues && Editing())
        return; // a rule has changed the master's row, and what is being entered below it goes on
    followOrWait(otherValues, [&] {
        prepareOwnRead();
        if (owesRows)
            return readOwedRows();
        if (!otherValues)
            return requeryKeeping(NoIdeField || hasBeenWalkedOver() ? QString() : positionFieldName());
        if (RecNo() > 1)
            leavingRow(false);
        TADOQuery::Requery();
    });
}

void RADOTable::RequeryMasterDetail() {
    if (currentIde() != 0)
        forEachDetail(*this, [](TMasterDetail &, RADOTable &detail) {
            detail.Requery();
            detail.RequeryMasterDetail();
        });
}

void RADOTable::DoBeforeScroll() {
    if (FDisableEvents || FDisableScrollEvents)
        return;
    if (_AutoTransact && _LFormHandle != 0 && !DisableScrollSetTrans)
        SetTrans(tsOps::tsCommit);
    DisableScrollSetTrans = false;
    TADOQuery::DoBeforeScroll();
    sendToWindow(beforeScrollMessage);
}

void RADOTable::DoAfterScroll() {
    DllHistDate = 0;
    FailedMove.clear();
    DoMasterDetail(false, false); // with events off too: a detail must never show another master's rows
    if (FDisableEvents || DisableAfterScroll || FDisableScrollEvents)
        return;
    TADOQuery::DoAfterScroll();
    DoUserTriggers(afterScrollTrigger);
    sendToWindow(afterScrollMessage);
}

// --- Leaving details behind

void RADOTable::CloseMasterDetail() {
    if (!mainFastNavig || currentIde() == 0)
        return;
    forEachDetail(*this, [](TMasterDetail &entry, RADOTable &detail) {
        if (mayFallBehind(entry) && (entry.Custom || detail.Active()))
            leaveBehind(entry);
        detail.CloseMasterDetail();
    });
}

void RADOTable::KeepMasterDetail(const QString &s) {
    if (!mainFastNavig)
        return;
    ReopenMasterDetail(false);
    if (currentIde() == 0)
        return;
    QStringList kept = s.split(u',', Qt::SkipEmptyParts);
    if (Name == u"PracownikT" && !s.isEmpty() && !s.contains(u"ZatrT")) // most details hang on the employment
        kept.prepend(u"ZatrT"_s);
    forEachDetail(*this, [&](TMasterDetail &entry, RADOTable &detail) {
        if (mayFallBehind(entry) && !kept.contains(detail.Name, Qt::CaseInsensitive))
            leaveBehind(entry);
        detail.KeepMasterDetail(s);
    });
}

void RADOTable::ReopenMasterDetail(bool InsertMode) {
    if (!mainFastNavig || !FindField(u"X_I"))
        return;
    forEachDetail(*this, [](TMasterDetail &entry, RADOTable &detail) {
        entry.DetailClosed = false;
        if (!entry.Custom && !detail.DataSource()) {
            detail.SetDataSource(detail.MasterSource());
            if (detail.Active())
                detail.Requery();
        }
        detail.ReopenMasterDetail(false);
    });
    DoMasterDetail(InsertMode, true);
}

void RADOTable::LFormVisibleInMaster(bool Value) {
    FLFormVisible = Value;
    if (TMasterDetail *entry = entryInMaster()) {
        entry->LFormVisible = Value;
        if (Value)
            MasterTable()->LFormVisibleInMaster(true);
    }
}

void RADOTable::LFormVisibleInDetail(bool Value) {
    for (TMasterDetail &entry : MasterDetail) {
        entry.LFormVisible = Value;
        entry.DTable->LFormVisibleInDetail(Value);
    }
}

void RADOTable::LFormVisibleInDetailIfHandle(bool Value) {
    for (TMasterDetail &entry : MasterDetail) {
        RADOTable &detail = *entry.DTable;
        if (detail._LFormHandle != 0 || detail._LFormHandle2 != 0 || detail._LFormHandle3 != 0)
            continue;
        entry.LFormVisible = Value;
        detail.LFormVisibleInDetail(Value);
    }
}

void RADOTable::ForceDetailInMaster() {
    if (TMasterDetail *entry = entryInMaster())
        entry->ForceDetail = true;
}

void RADOTable::ForceDetailInMaster2(bool Value) {
    if (TMasterDetail *entry = entryInMaster()) {
        entry->ForceDetail = Value;
        if (Value)
            MasterTable()->ForceDetailInMaster2(true);
    }
}

// --- Positions of the details

void RADOTable::GetBookmarkMasterDetail(int Level) {
    detailRows.at(size_t(Level + 1)) = std::make_unique<RowPositions>(*this);
}

void RADOTable::SetBookmarkMasterDetail(int Level) {
    if (const auto &saved = detailRows.at(size_t(Level + 1)))
        saved->restore();
}

void RADOTable::keepingDetails(const std::function<void()> &change) {
    const RowPositions details(*this);
    const Finally back([&] {
        DoMasterDetail(false, true);
        details.restore();
    });
    change();
}

// --- Details that are being changed

// While the master still stands on their row: the rules of their post read it. A detail whose own handler is
// moving the master stays as it is, since it can't be posted in the middle of that.
void RADOTable::leavingRow(bool dropped) {
    forEachDetail(*this, [&](const TMasterDetail &entry, RADOTable &detail) {
        const bool follows =
            !entry.DetailClosed && !(entry.Custom ? DisableMasterDetail : ControlsDisabled());
        if (!follows || detail.Waits() || (detail.Editing() && detail.isInOwnStep()))
            return;
        detail.leavingRow(dropped);
        if (detail.Editing())
            dropped ? detail.Cancel() : detail.CheckBrowseMode();
    });
}

void RADOTable::noteMasterKey() {
    const TDataSet *master = FMasterSource ? FMasterSource->DataSet() : nullptr;
    if (master && !master->Active())
        ongoing.masterKey = linkParameter() ? linkParameter()->Value : Variant(); // whose rows it still shows
    else if (master && master->State() != TDataSetState::Insert)
        ongoing.masterKey = master->FieldByName(MasterFields).Value();
}

// A master that was detached from its details may have moved on since the insert began.
void RADOTable::takeMasterKey() {
    const TDataSet *master = FMasterSource ? FMasterSource->DataSet() : nullptr;
    if (!master || !master->Active())
        return;
    const Variant key =
        ongoing.masterKey.isNull() ? master->FieldByName(MasterFields).Value() : ongoing.masterKey;
    if (TField &reference = FieldByName(DetailFields); reference.Value() != key)
        reference.SetValue(key);
}

// Where the link is not filled from the master, the caller may have filled it himself.
void RADOTable::refuseWithoutMaster() const {
    if (!ongoing.needsMaster || State() != TDataSetState::Insert || !FMasterSource)
        return;
    const RADOTable *master = MasterTable(); // none where a user's table names one that doesn't exist
    if (master && master->Active() && !hasLostItsMaster(*master) &&
        !(ongoing.masterKey.isNull() && master->FieldByName(MasterFields).IsNull())) {
        if (MasterFields == u"X_I" && !ongoing.masterKey.isNull() && isGone(*master, ongoing.masterKey))
            throw Exception(missingMasterReason(*this));
        return;
    }
    const bool filledFromMaster = master && master->Active() && !FDisableEvents && !FDisablePostEvents;
    const TField *link = FindField(DetailFields);
    if (filledFromMaster || !link || link->IsNull() || link->AsString() == u"0") // 0: from a closed master
        throw Exception(missingMasterReason(*this));
}

bool RADOTable::MasterDetailEdited() const {
    return !Waits() && currentIde() != 0 && std::ranges::any_of(MasterDetail, [](const TMasterDetail &entry) {
        return entry.DTable->Editing() || entry.DTable->MasterDetailEdited();
    });
}

void RADOTable::PostMasterDetail() {
    if (currentIde() != 0)
        forEachDetail(*this, [](TMasterDetail &, RADOTable &detail) {
            if (detail.Editing())
                detail.Post();
        });
}

void RADOTable::CancelMasterDetail() {
    if (currentIde() != 0)
        forEachDetail(*this, [](TMasterDetail &, RADOTable &detail) {
            if (detail.Editing())
                detail.Cancel();
        });
}

// The change of a detail belongs to the transaction of the master's row.
void RADOTable::ForceEditInMaster() {
    RADOTable *master = MasterTable();
    if (_AutoTransact || DisableForceEditInMaster || !master || !master->_AutoTransact ||
        master->_LFormHandle == 0 || master->Editing())
        return;
    const QByteArray position = GetBookmark();
    {
        const QScopedValueRollback silent(master->DisableSendBeforeEdit, true);
        master->Edit();
    }
    SetBookmark(position);
}
