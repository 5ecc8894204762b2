#pragma once

#include "foundation/progress.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_types.h"

#include <memory>

class HostWalks;
class NotesOfEdit;
class RBuffer;
class RowFollower;
class RowPositions;
class WalkOrder;

struct DetailsOfEdit;

namespace rado {
struct UserField;
}

// The table component of the whole system: each table of each data module is one. It builds its own SELECT
// from its name, fields and filters, follows a master table, keeps refresh counters, and guards every change
// with rights, locks, history and checksums. Rules of a module stand in its dataset events.
//
// One source file for each topic: rado_table_<topic>.cpp. A count that belongs to a list is the list's size.
class RADOTable : public TADOQuery {
public:
    explicit RADOTable(TComponent *owner = nullptr);
    ~RADOTable() override;

    // The table of a data module with that outward name, letter case ignored; none when there is none.
    static RADOTable *FindTableByName(const QString &outwardName);
    // Every living table, in order of creation.
    static const std::vector<RADOTable *> &all();

    // --- What a module sets ---

    QString TableName; // empty: the table keeps the SQL text that its owner gave it
    QString _OutTableName;
    QString _Details;
    bool _Bin = false;       // lies in the common database, else in the current company's
    QString IndexFieldNames; // "A;B DESC"
    QString MasterFields;    // the master's field, and the name of this table's parameter
    QString DetailFields;    // the column compared with it; IndexFieldNames when empty
    bool _CustomMasterDetail = false;
    bool _RefreshEnabled = true;
    bool _AutoTransact = false;
    bool _BeforeCancelConfirmation = false;
    bool _BeforeEditConfirmation = false;
    bool _BeforeDeleteConfirmation = true; // asked by the window that starts the delete, not by the table
    bool _BeforePostConfirmation = false;
    bool _FromBufInsert = false; // the next new row is filled from Buffer
    QString PrimaryKeyField = QStringLiteral("X_I");
    QString SecondaryIdeField;
    QString GroupFieldNames;
    TDataSetNotifyEvent InitializeParameters; // before each open
    TDataSetNotifyEvent EarlyBeforePost;      // by Post, before anything else
    bool _InitializeMasterParam = false;
    bool SpecialConnection = false; // keeps the connection that its owner gave it
    bool NoLpField = false;
    bool NoIdeField = false; // positions are row numbers
    bool NoRefs = false;     // no refresh counter
    bool NoRI = false, SilentRI = false;
    bool AutoSystemFields = true, AutoPCDFields = true;
    bool AddonFieldsModify = false, ShowOrderError = true;
    bool PostOnDeactivate = true, CanAbort = false, Localized = false;
    int LockTimeOut = 0; // milliseconds for which a refused lock is tried again
    QString TempName;    // under which selections are kept for tables keyed by X_R
    TDataSource *VirtualMasterSource = nullptr;
    QString VirtualDetailField, VirtualDetail2Field;

    // --- Filters: permanent, of the user's rights, of the caller; stored for the client side ---

    QString PFilter, RFilter, CFilter, C1Filter, SFilter;
    bool ShowHighOnly = false;

    // --- Rights of the current user, and his rights on rows of other users ---

    bool CanInsert = true, CanEdit = true, CanDelete = true, CanAlienEdit = true, CanAlienDelete = true;
    std::vector<ColumnRight> ColumnRights; // read at each open

    // --- Switches for the time of an operation ---

    bool DisableBeforeOpenEvent = false, DisableAfterOpenEvent = false;
    bool DisableBeforePostEvent = false, DisableAfterPostEvent = false, DisableBeforeEditEvent = false;
    bool DisableAfterScroll = false, DisableMasterDetail = false, DisableForceEditInMaster = false;
    bool DisableAfterPostRequery = false, DisableLocks = false, DisableUserActions = false;
    bool HighLighting = false, BatchInserting = false, ForceSetRef = false, NoLocalCreate = false;
    bool AutoTransactBuffer = true, LoadDetails = false, LoadDetailsAfterPost = false;
    bool SilentHistory = false, InAction = false;
    TDateTime DllHistDate = 0; // ends the previous values on that day without asking; until the next scroll

