#pragma once

#include "platform/dataset/component.h"

#include <functional>

class TDataSet;
class TField;

// Stands between a dataset and those who follow it: handlers and detail datasets.
class TDataSource : public TComponent {
public:
    explicit TDataSource(TComponent *owner = nullptr) : TComponent(owner) {}
    ~TDataSource() override;

    TDataSet *DataSet() const { return dataSet; }
    void SetDataSet(TDataSet *newDataSet);

    std::function<void(TDataSource &Sender)> OnStateChange;
    // Field: the one whose value changed; none when the whole row did (scroll, requery, post ...).
    std::function<void(TDataSource &Sender, TField *Field)> OnDataChange;

private:
    friend class TDataSet;
    TDataSet *dataSet = nullptr;
};
