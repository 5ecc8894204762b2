// A master keeps the list of its details and brings them to its current row. So that scrolling stays fast,
// details that nobody looks at can be left behind ("closed") until they are needed.

#include "foundation/main_var.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

constexpr int beforeScrollMessage = 1039, afterScrollMessage = 1040;
constexpr int masterMovedMessage = 1101, detailRequeriedMessage = 1139;
constexpr int afterScrollTrigger = 30;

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

QByteArray &savedPosition(TMasterDetail &entry, int level) {
    return level < 0 ? entry.BM : entry._BM.at(size_t(level));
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
        if (!detail.Active() && !DisableAfterOpenEvent)
            detail.Reopen();
        if (detail.Active() && followsByParameter)
            refreshDetail(detail, InsertMode);
        detail.sendToWindow(masterMovedMessage);
    });
}

void RADOTable::refreshDetail(RADOTable &detail, bool InsertMode) {
    detail.Parameters.ParamByName(detail.MasterFields).Value =
        InsertMode ? LastI : FieldByName(detail.MasterFields).AsInteger();
    {
        const QScopedValueRollback silent(detail.DisableAfterScroll, true);
        detail.Requery();
        detail.sendToWindow(detailRequeriedMessage);
    }
    detail.DoAfterScroll();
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
    KMD = s;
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
    KMD.clear();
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
    if (currentIde() != 0)
        forEachDetail(*this, [&](TMasterDetail &entry, RADOTable &detail) {
            savedPosition(entry, Level) = detail.GetBookmark(); // empty for a closed one
            detail.GetBookmarkMasterDetail(Level);
        });
}

void RADOTable::SetBookmarkMasterDetail(int Level) {
    if (currentIde() != 0)
        forEachDetail(*this, [&](TMasterDetail &entry, RADOTable &detail) {
            detail.SetBookmark(savedPosition(entry, Level));
            detail.SetBookmarkMasterDetail(Level);
        });
}

void RADOTable::keepingDetails(const std::function<void()> &change) {
    GetBookmarkMasterDetail(-1);
    const Finally back([this] {
        DoMasterDetail(false, true);
        SetBookmarkMasterDetail(-1);
    });
    change();
}

// --- Details that are being changed

bool RADOTable::MasterDetailEdited() const {
    return currentIde() != 0 && std::ranges::any_of(MasterDetail, [](const TMasterDetail &entry) {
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
