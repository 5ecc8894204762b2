#pragma once

#include "platform/sqlserver/store/deadline.h"

#include <QByteArray>

#include <set>

namespace sqlserver {

// Each database has a gate that lets one writer in at a time. SQLite's own lock would do that too, but it
// keeps no queue, cannot be held without writing and knows no deadlock.
//
// A gate is a range of byte locks in one file of the folder, which the system frees when a process dies. Each
// session opens that file for itself, so that two of one process exclude each other as well.
class Gates {
public:
    using Gate = qint64;
    static Gate gateOf(const QString &database);

    explicit Gates(const QByteArray &lockFile);
    ~Gates();
    Gates(const Gates &) = delete;

    bool tryEnter(Gate gate);
    // false: sessions wait for each other in a circle, and this is the one that must give way.
    bool enter(Gate gate, const Deadline &deadline);
    void leaveAll();
    const std::set<Gate> &entered() const { return held; }

    // The file's content: a number that changes whenever a database is dropped.
    quint64 dropMark() const;
    void changeDropMark();

private:
    bool lock(qint64 start, qint64 length);
    void unlock(qint64 start, qint64 length);
    bool mustGiveWay(Gate wanted) const;

    int file;
    std::set<Gate> held;
};

} // namespace sqlserver
