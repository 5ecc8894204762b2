#pragma once

#include "platform/ado/ado_connection.h"
#include "platform/dataset/dataset.h"

enum class TCursorLocation : quint8 { Server, Client };
enum class TLockType : quint8 { ReadOnly, Optimistic, BatchOptimistic };

// A dataset over a recordset. By itself it is a table in memory, made from its FieldDefs.
class TADODataSet : public TDataSet {
public:
    explicit TADODataSet(TComponent *owner = nullptr) : TDataSet(owner) {}
    ~TADODataSet() override;

    // Rows are always read whole; the location only tells whether the dataset sorts them itself.
    TCursorLocation CursorLocation = TCursorLocation::Client;
    TLockType LockType = TLockType::Optimistic;
    int CommandTimeout = 30; // seconds, 0 waits without end

    TADOConnection *Connection() const { return connection; }
    void SetConnection(TADOConnection *newConnection); // closes the dataset

    void CreateDataSet(); // opens an empty table in memory with a column for each of the FieldDefs

    const QString &Sort() const { return sortText; }
    void SetSort(const QString &text); // "A, B DESC"; throws when a column is unknown; the current row stays
    void Requery();                    // reads the rows again and goes to the first

    // BatchOptimistic: posts and deletes are kept back until then.
    void UpdateBatch();
    void CancelBatch();

    // The rows were read anew or closed.
    std::function<void(TADODataSet &DataSet)> OnRecordsetChangeComplete;

protected:
    std::unique_ptr<ado::Recordset> readRows() override;

private:
    ComponentPointer<TADOConnection> connection;
    QString sortText;
};
