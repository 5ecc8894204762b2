// What nobody has written yet, so that everything links: neutral bodies. Whoever delivers a method deletes
// its body here; the file goes with the last one.

#include "tables/rado_buffer.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

// --- Record buffer

RBuffer::RBuffer(RADOTable &owner) : Owner(owner) {}
void RBuffer::SaveRecord() {}
void RBuffer::SaveLastRecord() {}
void RBuffer::LoadRecord() {}
void RBuffer::LoadRecordFromBuffer(const RBuffer &) {}

// --- Windows and messages

void RADOTable::ErrorMsg(const QString &, bool, const QString &) {}
void RADOTable::WarningMsg(const QString &, const QString &) {}
void RADOTable::InfoMsg(const QString &, const QString &, bool) {}
int RADOTable::Confirm(const QString &, quint16, bool) { return 6; }
void RADOTable::DetailErrorMsg(const QString &, const QString &, bool) {}
void RADOTable::BeginStripe(int, int, bool, int, const QString &, const QString &) {}
bool RADOTable::GoStripe(const QString &) { return false; }
void RADOTable::EndStripe() {}

// --- Opening

void RADOTable::MemoryOpen() {}
std::unique_ptr<ado::Recordset> RADOTable::readRows() { return TADOQuery::readRows(); }
void RADOTable::DoInitializeParameters() {}
void RADOTable::InitializeMasterParam() {}
void RADOTable::ParseLookupFields() {}
void RADOTable::PreparePermissions() {}
bool RADOTable::PermissionDeny() const { return false; }
void RADOTable::SetLogRecord() {}
void RADOTable::CheckJIndex(const QString &) {}
void RADOTable::DoBeforeOpen() { TADOQuery::DoBeforeOpen(); }
void RADOTable::DoAfterOpen() { TADOQuery::DoAfterOpen(); }

// --- Filters, sort, order

void RADOTable::SetFilter(const QString &, const QString &) {}
void RADOTable::RestoreFilter() {}
void RADOTable::ResetFilter(const QString &, const QString &) {}
void RADOTable::SetSFilter() {}
void RADOTable::ClearCFilter() {}
void RADOTable::EmptyCFilter() {}
void RADOTable::ReopenCFilter() {}
void RADOTable::FilterRecord(TDataSet &, bool &) {}
bool RADOTable::SetOrder(const QString &) { return true; }
void RADOTable::SetSort(const QString &) {}
void RADOTable::RestoreSort() {}
QString RADOTable::GetFieldsFromFilter() const { return {}; }
QString RADOTable::GetFieldsFromSort() { return {}; }
QString RADOTable::CloneQuery(const QString &) { return {}; }

// --- Reopening and refresh counters

void RADOTable::SetRef(bool) {}
bool RADOTable::CheckRef() { return true; }
bool RADOTable::Reopen(bool) {
    const bool wasClosed = !Active();
    Open();
    return wasClosed;
}
void RADOTable::ForceReopen() {}
void RADOTable::Requery() { Active() ? TADOQuery::Requery() : Open(); }
void RADOTable::_Requery(bool, bool, bool) {}
void RADOTable::CheckedRequery() {}
void RADOTable::_RequeryLookups() {}
void RADOTable::_Refresh(bool, bool) {}
void RADOTable::First() { TADOQuery::First(); }
void RADOTable::Last() { TADOQuery::Last(); }
bool RADOTable::FirstLastRecord(flrOps) { return false; }
bool RADOTable::GotoFirstLastRecord(flrOps) { return false; }
bool RADOTable::TableExists() { return false; }

// --- Master and details

void RADOTable::SetMasterSource(TDataSource *Value) { FMasterSource = Value; }
RADOTable *RADOTable::MasterTable() const {
    return FMasterSource ? dynamic_cast<RADOTable *>(FMasterSource->DataSet()) : nullptr;
}
void RADOTable::ChangeMaster(const QString &, const QString &, TDataSource *) {}
void RADOTable::DoMasterDetail(bool, bool) {}
void RADOTable::CloseMasterDetail() {}
void RADOTable::KeepMasterDetail(const QString &) {}
void RADOTable::ReopenMasterDetail(bool) {}
void RADOTable::RequeryMasterDetail() {}
void RADOTable::GetBookmarkMasterDetail(int) {}
void RADOTable::SetBookmarkMasterDetail(int) {}
bool RADOTable::MasterDetailEdited() const { return false; }
void RADOTable::PostMasterDetail() {}
void RADOTable::CancelMasterDetail() {}
void RADOTable::LFormVisibleInMaster(bool) {}
void RADOTable::LFormVisibleInDetail(bool) {}
void RADOTable::LFormVisibleInDetailIfHandle(bool) {}
void RADOTable::ForceDetailInMaster() {}
void RADOTable::ForceDetailInMaster2(bool) {}
void RADOTable::ForceEditInMaster() {}
void RADOTable::DoBeforeScroll() { TADOQuery::DoBeforeScroll(); }
void RADOTable::DoAfterScroll() { TADOQuery::DoAfterScroll(); }

