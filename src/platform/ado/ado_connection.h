#pragma once

#include "platform/ado/session.h"
#include "platform/ado/write_log.h"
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

    // Has a step run once the open transaction has ended; of several under one name the first. Its errors are
    // dropped, as the end can't be called off. Kept is false after RollbackTrans.
    void afterTransaction(const QString &name, std::function<void(bool kept)> step);
    void noticeEndOfTransaction(); // runs those steps when a batch or an error has ended it

    ado::WriteLog &Writes();               // of the datasets and of Execute
    ado::WriteLog::Mark CommittedWrites(); // other connections see what the log lists up to there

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
    void runWaitingSteps(bool kept);

    std::unique_ptr<ado::Session> session;
    ado::WriteLog writes;
    ado::WriteLog::Mark committed = 0;
    bool wasInTransaction = false; // when the log was last asked for
    std::map<QString, std::function<void(bool kept)>> waitingSteps;
    std::vector<TADODataSet *> dataSets;
};
