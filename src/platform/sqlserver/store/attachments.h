#pragma once

#include "platform/sqlserver/store/folder.h"
#include "platform/sqlserver/store/gates.h"

#include <list>

struct sqlite3;
struct sqlite3_backup;

namespace sqlserver {

// A database that the connection has open.
struct Attachment {
    QString name;      // as it was created
    QString folded;    // as it is compared
    QByteArray alias;  // SQLite's name of it
    QByteArray schema; // the same, quoted
    Gates::Gate gate = 0;
    quint64 lastUse = 0;             // the number of the work that asked for it last
    sqlite3_backup *latch = nullptr; // see Attachments::letGoOfRead
    int number = 0;                  // another each time that the file is attached
    bool isOwn = false;              // see Attachments::keep
    bool isTemporary() const { return alias == "temp"; }
};

// The files of one SQLite connection: master is its main file, the others come and go.
class Attachments {
public:
    explicit Attachments(sqlite3 *handle);
    ~Attachments();
    Attachments(const Attachments &) = delete;

    Attachment *find(const QString &database);
    const Attachment *findAlias(QByteArrayView alias) const;

    // The session's own database stays attached. Once it was dropped, a new one of its name is a stranger's.
    void keep(const QString &database);
    bool hasLost(const QString &database) const { return !lost.isEmpty() && lost == foldedName(database); }

    bool isFull() const;
    qsizetype changed() const; // how many files the open transaction has changed
    int attach(const QString &database, const QByteArray &file); // SQLite's result code

    // The following want no statement to be running.

    // Detaches the one that has not been used for longest; false when all are needed by that work or written.
    bool makeRoom(quint64 work);
    void detachDropped();
    // Unlocks the files that the open transaction has only read.
    void letGoOfRead();

private:
    void add(const QString &name, const QByteArray &alias);
    void setLatch(Attachment &attachment);
    void detach(std::list<Attachment>::iterator attachment);
    int stateOf(const Attachment &attachment) const;

    sqlite3 *handle;
    sqlite3 *nothing = nullptr; // an empty database in memory, the source of the latches
    std::list<Attachment> all;
    QString lost; // the own database, once it was dropped
    int made = 0;
};

} // namespace sqlserver
