#pragma once

#include "platform/ado/ado_dataset.h"

// A table in memory for lists that a module needs for a while, made from its field definitions. With a field
// "X_Pos" among them the rows stand in the order of that field, and a new one goes before the current row.
class TRxMemoryData : public TADODataSet {
public:
    explicit TRxMemoryData(TComponent *owner = nullptr);

    QString TableName;
    QString LQuery;
    int LastPos = 0;           // of the row that was current when an insert began
    bool Sequenced = false;    // keeps the order of "X_Pos"
    bool SequenceMode = false; // true after each open; false: new rows go to the end

    void Open();       // always gives an empty table
    void EmptyTable(); // deletes row by row, with the events of it
    // Ref is there for callers that treat all tables alike: a table in memory has no other users.
    bool Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options = {},
                bool Ref = false);

protected:
    void DoBeforeOpen() override;
    void DoAfterOpen() override;
    void DoBeforeInsert() override;
    void DoOnNewRecord() override;
};