    // Events off: no handler, no check, no message.
    bool DisableEvents() const { return FDisableEvents; }
    void SetDisableEvents(bool Value);
    bool GetDisableEvents();                              // the switch as it was; events are off afterwards
    void SetEnableEvents(bool D) { SetDisableEvents(D); } // takes back what GetDisableEvents gave
    void SetDisableEventsNoCalc(bool Value);
    bool DisableScrollEvents() const { return FDisableScrollEvents; }
    void SetDisableScrollEvents(bool Value) { FDisableScrollEvents = Value; }
    bool DisablePostEvents() const { return FDisablePostEvents; }
    void SetDisablePostEvents(bool Value) { FDisablePostEvents = Value; }
    bool DisableEditEvents() const { return FDisableEditEvents; }
    void SetDisableEditEvents(bool Value) { FDisableEditEvents = Value; }
    bool EnableCalcFields() const { return FEnableCalcFields; }
    void SetEnableCalcFields(bool Value) { FEnableCalcFields = Value; }

    // --- State that others read ---

    int LastI = 0;            // identifier of the row being inserted
    bool InsertState = false; // inserting; stays true after the post until the next edit
    bool NewRecordInserted = false;
    bool ChangedByRule = false; // the latest insert or edit: users' refusals are meant for people
    std::shared_ptr<NotesOfEdit> NotesOfLatestEdit;         // see notes_of_edit.h
    std::shared_ptr<const DetailsOfEdit> KeptDetailsOfEdit; // see details_of_edit.h
    int DeletedIde = 0, BufMasterIde = 0;
    bool UpdatingJ = false, Refreshing = false, DeletingAllSelectedRecords = false;
    bool IsFormActive = false; // refusals carry their text; else they are silent aborts
    bool MessageError = false; // set by a window to refuse the message it is handling
    bool InMemory = false, ParsingLookups = false;
    bool FIsF7Field = false, FIsF7DateField = false;
    bool _BeforeNewRecord() const { return FBeforeNewRecord; }
    bool _IsF7Field() const { return FIsF7Field; }
    bool _IsHighField() const { return FIsHighField; }
    bool _IsIdeField() const { return FIsIdeField; }
    bool _IsKolField() const { return FIsKolField; }
    QString AConnectionString; // of the connection that the table was last given
    QString OriginIndexFieldNames;
    QString BeforePostInfo, TrgAfterScrollStr;
    std::unique_ptr<RBuffer> Buffer; // made at each first open
    // The SELECT: whole; up to the employer condition; after the P, R and C filter.
    QString _LQuery, LQuery, LPQuery, LRQuery, LCQuery;
    std::unique_ptr<TADOQuery> LQ; // for the table's own statements
    TADOQuery *LE = nullptr;

    // --- What a host has yet to hear ---

    QString FailedMove; // why his last one failed: until the table moves or its row is settled, his walk ends
    bool EntryWasLost = false; // what he was entering went with his transaction

    // --- His walk over the rows: each once, whatever moves them in the sorted table meanwhile ---

    void BeginWalk();                         // on the row on which he has put the table
    void NoteWalk();                          // one that he left for a search goes on when he is back
    void GoOnWalking(int Direction);          // to the next row, or the one before
    void GoOnAfterDelete(const Variant &Key); // the delete went to the next row as the table is sorted now
    bool HasWalkEnded(int Direction);

    // A register opens on a row of its own accord. Where that matters, only a row counts on which the host
    // has put it himself: by a move, a search or a post, and not if he has moved its master since. Rules may
    // lead the tables elsewhere and back meanwhile.
    void NoteChosenRow(); // not where a walk has ended: no program means a row then
    bool IsOnChosenRow() const { return !chosenRow.isNull() && chosenRow == currentKey(); }

    // --- Windows bound to the table ---

    int _LFormHandle = 0, _LFormHandle2 = 0, _LFormHandle3 = 0;
    void SendMessage(int FormHandle, int MessageID, int param1 = 0, int param2 = 0); // aborts when refused
    void ErrorMsg(const QString &Msg, bool CreateLog, const QString &Caption);
    void WarningMsg(const QString &Msg, const QString &Title);
    void InfoMsg(const QString &Msg, const QString &Title, bool ForceInfo = false);
    int Confirm(const QString &Msg, quint16 Buttons, bool ForceConfirm = false); // 6 yes, 7 no, 2 cancel
    void DetailErrorMsg(const QString &Msg, const QString &DetailMsg, bool Wrn = false);
    void BeginStripe(int Min, int Total, bool Simple, prgOps BreakMode, const QString &Text,
                     const QString &FormCaption);
    bool GoStripe(const QString &Text); // true: the user asks to stop
    void EndStripe();

