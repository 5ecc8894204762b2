// What nobody has written yet, so that everything links: neutral bodies. Whoever delivers a method deletes
// its body here; the file goes with the last one.

#include "tables/rado_buffer.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

// --- Windows and messages

void RADOTable::ErrorMsg(const QString &, bool, const QString &) {}
void RADOTable::WarningMsg(const QString &, const QString &) {}
void RADOTable::InfoMsg(const QString &, const QString &, bool) {}
// Gives 6 whatever the text and flags, without asking anyone, so a caller that branches on the
// answer takes the same branch each time.
int RADOTable::Confirm(const QString &, quint16, bool) { return 6; }
void RADOTable::DetailErrorMsg(const QString &, const QString &, bool) {}
void RADOTable::BeginStripe(int, int, bool, int, const QString &, const QString &) {}
// False from the first call on, whatever BeginStripe was given, since nothing is kept between the
// two.
bool RADOTable::GoStripe(const QString &) { return false; }
void RADOTable::EndStripe() {}

// --- Selection and the detached window

bool RADOTable::SelectedRecord() { return false; }
// Keeps no mark, so SelectedRecord still answers false afterwards.
void RADOTable::SelectRecord() {}
void RADOTable::UnselectRecord() {}

// --- Editing

void RADOTable::Post() { TADOQuery::Post(); }
void RADOTable::SetNewRecordInfo() {}
void RADOTable::UpdateJ() {}
// Hands the message back unchanged, so the caller's own wording is what remains.
QString RADOTable::FieldMustHaveAValueError(const QString &Message) const { return Message; }
// The action is passed by reference and left untouched here, as in the two handlers below: what
// the caller had set in it still holds when they return.
void RADOTable::PostError(TDataSet &, const DatabaseError &, TDataAction &) {}
void RADOTable::EditError(TDataSet &, const DatabaseError &, TDataAction &) {}
void RADOTable::DeleteError(TDataSet &, const DatabaseError &, TDataAction &) {}
// This and the handlers below pass on to TADOQuery instead of being empty, because an override
// with an empty body would cut off what the base class does at that step. Whoever replaces one has
// to keep the call to the base.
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
// Records nothing, so CheckLock gives false for the same number right after it, and ReleaseLock
// has nothing to undo.
void RADOTable::SetLock(int) {}
bool RADOTable::CheckLock(int, bool) { return false; }
void RADOTable::ReleaseLock(int) {}
void RADOTable::SetF6Fields() {}
void RADOTable::AddRTL(RADOTable *) {}

// --- Versions and structure

bool RADOTable::CheckVer(bool) { return true; }
void RADOTable::DeleteVer() {}
// Sends nothing to the database. False is the answer of the other structure methods with a bool
// result too, while CheckVer answers true.
bool RADOTable::CreateTable(bool) { return false; }
bool RADOTable::CreateField(const QString &, TFieldType, int, bool, int, bool) { return false; }
bool RADOTable::AlterField(const QString &, TFieldType, int, bool, int, bool) { return false; }
// False also for columns that exist. A caller that then goes on to CreateField gets false again,
// and the table stays as it was.
bool RADOTable::FieldExists(const QString &, bool) { return false; }
// Unknown, like the length 0 and the empty collation below, is given for each name alike and says
// nothing about whether the column exists.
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
// The statement is dropped without running and without an exception, so the caller can't tell from
// the call that nothing happened.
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
// Leaves field and row as they are. writeBackHistoryValue reaches its _Refresh after this call
// just as it would after a real write.
void RADOTable::SetBooleanField(const QString &, bool) {}
void RADOTable::SetFloatField(const QString &, double) {}
void RADOTable::SetCurrencyField(const QString &, Money) {}
void RADOTable::SetStringField(const QString &, const QString &) {}
void RADOTable::NullifyField(const QString &) {}
void RADOTable::FastSetValue(const QString &, const Variant &) {}
// Null for each field name, so the result must be tested before it is read.
const TSI *RADOTable::CodeTexts(const QString &) const { return nullptr; }
void RADOTable::SetSmallIntValTables(const QString &, const QStringList &, const std::vector<int> &) {}
void RADOTable::GetSmallIntValField(TField &) {}
void RADOTable::GetSmallIntValTables() {}
QStringList RADOTable::GetSmallIntVals(TField &) { return {}; }
void RADOTable::GenCRC() {}
void RADOTable::GenCRCForAll() {}
// True without reading a row, which agrees with GenCRC and GenCRCForAll writing no checksum: false
// would report a mismatch for tables that were never given one.
bool RADOTable::CheckCRC() { return true; }
bool RADOTable::CheckCRCRecord() { return true; }
void RADOTable::CRCAddExclField(const QString &) {}
void RADOTable::EncryptFieldsLength() {}
void RADOTable::EncryptTable(bool, const QString &) {}

// --- Deleting

bool RADOTable::GetRIDetails(int &, QString &) { return false; }
void RADOTable::AddRI(const QString &, const QString &, RADOTable &) {}
void RADOTable::DelRI(const QString &, const QString &) {}
// No row is deleted, and false tells the caller so; EmptyTable and DeleteAllSelectedRecords return
// nothing and leave the rows just as silently.
bool RADOTable::DeleteRecords() { return false; }
// False whatever the table holds, even with no rows at all.
bool RADOTable::Empty() { return false; }
void RADOTable::EmptyTable() {}
void RADOTable::DeleteAllSelectedRecords() {}

// --- What users defined

bool RADOTable::IsUserField(const QString &) const { return false; }
void RADOTable::AddNCPField(const QString &) {}
// False even for a name just given to AddNCPField, which stores nothing.
bool RADOTable::IsNCPField(const QString &) const { return false; }
