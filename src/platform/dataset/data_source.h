#pragma once

#include "platform/dataset/component.h"

#include <functional>

class TDataSet;
class TDataSource;
class TField;
enum class TDataSetState : quint8;

enum class TDataChange : quint8 {
    Value,  // one field's
    Row,    // the same row reads differently: edited, posted, cancelled
    Moved,  // another row is current
    Reread, // the rows were read anew
};

// Somebody who follows a data source: a detail dataset, a control.
class TDataLink {
public:
    virtual ~TDataLink();

    TDataSource *DataSource() const { return source; }
    void SetDataSource(TDataSource *newSource);
    TDataSet *linkedTable() const; // none without a source

protected:
    friend class TDataSource;
    virtual void DataChanged(TDataChange Change, TField *Field) = 0;
    // The row is about to be left or written: write or drop what hangs on it.
    virtual void CheckBrowseMode() {}
    virtual void UpdateRecord() {} // it is about to be written: give it what has been typed
    virtual void StateChanged() {} // of the table, or it is another one

private:
    TDataSource *source = nullptr;
};

// Stands between a dataset and those who follow it.
class TDataSource : public TComponent {
public:
    explicit TDataSource(TComponent *owner = nullptr) : TComponent(owner) {}
    ~TDataSource() override;

    TDataSet *DataSet() const { return dataSet; }
    void SetDataSet(TDataSet *newDataSet);
    TDataSetState State() const;
    int LinkCount() const { return int(links.size()); }

    std::function<void(TDataSource &Sender)> OnStateChange;
    // Field: the one whose value changed; none when the whole row did (scroll, requery, post ...).
    std::function<void(TDataSource &Sender, TField *Field)> OnDataChange;

private:
    friend class TDataSet;
    friend class TDataLink;

    void stateChanged(); // nothing when the handler knows the state already
    void dataChanged(TDataChange change, TField *field);
    void checkBrowseMode();
    void updateRecord();

    TDataSet *dataSet = nullptr;
    std::vector<TDataLink *> links;
    TDataSetState toldState{};
};