    // --- Opening ---

    void MemoryOpen();     // an empty table without connection, made from the fields
    void _DoBeforeOpen();  // makes the fields and the SELECT of a closed table without opening it
    void takeConnection(); // the one that _Bin chooses
    void AddSystemFields();
    static bool IsSystemField(const TField &Field);
    bool isLookupOrTemporary() const; // by the component's name: no running number, stamps or change log
    void DoInitializeParameters();
    void InitializeMasterParam();
    void ParseLookupFields();
    void PreparePermissions();
    bool PermissionDeny() const; // the login may not read the table at all
    void SetLogRecord();
    void readColumnRights();
    void CheckJIndex(const QString &FieldName);

    // --- Filters, sort, order ---

    using TDataSet::SetFilter;
    void SetFilter(const QString &_Filter, const QString &_CFilter); // pushes the filters in force
    void RestoreFilter();
    void ResetFilter(const QString &_Filter, const QString &_CFilter); // drops the pushed ones
    void SetSFilter();
    void ClearCFilter();
    void EmptyCFilter();
    void ReopenCFilter();
    // For a condition from outside: when the change fails, the former condition and statement come back.
    void tryCFilter(const std::function<void()> &change);
    void FilterRecord(TDataSet &DataSet, bool &Accept);
    bool SetOrder(const QString &NewIndexFieldNames);
    void SetSort(const QString &_Sort); // pushes the sort in force
    void RestoreSort();
    QString GetFieldsFromFilter() const;
    QString GetFieldsFromSort();
    QString CloneQuery(const QString &NewFields);

    // --- Reopening and refresh counters ---

    void SetRef(bool UpdateLastRef);
    // Of a table that was written past its components. The statements of rows_by_sql.h do so by themselves.
    static void CountChange(const QString &table, bool bin);
    bool CheckRef(); // somebody changed the table since the last look
    int GetLastRef() const { return LastRef; }
    int TimesRead() const { return FTimesRead; } // opens and requeries, whether of all rows or of a few
    bool Reopen(bool RedoMasterDetail = false);
    void ForceReopen();
    void Requery(); // stays on the current row while that exists: a walk begins with First
    void _Requery(bool Lookups, bool Force, bool MasterDetail);
    void CheckedRequery();
    void RequeryRow(int Ide); // also one that others have added; the rest of a long table stays as it is
    void _RequeryLookups();
    void _Refresh(bool Lookups, bool Force);
    void First();
    void Last();
    bool _BOF() const { return Bof(); }
    bool _EOF() const { return Eof(); }
    bool FirstRecord() { return FirstLastRecord(flrOps::flrFirst); }
    bool LastRecord() { return FirstLastRecord(flrOps::flrLast); }
    bool FirstLastRecord(flrOps Mode);
    bool GotoFirstLastRecord(flrOps Mode);
    bool TableExists();

    // --- Master and details ---

    std::vector<TMasterDetail> MasterDetail;
    TDataSource *MasterSource() const { return FMasterSource; }
    void SetMasterSource(TDataSource *Value);
    RADOTable *MasterTable() const; // none without a master
    void ForgetMasterRow();         // it has no rows until its master has one
    TParam *linkParameter();        // as it stands: nobody catches up for it
    void ChangeMaster(const QString &_DetailFields, const QString &_IndexFieldNames,
                      TDataSource *_MasterSource);
    void DoMasterDetail(bool InsertMode, bool Force);
    void CloseMasterDetail();
    void KeepMasterDetail(const QString &s);
    void ReopenMasterDetail(bool InsertMode);
    void RequeryMasterDetail();
    void GetBookmarkMasterDetail(int Level);
    void SetBookmarkMasterDetail(int Level);
    bool MasterDetailEdited() const;
    void PostMasterDetail();
    void CancelMasterDetail();
    void LFormVisibleInMaster(bool Value);
    void LFormVisibleInDetail(bool Value);
    void LFormVisibleInDetailIfHandle(bool Value);
    void ForceDetailInMaster();
    void ForceDetailInMaster2(bool Value);
    void ForceEditInMaster();
    void _DoAfterScroll() { DoAfterScroll(); }
    void ForceScroll() { DoAfterScroll(); }
    // A post of the row that is being inserted fails while the master has no key to give it.
    void InsistOnMaster() {
        ongoing.needsMaster = true;
        ChangedByRule = false; // a host goes on with what a rule may have begun
    }
    void SetTrans(tsOps TransMode); // one transaction a connection: a second begin does nothing

