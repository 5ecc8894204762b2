#pragma once

#include "forms/control.h"
#include "forms/data/field_link.h"

#include <QComboBox>

#include <vector>

class RADOTable;
class TField;

// Edits the key behind a lookup field. The list has the texts of the looked-up table, and typing chooses
// among them; an emptied text clears the key. Whoever uses the control may offer a dictionary window as well.
class TRDBLookupComboBox : public QComboBox, public FittedControl, public FieldControl, private TDataLink {
public:
    explicit TRDBLookupComboBox(QWidget *parent = nullptr);

    using TDataLink::DataSource;
    void SetDataSource(TDataSource *source);
    const QString &DataField() const { return dataField; }
    void SetDataField(const QString &lookupField); // of the table; its keys are integers

    QString ListFilter;                            // an SQL condition on the rows of the list
    bool Sorted = false;                           // by the texts; else in the order of their table
    bool MatchCase = false, MatchAnywhere = false; // how a typed text chooses; else from the beginning
    int MinDropDownRows = 8;

    // The dictionary window. I is the key in force, Key the one pressed on the keyboard (as hosts number
    // them) or 0. ChooseResult begins as I; 0 clears the field.
    std::function<void(QObject &Sender, int Key, int &ChooseResult, int I)> OnKartotekaClick;
    void ShowKartotekaForm(int Key);
    void ShowComboWindow() { ShowKartotekaForm(0); }

    // Fills the list, from the database only when something has changed since the last time. isFiltering:
    // while one types.
    void FillList(const QString &Text, bool isFiltering, bool updatesResult);
    void FillLookupResult();                              // gives the edited row the text of its new key
    const std::vector<int> &Keys() const { return keys; } // of the items
    void take(int key);                                   // into the row; 0 clears the field
    void takeGiven() override; // the item that reads so; one that the list lacks changes nothing
    void CloseUp();            // the chosen item goes into the table

    // By its place in the whole list, also when nobody has opened that. -1 is none, and clears the field; but
    // the place of the present item changes nothing, also when the list lacks it.
    int placeOfItem();
    void takeItem(int place);

    void showPopup() override;
    void hidePopup() override;

protected:
    void DataChanged(TDataChange Change, TField *Field) override;
    void StateChanged() override;
    void keyPressEvent(QKeyEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

    TField *keyField() const; // none without one
    RADOTable *lookupTable() const;
    void store(int key); // into the row
    void showValue();
    virtual void tellOfReading(RADOTable &source); // the host may prepare the table of the list

    void takeMarked(); // the item that is marked in the list

    bool asksAnew = false; // ChooseResult begins as 0

private:
    struct Row {
        QString text;
        int key;
    };
    // On what the rows of the list depend.
    struct Reading {
        int lastRef = -1, masterKey = 0;
        QString filter, query, connection; // firms have tables of the same name and counter
        friend bool operator==(const Reading &, const Reading &) = default;
    };

    TField *lookupField() const; // none without one
    int keyInForce() const;      // 0 for none

    void readRows(RADOTable &source);
    Reading readingOf(const RADOTable &source) const;
    void showItems(const QString &typed);
    void fitList();
    void takeTyped(const QString &typed);
    bool asksForDictionary(const QKeyEvent &event);

    QString dataField;
    std::vector<Row> allRows;
    std::vector<int> keys;
    bool isTyped = false; // what marks the item, which the list then takes when it closes
    Reading lastReading;
};
