#pragma once

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"
#include "tables/edits_under_way.h"

#include <array>
#include <map>

// The transaction that allOrNothing or a host has begun, in the company's database and the common one. There
// is at most one.
class TransactionOfBoth {
public:
    static inline TransactionOfBoth *open = nullptr;

    // The connection that a host's batch has just put into a transaction is taken over.
    explicit TransactionOfBoth(const TADOConnection *begun = nullptr);
    ~TransactionOfBoth() { open = nullptr; }
    TransactionOfBoth(const TransactionOfBoth &) = delete;

    void begin();
    void prepareCommit(); // checks that it is whole, and takes the last steps
    void commit();
    void rollBack();

    bool owns(const TADOConnection *connection) const;
    // The one in whose session that connection's batches run.
    TADOConnection &connectionOf(TADOConnection &connection) const { return first ? *first : connection; }
    bool hasLostItsConnections() const { return !sides[0].connection && !sides[1].connection; }
    bool isIntact() const;   // some errors make a server roll back by itself
    void checkWhole() const; // throws when a part of the work was lost or must not stay

    // A step for the end of the commit, of several under one name the first. False when the server would
    // commit it apart from that connection's changes.
    bool runLast(const TADOConnection &connection, const QString &name, const std::function<void()> &step);

    // Parts that would be transactions of their own, if those could nest. One that wrote can't be taken back
    // alone.
    using Progress = std::array<ado::WriteLog::Mark, 2>;
    Progress progress() const;
    void takeBackTo(const Progress &start, const QString &reason);
    void spoil(const QString &reason);
    bool isSpoilt() const { return spoiltBy.has_value(); }
    std::optional<Progress> begunByTable;

    rado::EditsUnderWay edits;
    std::vector<std::function<void()>> *stepsAfterwards = nullptr; // none: its end is a host's
    bool ending = false;

private:
    struct Side {
        ComponentPointer<TADOConnection> connection;
        bool own = false;
        ado::WriteLog::Mark start = 0;
    };

    void readTablesAgain() const;

    std::array<Side, 2> sides;              // the company's, the common one
    ComponentPointer<TADOConnection> first; // which the other one has joined; none: each has its own
    bool commitsAtOnce = true;
    std::map<QString, std::function<void()>> lastSteps;
    std::optional<QString> spoiltBy;
};

DatabaseError takenBack(const QString &cause);

namespace rado {

// Has the step run at the end of the open transaction. False when there is none, or see runLast.
bool runWithCommit(const TADOConnection &connection, const QString &name, const std::function<void()> &step);

} // namespace rado
