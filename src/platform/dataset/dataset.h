#pragma once

#include "platform/ado/recordset.h"
#include "platform/dataset/component.h"
#include "platform/dataset/field.h"
#include "platform/dataset/field_def.h"
#include "platform/dataset/field_index.h"
#include "platform/system/exception.h"

#include <functional>
#include <memory>
#include <vector>

class TDataSet;
class TDataSource;
enum class TDataChange : quint8;

// The numbers are what hosts are told.
enum class TDataSetState : quint8 {
    Inactive = 0,
    Browse = 1,
    Edit = 2,
    Insert = 3,
    CalcFields = 5, // calculated fields are being computed, and may be assigned
    Filter = 6,     // OnFilterRecord looks at a row
    NewValue = 7,   // for SetStateFieldValue only
};

enum class TDataAction : quint8 { Fail, Abort, Retry };

struct TLocateOptions {
    bool CaseInsensitive = false;
    bool PartialKey = false;
};

// Names a row whatever the order and filter, until the rows are read again.
struct TBookmark {
    int reading = 0; // which of the dataset's; 0: no row
    ado::Recordset::Bookmark row = 0;
};

using TDataSetNotifyEvent = std::function<void(TDataSet &DataSet)>;
using TDataSetErrorEvent =
    std::function<void(TDataSet &DataSet, const DatabaseError &E, TDataAction &Action)>;
using TFilterRecordEvent = std::function<void(TDataSet &DataSet, bool &Accept)>;

// A set of rows with a current row, its fields and its events.
//
// Order of events. Each stands for a step DoX that a descendant can override around the handler X:
//   open    BeforeOpen, AfterOpen, AfterScroll (with rows)
//   close   BeforeClose, AfterClose
//   move    BeforeScroll, AfterScroll
//   insert  BeforeInsert, BeforeScroll, OnNewRecord, AfterInsert, AfterScroll
//   edit    BeforeEdit, AfterEdit
//   post    BeforePost, AfterPost
//   cancel  BeforeCancel, AfterCancel; a new row: BeforeCancel, BeforeScroll, AfterCancel, AfterScroll
//   delete  BeforeDelete, BeforeScroll, AfterDelete, AfterScroll
// Whatever leaves a row (a move, an edit, a close aside) first posts it when it was changed, else cancels it.
class TDataSet : public TComponent {
public:
    explicit TDataSet(TComponent *owner = nullptr);
    ~TDataSet() override;

    void Open() { SetActive(true); }
    void Close() { SetActive(false); }
    bool Active() const { return state != TDataSetState::Inactive; }
    void SetActive(bool active);
    TDataSetState State() const { return state; }
    bool Editing() const { return state == TDataSetState::Edit || state == TDataSetState::Insert; }
    bool Modified() const { return modified; }
    // Values that belong to the row but are kept elsewhere have been entered: whatever leaves it posts it.
    void NoteEntry() { modified |= Editing(); }

    // Moving
    bool Bof() const;
    bool Eof() const;
    bool IsEmpty() const;     // no rows, and none being inserted
    bool IsOnGoneRow() const; // it went while it was current: until the next move there is none
    void First();
    void Last();
    void Next() { MoveBy(1); }
    void Prior() { MoveBy(-1); }
    int MoveBy(int distance); // how far it went
    int RecordCount() const;  // rows that pass the filter text; OnFilterRecord is not asked
    int RecNo() const;        // from 1; -1 for a new row and without rows
    void SetRecNo(int number);
    TBookmark Bookmark() const;
    bool GotoBookmark(TBookmark bookmark); // false, and no move, when the row is gone or not shown

    // Changing
    void Insert();
    void Append();
    void Edit();
    void Post();
    void Cancel();
    void Delete();
    void Requery();         // reads the rows again and goes to the first
    void Refresh();         // reads the rows again and stays on the same one
    void CheckBrowseMode(); // leaves a row that is being edited or inserted, as a move does
    // While it is not empty, a row that is being entered is neither posted nor dropped by a move: that is
    // refused with this text.
    QString RefusalToLeave;