    // --- A detail is read when somebody looks at it ---

    // Its scroll and data-change handlers only tell windows, act during an edit, or move the tables that it
    // steers. They then run when the rows are read, and don't make it read at once.
    bool HandlersWait = false;
    void Steer(RADOTable &Other);              // a look at that table lets this one catch up first
    bool OwesRows() const { return owesRows; } // those that it holds will never be shown again

    // Runs the step once somebody looks at this table or one that hangs on it.
    void PutOff(std::function<void()> step) {
        putOff = std::move(step);
        startWaiting();
    }
    bool CallOff() { return bool(std::exchange(putOff, nullptr)); } // false: it has run, or there was none
    void ReadLater(); // its rows could not be read: whoever looks next reads them

    // --- Finding rows; a position is the text of X_I ---

    bool Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options = {},
                bool Ref = false);
    bool CheckLocate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options);
    bool NewLocate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options);
    Variant Lookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields,
                   bool Ref = false);
    Variant GetLookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields);
    bool MyLocate(const QString &SearchField, const QString &Value);
    int RecordCount() const;
    bool NoRecords() const { return Bof() && Eof(); }
    bool HasRecords() const { return !NoRecords(); }
    int _RecordCount(const QString &Q);
    int P_RecordCount() { return _RecordCount(LPQuery); }
    int R_RecordCount() { return _RecordCount(LRQuery); }
    int SelectedRecordCount();
    QByteArray GetBookmark() const;
    void SetBookmark(const QByteArray &Value); // to the first row when that one is not shown
    // For whoever was lent the table: back to that row, even if a filter keeps it out by now. When it has
    // gone the table stands on none.
    void returnTo(const QByteArray &Position);
    QByteArray positionWithoutReading(); // for tables that are lent: a detail that waits goes on waiting
    void returnWithoutReading(const QByteArray &Position);

    // --- The user's selection, and detaching the bound window while code walks the table ---

    bool SelectedRecord();
    void SelectRecord();
    void UnselectRecord();
    void ChangeRecordSelection();
    void SelectAllRecords() { HighlightRecords(0); }
    void UnSelectAllRecords() { HighlightRecords(1); }
    void ChangeAllRecordsSelection() { HighlightRecords(2); }
    void HighlightRecords(int Mode);
    int _SelectedRecordCount();
    void DisableLForm();
    void DisableLFormCtrls();
    void DisableLFormBM();
    void DisableLFormRmF(const QString &NewFilter, const QString &NewCFilter);
    void DisableLFormBMRmF(const QString &NewFilter, const QString &NewCFilter);
    void DisableLFormAll(const QString &NewFilter, const QString &NewCFilter);
    void EnableLForm();
    void EnableLFormCtrls();
    void EnableLFormBM();
    void EnableLFormRmF();
    void EnableLFormBMRmF();
    void EnableLFormAll();

    // --- Editing ---

    // No table is refreshed after a post: for the time in which a whole pay list is computed.
    static inline bool NoRefreshAfterPost = false;
    void Post();
    void Delete();
    void SetNewRecordInfo();
    void UpdateJ();
    QString FieldMustHaveAValueError(const QString &Message) const;
    void PostError(TDataSet &DataSet, const DatabaseError &E, TDataAction &Action);
    void EditError(TDataSet &DataSet, const DatabaseError &E, TDataAction &Action);
    void DeleteError(TDataSet &DataSet, const DatabaseError &E, TDataAction &Action);

    // --- Identifiers and locks. Key 0 is the current row's, -1 the whole table ---

    int GetLastI();
    void SetLock(int AIde);
    bool CheckLock(int AIde, bool Silent);
    void ReleaseLock(int AIde); // a release that the server refuses is left behind, to be tried again
    static void releaseLocksLeftBehind();
    static void forgetLocksLeftBehind(); // after a last try: the common database is about to be left
    void SetF6Fields();
    std::vector<RADOTable *> RTL; // locked, tested and released together with this table
    void AddRTL(RADOTable *AR);

    // --- Versions and structure ---

    bool CVDone = false;
    TDateTime LastVerDate = 0;
    std::vector<TFieldLength> arrFL;
    bool CheckVer(bool WriteMode); // the structure upkeep is due for the running program
    void DeleteVer();
    bool CreateTable(bool Force);
    bool CreateField(const QString &FieldName, TFieldType FieldType, int Size, bool IsNull, int Default,
                     bool Force);
    bool AlterField(const QString &FieldName, TFieldType FieldType, int Size, bool IsNull, int Default,
                    bool Force);
    bool FieldExists(const QString &FieldName, bool ForceBin);
    TFieldType FieldType(const QString &FieldName);
    int FieldLength(const QString &FieldName);
    QString FieldCollation(const QString &FieldName);
    bool IndexExists(const QString &IndexName);
    void CreateIndex(const QString &IndexName, bool Unique, const QString &IndexFieldNames,
                     const QString &InclFields = {});
    bool DropIndex(const QString &IndexName);
    bool DropField(const QString &FieldName, bool Force);
    bool DropFieldDefault(const QString &FieldName, bool Force);
    bool DropPrimaryKey();
    bool AddPrimaryKey(const QString &FieldName);
    bool DropTable();
    void DropSystemFields();
    void RecreateTable();
    void CheckFieldsLength();
    void CreateFieldsFromTable(RADOTable &t);
    void CreateFieldsFromTable2(RADOTable &t);
    void _ExecSQL(const QString &Query);

    // --- Field history and change log ---

    bool DoHistory = false, DoLocalHistory = true;
    std::vector<THistoryField> HistoryFields;
    QStringList FieldGroups;
    void AddHistoryField(const QString &s, int n, int Master = 0, const QString &Default = {});
    bool IsHistoryField(const QString &s, int &Group, int &Master, QString &Default) const;
    void AddFieldGroup(const QString &s);
    void InsertIntoHTable();
    bool CheckHTable();
    void DeleteFromHTable(bool All);
    void UpdateHistoryDates();
    void CreateTableLog(int Ide, int Mode, int F7, int MasterIde);

    // --- Direct writes: the row in the component keeps its old value, but for FastSetValue ---

    void SetIntegerField(const QString &Field, int Value);
    void IncIntegerField(const QString &Field);
    void DecIntegerField(const QString &Field);
    void SetBooleanField(const QString &Field, bool Value);
    void SetFloatField(const QString &Field, double Value);
    void SetCurrencyField(const QString &Field, Money Value);
    void SetStringField(const QString &Field, const QString &Value);
    void NullifyField(const QString &Field);
    void FastSetValue(const QString &FieldName, const Variant &Value);

    // --- Code fields: small integers shown as texts ---

    std::vector<TSI> arrSI;
    std::vector<TSI> DeclaredCodes;                       // of the module's list: attached at every open
    const TSI *CodeTexts(const QString &FieldName) const; // none when the field has no texts
    void SetSmallIntValTables(const QString &FieldName, const QStringList &Texts,
                              const std::vector<int> &Values = {});
    void ShowCodesAsTexts(TField &AField);    // gives the field handlers that read its CodeTexts
    void GetSmallIntValField(TField &AField); // applies the texts that users gave instead
    void GetSmallIntValTables();
    QStringList GetSmallIntVals(TField &AField);

    // --- Row checksums ---

    bool CRCRestricted = false;
    QString CRCFieldError; // the field that failed the last check
    void GenCRC();
    void GenCRCForAll();
    bool CheckCRC();
    bool CheckCRCRecord();
    void CRCAddExclField(const QString &FName);

    // --- Coded columns ---

    void EncryptFieldsLength();
    void EncryptTable(bool Mode, const QString &Filter);

    // --- Deleting ---

    std::vector<TRIDetail> ListOfRIDetails; // the tables that refer to this one
    bool GetRIDetails(int &n, QString &_s);
    void AddRI(const QString &_DetailField, const QString &_MasterField, RADOTable &_MasterT);
    void DelRI(const QString &OutTableName, const QString &_DetailField);
    bool DeleteRecords();
    bool Empty();
    void EmptyTable();
    void DeleteAllSelectedRecords();

    // --- What users defined: fields, triggers, workflow; texts with references to fields ---

    QStringList UserFieldNames, SystemFieldNames;
    QStringList arrNCP; // fields that a copied row doesn't take over
    int IlUT = 0, IlUA = 0;
    void _AddUserFields(const QString &SpecialName);
    void DefUserFields();
    void CalcUserFields(int FTrigger);
    bool IsUserField(const QString &s) const;
    // What people have entered into the current row's fields of users: a rule that makes a second row of it
    // takes them along.
    std::vector<std::pair<QString, Variant>> EnteredUserValues() const;
    void AddNCPField(const QString &s);
    bool IsNCPField(const QString &s) const;
    void CheckUserTriggers();
    void DoUserTriggers(int Trigger, const QString &TriggerFieldName = {});
    void CheckUserActions();
    void DoUserActions(int Rodz, int IDoc, int IAction);
    int CheckTableUserActions(int Ide);
    QString ParseUserObject(const QString &S, bool SpecChar = false);
    QString ChangeUserConsts(const QString &S);
    TField *GetFieldToSet(QString &U); // removes the prefix from U
    static QString RemoveSpecChar(const QString &S);

