#pragma once

#include "platform/ado/ado_connection.h"
#include "platform/dataset/dataset.h"

enum class TCursorLocation : quint8 { Server, Client };
enum class TLockType : quint8 { ReadOnly, Optimistic, BatchOptimistic };

// A dataset over a recordset. By itself it is a table in memory: every open gives an empty one, with a column
// for each of the FieldDefs and of the fields.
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

    QString Sort() const;              // empty while closed
    void SetSort(const QString &text); // "A, B DESC"; throws when a column is unknown; the current row stays

    // BatchOptimistic: posts and deletes are kept back until then, and written or dropped together.
    void UpdateBatch();
    void CancelBatch();

    // After every open, requery and close.
    std::function<void(TADODataSet &DataSet)> OnRecordsetChangeComplete;

protected:
    std::unique_ptr<ado::Recordset> readRows() override;
    void rowsReplaced() override;
    bool canModify() const override { return LockType != TLockType::ReadOnly; }

private:
    friend class TADOConnection;
    void endBatch(void (ado::Recordset::*operation)());

    ComponentPointer<TADOConnection> connection;
    bool isListed = false; // among the connection's open datasets
};