// --- Finding rows

bool RADOTable::Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options, bool) {
    return TADOQuery::Locate(KeyFields, KeyValues, Options);
}
bool RADOTable::CheckLocate(const QString &, const Variant &, TLocateOptions) { return false; }
bool RADOTable::NewLocate(const QString &, const Variant &, TLocateOptions) { return false; }
Variant RADOTable::Lookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields,
                          bool) {
    return TADOQuery::Lookup(KeyFields, KeyValues, ResultFields);
}
Variant RADOTable::GetLookup(const QString &, const Variant &, const QString &) { return {}; }
bool RADOTable::MyLocate(const QString &, const QString &) { return false; }
int RADOTable::RecordCount() const { return TADOQuery::RecordCount(); }
int RADOTable::_RecordCount(const QString &) { return 0; }
int RADOTable::SelectedRecordCount() { return 0; }
QByteArray RADOTable::GetBookmark() const {
    return Active() && FindField(u"X_I") ? FieldByName(u"X_I").AsString().toLatin1() : QByteArray();
}
void RADOTable::SetBookmark(const QByteArray &Value) {
    if (Active() && !Value.isEmpty() && GetBookmark() != Value)
        Locate(u"X_I"_s, Value.toInt());
}

// --- Selection and the detached window

bool RADOTable::SelectedRecord() { return false; }
void RADOTable::SelectRecord() {}
void RADOTable::UnselectRecord() {}
void RADOTable::ChangeRecordSelection() {}
void RADOTable::HighlightRecords(int) {}
int RADOTable::_SelectedRecordCount() { return 0; }
void RADOTable::DisableLForm() {}
void RADOTable::DisableLFormCtrls() {}
void RADOTable::DisableLFormBM() {}
void RADOTable::DisableLFormRmF(const QString &, const QString &) {}
void RADOTable::DisableLFormBMRmF(const QString &, const QString &) {}
void RADOTable::DisableLFormAll(const QString &, const QString &) {}
void RADOTable::EnableLForm() {}
void RADOTable::EnableLFormCtrls() {}
void RADOTable::EnableLFormBM() {}
void RADOTable::EnableLFormRmF() {}
void RADOTable::EnableLFormBMRmF() {}
void RADOTable::EnableLFormAll() {}

// --- Editing

void RADOTable::Post() { TADOQuery::Post(); }
void RADOTable::SetNewRecordInfo() {}
void RADOTable::UpdateJ() {}
QString RADOTable::FieldMustHaveAValueError(const QString &Message) const { return Message; }
void RADOTable::PostError(TDataSet &, const DatabaseError &, TDataAction &) {}
void RADOTable::EditError(TDataSet &, const DatabaseError &, TDataAction &) {}
void RADOTable::DeleteError(TDataSet &, const DatabaseError &, TDataAction &) {}
void RADOTable::DoBeforeClose() { TADOQuery::DoBeforeClose(); }
void RADOTable::DoAfterClose() { TADOQuery::DoAfterClose(); }
void RADOTable::DoBeforeInsert() { TADOQuery::DoBeforeInsert(); }
void RADOTable::DoAfterInsert() { TADOQuery::DoAfterInsert(); }
void RADOTable::DoBeforeEdit() { TADOQuery::DoBeforeEdit(); }
void RADOTable::DoAfterEdit() { TADOQuery::DoAfterEdit(); }
void RADOTable::DoBeforePost() { TADOQuery::DoBeforePost(); }
void RADOTable::DoAfterPost() { TADOQuery::DoAfterPost(); }
void RADOTable::DoBeforeCancel() { TADOQuery::DoBeforeCancel(); }
void RADOTable::DoAfterCancel() { TADOQuery::DoAfterCancel(); }
void RADOTable::DoBeforeDelete() { TADOQuery::DoBeforeDelete(); }
void RADOTable::DoAfterDelete() { TADOQuery::DoAfterDelete(); }
void RADOTable::DoOnCalcFields() { TADOQuery::DoOnCalcFields(); }
void RADOTable::DoOnNewRecord() { TADOQuery::DoOnNewRecord(); }

// --- Identifiers and locks

int RADOTable::GetLastI() { return 0; }
void RADOTable::SetLock(int) {}
bool RADOTable::CheckLock(int, bool) { return false; }
void RADOTable::ReleaseLock(int) {}
void RADOTable::SetF6Fields() {}
void RADOTable::AddRTL(RADOTable *) {}

// --- Versions and structure

