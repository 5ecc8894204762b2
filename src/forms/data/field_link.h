#pragma once

#include "platform/dataset/data_source.h"
#include "platform/dataset/dataset.h"

#include <utility>

class QWidget;

// Ties a control to a field of the current row: it shows the field, and gives it what people have entered
// when the row is stored or the control is left.
class TFieldDataLink : public TDataLink {
public:
    std::function<void(const TField *Field)> OnDataChange; // show it; none without a field
    std::function<void(TField &Field)> OnUpdateData;       // it takes what the control holds

    void SetDataSource(TDataSource *source);
    const QString &FieldName() const { return name; }
    void SetFieldName(const QString &field);
    void SetReadOnly(bool isReadOnly);
    bool ReadOnly() const { return isReadOnlyForUsers; }

    TField *Field() const;  // none without an open table
    bool CanModify() const; // by the field and the control

    void Edit();                                   // begins to edit the row; throws when it can't be
    void Modified();                               // people have entered something
    bool HoldsEntry() const { return isModified; } // which the field hasn't taken yet
    void Reset();                                  // what they entered is forgotten
    void UpdateRecord() override;

protected:
    void DataChanged(TDataChange Change, TField *Field) override;
    void StateChanged() override;

private:
    QString name;
    bool isReadOnlyForUsers = false;
    bool isStarting = false; // the row's edit; the control keeps what was just typed
    bool isModified = false;
};

// A control for a field of the current row.
class FieldControl {
public:
    // Other programs fill controls too. What they have put in goes into the row, as if people had entered it.
    virtual void takeGiven() = 0;

protected:
    ~FieldControl() = default;
};

// What controls do with their link when people have changed something. The first change begins the edit of
// the row; where that can't be, the control shows the field again. Without a field it keeps what it has.
void enter(TFieldDataLink &link);
// When they leave the control. What the field refuses stays in it, and it keeps the keyboard.
void store(TFieldDataLink &link, QWidget &control);

// Amounts may be typed as they are shown, with separated thousands.
void enterText(TField &field, const QString &typed);
int longestText(const TField &field); // that people may type: more would be cut off in silence