    // Finding. Several fields are separated by ";", their values are an array then.
    bool Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options = {});
    // The ResultFields of the row found, null when there is none. The current row stays.
    Variant Lookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields);

    const QString &Filter() const { return filterText; } // see ado::Recordset
    void SetFilter(const QString &text);
    bool Filtered() const { return filtered; }
    void SetFiltered(bool on); // applies both the text and OnFilterRecord

    // Fields
    const std::vector<TField *> &Fields() const { return fields; }
    int FieldCount() const { return int(fields.size()); }
    // Letter case is ignored. A rule that names its field writes table[u"Nazwisko"]; FieldByName is for names
    // that are made at run time. Both throw when there is no such field, FindField gives none.
    TField &operator[](WrittenName name) const;
    TField &FieldByName(QStringView name) const;
    TField *FindField(QStringView name) const { return fieldIndex.find(fields, name, hashOfName(name)); }
    TFieldDefs FieldDefs;
    // Makes a field of the type and name, owned by this dataset when no owner is given.
    TField &AddField(TFieldType type, const QString &name, int size = 0, TComponent *owner = nullptr);
    void ClearFields(); // frees all field objects
    // Writes one value of the current row at once, without editing the row: State is NewValue.
    virtual void SetStateFieldValue(TDataSetState State, TField &Field, const Variant &Value);

    // While off, calculated fields are not computed again after an assignment.
    bool AutoCalcFields = true;

    // Data sources and linked details hear nothing while the controls are disabled; calls nest.
    void DisableControls() { ++controlsDisabled; }
    void EnableControls();
    bool ControlsDisabled() const { return controlsDisabled > 0; }

    // The rows themselves; none while closed. After moving its current row call Resync.
    ado::Recordset *Recordset() const;
    void Resync();
    bool Shows(ado::Recordset::Bookmark row); // it passes the filter text and OnFilterRecord
    // For whoever shows several rows at once: the fields read one shown row after the other, from that number
    // on and by 1 or -1, until Look answers false. The current row and all who follow notice nothing.
    void LookAlong(int from, int direction, const std::function<bool(int number)> &Look);

    // A descendant may put off following its master. Whatever looks at the rows (a field, Eof, a count, a
    // move, an edit) lets it catch up first, so that callers need not know.
    bool Waits() const { return waiting; }
    void CatchUp() const {
        if (waiting)
            const_cast<TDataSet *>(this)->endWaiting();
    }

    TDataSetNotifyEvent BeforeOpen, AfterOpen, BeforeClose, AfterClose, BeforeInsert, AfterInsert, BeforeEdit,
        AfterEdit, BeforePost, AfterPost, BeforeCancel, AfterCancel, BeforeDelete, AfterDelete, BeforeScroll,
        AfterScroll, BeforeRefresh, AfterRefresh, OnCalcFields, OnNewRecord;
    // Asked when the server or the dataset refuses; Fail raises the error, Abort stops silently.
    TDataSetErrorEvent OnEditError, OnPostError, OnDeleteError;
    TFilterRecordEvent OnFilterRecord;
    // Once nothing can refuse a post but the server: calls Write, in a transaction with what belongs to the
    // row.
    std::function<void(const std::function<void()> &Write)> AroundWrite;
    // Calls Change, a whole post or delete with its handlers: allOrNothing, where they write further tables.
    std::function<void(const std::function<void()> &Change)> AroundChange;

    // How many event handlers are running, of any dataset: what begins meanwhile is their work, not a
    // person's.
    static inline int RulesAtWork = 0;