protected:
    void DoBeforeOpen() override;
    void DoAfterOpen() override;
    void DoBeforeClose() override;
    void DoAfterClose() override;
    void DoBeforeInsert() override;
    void DoAfterInsert() override;
    void DoBeforeEdit() override;
    void DoAfterEdit() override;
    void DoBeforePost() override;
    void DoAfterPost() override;
    void DoBeforeCancel() override;
    void DoAfterCancel() override;
    void DoBeforeDelete() override;
    void DoAfterDelete() override;
    void DoBeforeScroll() override;
    void DoAfterScroll() override;
    void DoOnCalcFields() override;
    void DoOnNewRecord() override;
    void changeRefused() override;
    void leavingRow(bool dropped) override;
    bool keepRow(const Variant &key, const ado::Recordset *former) override;
    bool step(int direction) override;
    bool hasEnded(int direction) override;
    void runChange(const std::function<void()> &change) override;
    QByteArray contentOnServer(const TField &field) const override;
    void followMaster(bool otherValues) override;
    void catchUp() override;
    void forgetWaiting() override;

private:
    friend class RBuffer;

    void endBatchOfDetails(tsOps TransMode);

    void sendToWindow(int MessageID); // to the bound window, when there is one
    // LQ, closed, with a statement made from parts of the table's SELECT and the values of its parameters.
    TADOQuery &derivedQuery(const QString &sql, TADOConnection *connection);
    void copyDetails(int fromIde, int toIde); // on the server, the rows of every detail table

    // Opening
    std::unique_ptr<ado::Recordset> readRows() override;
    void runBeforeOpenHandler();
    void addOwnFields();
    void addUserDefinitions();
    void AddPCDFields();
    void CreateLpField();
    void CheckSysFields();
    void SetSysDisplayLabels();
    void buildSelect();
    void SetPFilter();
    void linkToMaster();
    QString employerCondition() const;
    void addFilter(QString &filter);
    void addCondition(const QString &condition);
    QString selectItem(const TField &field);
    void prepareAsLookupSource();
    void openOrdinaryLookups();
    bool isReadDenied() const; // some SELECT of the table's database is
    void hideColumn(const QString &name);
    void showHiddenColumns();
    void checkOrderValuesDiffer();
    void renumber(const QString &FieldName);
    bool BeforeOpenRunning = false;
    quint64 PreparedInRound = 0;
    std::vector<std::pair<ComponentPointer<TField>, QString>> HiddenOrigins; // what "NULL" stands in for
    bool FirstOpen = true, FReopening = false, FInternalOpening = false, FCFilterReopening = false;
    bool LpFieldCreated = false, BatchDetails = false, LogRecord = false, FieldCreateError = false;
    bool CalcRefreshFlag = false, LookupsFlag = false, CheckingJIndex = false;
    bool FIsCRCField = false, FIsHighField = false, FIsIdeField = false, FIsKolField = false;
    quint32 OpenStart = 0;

    // Event switches
    bool FDisableEvents = false, FDisableScrollEvents = false, FDisablePostEvents = false;
    bool FDisableEditEvents = false, FEnableCalcFields = true;

    // Filters and sorts
    int takeLevel(int &depth, QStringView operation) const; // of a stack; throws when that is full
    bool reopenWithoutHandlers();                           // false when it failed
    void applyFilters(const TSetFilter &wanted, bool filteredWhileHighOnly, bool rowStays);
    bool passesNewFilters(const QString &filter, const QString &condition) const;
    void keepingPosition(bool stays, const std::function<void()> &change);
    void setClientFilter(const QString &text, bool on);
    void setClientSort(const QString &text);
    void resort(const QString &text);
    QString OldCFilter; // the one last applied by ResetFilter
    int FilterLevel = 0, SortLevel = 0;
    std::array<TSetFilter, tableLevels> LastFilter;
    std::array<QString, tableLevels> LastSort;

    // Reading again and finding
    struct Counter;
    int FTimesRead = 0;
    int AccountedRef = -1; // up to this value the counter stands for changes that were read or made here
    bool ChangedUncounted = false; // by another component, in a transaction that holds the counter back
    bool expressionsFail = false;  // those of users' fields, at the latest reading
    std::unique_ptr<RowFollower> follower; // since all rows were read last
    bool TrustsCounter = false;            // for the next reading: what it doesn't count, others didn't write
    // What this program had written before the rows were read last; none: they were those of another master
    // or condition before.
    std::optional<std::array<quint64, 2>> writtenBefore;
    // From the current row on; none without a row and without a key.
    WalkOrder *hostsWalk(bool beginsAnew = false);
    std::unique_ptr<HostWalks> walks;
    void forgetChosenRows();        // here and on all levels below
    Variant chosenRow;              // its key
    bool hasBeenWalkedOver() const; // the host's walk has ended, and he means no row
    int hostMovesAt = -1;           // the value of RulesAtWork at which his move runs
    bool goToPosition(const QByteArray &Position);
    bool stayAt(qint64 key, bool isHidden, bool isRemoved, const ado::Recordset *former);
    void requeryByCounter(bool MasterDetail);
    void openOrRepair();
    void bringUpToDate(bool Ref);
    Variant outermostIde(flrOps Mode);
    QString positionFieldName() const;
    Variant keyAt(const QByteArray &Position) const; // null for none

    // Master and details
    int currentIde() const; // 0 without a row and without X_I
    int masterValue() const;
    TMasterDetail *entryInMaster() const;
    void refreshDetail(RADOTable &detail, bool InsertMode);
    void noteMasterKey();
    void takeMasterKey();
    void refuseWithoutMaster() const;
    void keepingDetails(const std::function<void()> &change);
    ComponentPointer<TDataSource> FMasterSource;
    int LastMasterIde = 0, LastRef = 0;
    bool FLFormVisible = false, DisableScrollSetTrans = false, DisableSendBeforeEdit = false;

    // Waiting
    enum class Urgency { none, closedDetails, seen };
    Urgency urgency() const; // the greatest, here and further down
    bool isWatched() const;
    void followOrWait(bool otherMaster, const std::function<void()> &read);
    void openDetails();
    void oweRows(bool otherMaster);
    void startWaiting();
    void letLeadersCatchUp() const;
    void prepareOwnRead();
    void readOwedRows();
    void runWhatWasPutOff();
    std::function<void()> putOff;
    bool owesRows = false, catchingUp = false;
    QByteArray owedPosition;  // empty: the first row
    QByteArray firstPosition; // that row, once it was read
    std::vector<RADOTable *> steered, steeredBy;

    // The detached window: handle, position and detail switch of each level
    struct Detaching {
        bool position = false, details = false, filter = false;
    };
    void detach(Detaching what, const QString &NewFilter = {}, const QString &NewCFilter = {});
    void reattach(Detaching what);
    void walkDetached(const std::function<bool()> &goOn); // asked at each row; the position comes back
    void markOnServer(int Mode);
    void markRowByRow(int Mode);
    QString expandPlaceholders(const QString &text, bool SpecChar);
    QString keyList();
    int DisableLFormLevel = 0;
    std::array<int, tableLevels> Last_LFormHandle{};
    std::array<QByteArray, tableLevels> BM;
    std::array<bool, tableLevels> MD{};
    std::array<std::unique_ptr<RowPositions>, tableLevels + 1> detailRows; // the first: of level -1

    // Editing
    bool FBeforeNewRecord = false, DeletingAborted = false;
    bool DoUpdateJAfterInsert = false, DoUpdateJAfterEdit = false;
    int BeforeInsertIde = 0, BeforeDeleteIde = 0, BeforeInsertJ = 0, BeforeEditJ = 0;
    std::vector<int> FKeys; // keys of lookup fields before the change, one for each field

    // What the running insert or edit has taken, and gives back however it ends.
    struct HeldLock {
        ComponentPointer<RADOTable> table;
        int key = 0;
        bool wasHeld = false; // the user had it before
    };
    struct OngoingChange {
        std::vector<HeldLock> locks;
        bool droppedFilter = false, beganTransaction = false, needsMaster = false;
        Variant masterKey; // under which the insert began; null when the master's row was not stored
    } ongoing;

    void refuse(const QString &Text) const;
    void refuseOnGoneRow() const;
    void refuseWhenRowIsGone();
    void checkMayEdit();
    bool isAlienRow() const;
    int integerOf(QStringView FieldName) const; // 0 without such a field
    Variant currentKey() const;
    bool transactsItself() const { return _AutoTransact && _LFormHandle != 0; }
    void beginOwnTransaction();
    void startInsert();
    void startEdit();
    void stampCreator();
    void fillLookupsOfNewRow();
    void rememberLookupKeys(QStringView OnlyOfKey = {});
    bool lookupKeysChanged() const;
    void restoreDroppedFilter();
    void tellFormOfEnd(int Message);
    void writeBackHistoryValue(const THistoryField &Entry);

    void setOrderValue();
    void confirmPost();
    void stampRow();
    void setEmployer();
    void scrambleSecrets();
    void keepCodedTexts(bool Reassign);
    void refreshAfterPost();
    void renumberAround(int I, int J);
    int renumberOnServer(int I, int J, int From); // gives the rows that it moved
    void renumberHeldRows(int I, int From);
    void reportPost(const QByteArray &Position, const Variant &Key);

    struct TakenLock {
        int key = 0, firm = 0, user = 0;
        bool operator==(const TakenLock &) const = default;
    };
    std::vector<TakenLock> takenLocks;
    void runBeforeInsertHandler();
    bool takeLock(int Key); // false: the user had it already, or no locks are taken
    void holdLock(RADOTable &Table);
    void releaseLocks();
    bool takesPartInLocking() const;
    void updateColumn(const QString &Field, const QString &Expression, const Variant &Value = {});
    bool marksInList() const;
    void markRow(bool Selected);

    const THistoryField *changedHistoryField(int Group, bool EmptyIsEqual) const;
    void settleHistory();
    bool logsChanges() const;
    int loggedIde() const;
    int GetMasterIde() const;
    QString loggedValues() const;
    void writeLog(int Ide, int Mode, int F7, int MasterIde, const QString &Values);

    // What users defined
    void removeUserFields();
    void addUserFields(const QString &outwardName);
    TField *addUserField(const rado::UserField &definition); // none when it can't be made
    bool hasUserColumn(const rado::UserField &definition);
    void showAsPeopleWrite(TField &field);
    void setDefault(const rado::UserField &definition);
    void calculate(const rado::UserField &definition);
    double formulaValue(const QString &formula) const;
    // Read at the open and never changed: a handler may reopen the table while they are gone through.
    std::shared_ptr<const std::vector<rado::UserField>> userFields;
    std::vector<ComponentPointer<TField>> fieldsOfUsers;
    quint32 triggerMoments = 0; // the bit of each moment at which a trigger waits

    // Deleting
    int deletedKey = 0, deletedCreator = 0;     // X_I and X_F7 of the row that is being deleted
    std::unique_ptr<ado::Recordset> deletedRow; // for what users have defined after it
    void refuseWhenReferredTo();
    int deleteSelectedRows();
    void deleteOrMark();

    // Structure and checksums
    int VerMajor = 0, VerMinor = 0, VerCompile = 0;
    TDateTime VerDate = 0;
    QString FLConnectionString; // for which arrFL was made
    bool mayChangeStructure(bool Force = false) const;
    void forgetFields();
    bool LastCV = false;
    int CVFIde = 0;
    bool CRCNeedGen = false;
    QStringList CRCExcludedFields;
};