bool RADOTable::CheckVer(bool) { return true; }
void RADOTable::DeleteVer() {}
bool RADOTable::CreateTable(bool) { return false; }
bool RADOTable::CreateField(const QString &, TFieldType, int, bool, int, bool) { return false; }
bool RADOTable::AlterField(const QString &, TFieldType, int, bool, int, bool) { return false; }
bool RADOTable::FieldExists(const QString &, bool) { return false; }
TFieldType RADOTable::FieldType(const QString &) { return TFieldType::Unknown; }
int RADOTable::FieldLength(const QString &) { return 0; }
QString RADOTable::FieldCollation(const QString &) { return {}; }
bool RADOTable::IndexExists(const QString &) { return false; }
void RADOTable::CreateIndex(const QString &, bool, const QString &, const QString &) {}
bool RADOTable::DropIndex(const QString &) { return false; }
bool RADOTable::DropField(const QString &, bool) { return false; }
bool RADOTable::DropFieldDefault(const QString &, bool) { return false; }
bool RADOTable::DropPrimaryKey() { return false; }
bool RADOTable::AddPrimaryKey(const QString &) { return false; }
bool RADOTable::DropTable() { return false; }
void RADOTable::DropSystemFields() {}
void RADOTable::RecreateTable() {}
void RADOTable::CheckFieldsLength() {}
void RADOTable::CreateFieldsFromTable(RADOTable &) {}
void RADOTable::CreateFieldsFromTable2(RADOTable &) {}
void RADOTable::_ExecSQL(const QString &) {}

// --- Field history and change log

void RADOTable::AddHistoryField(const QString &, int, int, const QString &) {}
bool RADOTable::IsHistoryField(const QString &, int &, int &, QString &) const { return false; }
void RADOTable::AddFieldGroup(const QString &) {}
void RADOTable::InsertIntoHTable() {}
bool RADOTable::CheckHTable() { return false; }
void RADOTable::DeleteFromHTable(bool) {}
void RADOTable::UpdateHistoryDates() {}
void RADOTable::CreateTableLog(int, int, int, int) {}

// --- Direct writes, code fields, checksums, coded columns

void RADOTable::SetIntegerField(const QString &, int) {}
void RADOTable::IncIntegerField(const QString &) {}
void RADOTable::DecIntegerField(const QString &) {}
void RADOTable::SetBooleanField(const QString &, bool) {}
void RADOTable::SetFloatField(const QString &, double) {}
void RADOTable::SetCurrencyField(const QString &, Money) {}
void RADOTable::SetStringField(const QString &, const QString &) {}
void RADOTable::NullifyField(const QString &) {}
void RADOTable::FastSetValue(const QString &, const Variant &) {}
const TSI *RADOTable::CodeTexts(const QString &) const { return nullptr; }
void RADOTable::SetSmallIntValTables(const QString &, const QStringList &, const std::vector<int> &) {}
void RADOTable::GetSmallIntValField(TField &) {}
void RADOTable::GetSmallIntValTables() {}
QStringList RADOTable::GetSmallIntVals(TField &) { return {}; }
void RADOTable::GenCRC() {}
void RADOTable::GenCRCForAll() {}
bool RADOTable::CheckCRC() { return true; }
bool RADOTable::CheckCRCRecord() { return true; }
void RADOTable::CRCAddExclField(const QString &) {}
void RADOTable::EncryptFieldsLength() {}
void RADOTable::EncryptTable(bool, const QString &) {}

// --- Deleting

bool RADOTable::GetRIDetails(int &, QString &) { return false; }
void RADOTable::AddRI(const QString &, const QString &, RADOTable &) {}
void RADOTable::DelRI(const QString &, const QString &) {}
bool RADOTable::DeleteRecords() { return false; }
bool RADOTable::Empty() { return false; }
void RADOTable::EmptyTable() {}
void RADOTable::DeleteAllSelectedRecords() {}

// --- What users defined

void RADOTable::_AddUserFields(const QString &) {}
void RADOTable::DefUserFields() {}
void RADOTable::CalcUserFields(int) {}
bool RADOTable::IsUserField(const QString &) const { return false; }
void RADOTable::AddNCPField(const QString &) {}
bool RADOTable::IsNCPField(const QString &) const { return false; }
void RADOTable::CheckUserTriggers() {}
void RADOTable::DoUserTriggers(int, const QString &) {}
void RADOTable::CheckUserActions() {}
void RADOTable::DoUserActions(int, int, int) {}
int RADOTable::CheckTableUserActions(int) { return 0; }
QString RADOTable::ParseUserObject(const QString &S, bool) { return S; }
QString RADOTable::ChangeUserConsts(const QString &S) { return S; }
TField *RADOTable::GetFieldToSet(QString &) { return nullptr; }
QString RADOTable::RemoveSpecChar(const QString &S) { return S; }