protected:
    virtual void DoBeforeOpen();
    virtual void DoAfterOpen();
    virtual void DoBeforeClose();
    virtual void DoAfterClose();
    virtual void DoBeforeInsert();
    virtual void DoAfterInsert();
    virtual void DoBeforeEdit();
    virtual void DoAfterEdit();
    virtual void DoBeforePost();
    virtual void DoAfterPost();
    virtual void DoBeforeCancel();
    virtual void DoAfterCancel();
    virtual void DoBeforeDelete();
    virtual void DoAfterDelete();
    virtual void DoBeforeScroll();
    virtual void DoAfterScroll();
    virtual void DoBeforeRefresh();
    virtual void DoAfterRefresh();
    virtual void DoOnCalcFields();
    virtual void DoOnNewRecord();
    // An insert or edit failed before it had begun, so no cancel will follow. The dataset is browsing.
    virtual void changeRefused() {}
    // A reading has not given the row that was current. True when it stays, or nobody takes its place: see
    // ado::Recordset. The former rows are there when all were read anew.
    virtual bool keepRow(const Variant & /*key*/, const ado::Recordset * /*former*/) { return false; }
    // Another row is about to become current. dropped: this one is new, and will never be stored.
    virtual void leavingRow(bool /*dropped*/) {}
    void leaveRow(); // before a move
    // To the next row of a move, accepted or not. False, staying at the end, when there is none.
    virtual bool step(int direction) { return recordset->step(direction); }
    // The last move that way found no further row.
    virtual bool hasEnded(int direction) { return direction > 0 ? atEnd : atBegin; }
    virtual void runChange(const std::function<void()> &change) {
        AroundChange ? AroundChange(change) : change();
    }
    bool isInOwnStep() const { // a handler of its insert, edit, post, cancel or field runs
        return inOwnStep;
    }
    // Long contents of which few are ever read may stay on the server: the rows then hold an empty value that
    // says there is one, and the field asks for what it holds.
    virtual QByteArray contentOnServer(const TField & /*field*/) const { return {}; }
    // The fields of the row into which somebody has entered more than their columns hold: the text is too
    // long, or has letters that the code page lacks. Only their names: a text may be a secret.
    QStringList lostTexts;

    bool waiting = false;
    virtual void catchUp() {}       // clears `waiting`; runs with the controls enabled
    virtual void forgetWaiting() {} // the same, as the rows are about to go
    ado::Recordset *heldRows() const { return recordset.get(); } // without catching up
    const std::vector<TDataSource *> &sources() const { return dataSources; }

    void calculate();
    // The fields read these rows meanwhile, which have a current row of their own.
    void lookInto(std::unique_ptr<ado::Recordset> rows, const std::function<void()> &look);

    // Where the rows come from, at every open and requery. Sets FieldDefs to the columns, in their order.
    // None, while open: the rows stay as they are.
    virtual std::unique_ptr<ado::Recordset> readRows() = 0;
    virtual void rowsReplaced() {} // after an open, a requery and a close
    void countReading();           // for a readRows that has brought the rows held up to date
    virtual bool canModify() const { return true; }
    void dropRows(); // closes without the events of closing
    // Requery, but to the row with the key that the current row has, when that is still shown.
    void requeryKeeping(const QString &keyField);
    void requeryAt(const QString &keyField, const Variant &key); // while browsing; without a key to the first

private:
    friend class TField;
    friend class TDataSource;

    // For fields
    void appendField(TField &field);
    void removeField(TField &field);
    Variant storedValue(const TField &field) const;
    Variant lookupValue(const TField &field) const;
    void checkCanAssign(const TField &field) const;
    void assign(TField &field, const Variant &value);

    void endWaiting();
    void checkActive() const; // and catches up
    void checkEditing() const;
    void bindFields();
    void releaseFields();
    void setState(TDataSetState newState);
    void tell(TDataChange change, TField *field = nullptr);
    void askToLeave(); // details write or drop their changes
    void takeTyped();  // controls give the row what has been typed into them
    void attempt(const TDataSetErrorEvent &onError, const std::function<void()> &operation);
    void checkRequiredFields() const;
    void post();
    void deleteRow();

    // In the same order and behind the same filter. Gives the former rows when all were read anew.
    std::unique_ptr<ado::Recordset> reread();
    void goTo(qsizetype row, TDataChange change);
    void arrive(TDataChange change);
    bool isAccepted(); // by OnFilterRecord
    bool stepToAccepted(int direction);
    void settle();                    // on the current row, else the nearest accepted one
    void showRow(TDataChange change); // the current row is another or reads differently
    Variant valueInRow(const TField &field, ado::Recordset::Bookmark row);

    TDataSetState state = TDataSetState::Inactive;
    bool modified = false, atBegin = true, atEnd = true, filtered = false;
    bool inOwnStep = false;
    bool empty = true;       // no row is accepted
    bool calculates = false; // some field isn't a plain column
    int readings = 0;        // opens and requeries so far
    int posts = 0;           // rows that were written so far
    int controlsDisabled = 0;
    int missedChange = -1; // the greatest change that nobody was told while the controls were disabled
    QString filterText;
    std::vector<TField *> fields;
    mutable FieldIndex fieldIndex;
    std::vector<TDataSource *> dataSources;
    std::unique_ptr<ado::Recordset> recordset;
};
