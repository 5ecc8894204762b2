#pragma once

#include "platform/ado/session.h"
#include "platform/dataset/component.h"

#include <functional>

class TADODataSet;

// A connection to one database, shared by the datasets that name it.
class TADOConnection : public TComponent {
public:
    explicit TADOConnection(TComponent *owner = nullptr) : TComponent(owner) {}
    ~TADOConnection() override;

    QString ConnectionString; // taken at Open
    int ConnectionTimeout = 15;
    int CommandTimeout = 30; // of Execute; datasets have their own

    void Open();  // nothing when it is open
    void Close(); // closes its datasets first; an open transaction is rolled back
    bool Connected() const { return session != nullptr; }

    // One at a time: beginning a second one is an error.
    void BeginTrans();
    void CommitTrans();
    void RollbackTrans();
    bool InTransaction() const;

    int Execute(const QString &sql); // rows affected

    // The datasets that are open on this connection, in the order of their opening.
    int DataSetCount() const { return int(dataSets.size()); }
    TADODataSet *DataSets(int index) const { return dataSets[size_t(index)]; }

    ado::Session &Session(); // opens the connection when needed

    // How sessions are made; tests put their own here.
    std::function<std::unique_ptr<ado::Session>(const QString &connectionString, int timeout)> OpenSession =
        ado::openSession;

private:
    friend class TADODataSet;
    std::unique_ptr<ado::Session> session;
    std::vector<TADODataSet *> dataSets;
};
