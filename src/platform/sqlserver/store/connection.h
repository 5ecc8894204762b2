#pragma once

#include "platform/sqlserver/store/attachments.h"
#include "platform/sqlserver/store/folder.h"
#include "platform/sqlserver/store/statement_cache.h"
#include "platform/sqlserver/store/store.h"

#include <exception>

namespace sqlserver {

// What stands behind a Store and its statements. Running statements is in connection.cpp, the course of work
// and of transactions in connection_work.cpp.
//
// Why nobody hangs: a session waits only when it holds no file for reading, so a commit waits only for
// readers that are running; and a circle of writers at their gates is found by Gates.
class Connection {
public:
    explicit Connection(const QString &folder);
    ~Connection();

    void perform(const std::function<void()> &work, bool writes);
    void commit(const std::function<void()> &beforeOthersWrite = {});
    void rollback();

    // Within work.
    const Attachment &use(const QString &database);
    void enterGate(Gates::Gate gate);

    Prepared &borrow(const QByteArray &sql);
    bool step(Prepared &prepared);
    [[noreturn]] void throwError(const Prepared *prepared = nullptr);

    sqlite3 *handle() const { return opened.get(); }

    Folder folder;
    Gates gates;
    std::unique_ptr<sqlite3, int (*)(sqlite3 *)> opened;
    Attachments attachments;
    StatementCache statements;

    Deadline deadline;
    bool inTransaction = false; // the caller's; SQLite's begins with its first write
    Writing writing = Writing::allowed;
    quint64 epoch = 0;
    // Another number, in the whole process, once a database was let go that this session wrote, or work was
    // taken back.
    quint64 tenure = 0;
    void endTenure();
    const Prepared *running = nullptr;   // the innermost statement that is taking a step
    std::exception_ptr thrownInFunction; // on its way through SQLite
    std::function<void(const RefusedRow &)> explainRefusal;

private:
    // Thrown through the work to its outermost call.
    struct StartAgain {
        enum class Why { Busy, Gate, NoRoom } why;
        Gates::Gate gate = 0;
    };

    void performOutermost(const std::function<void()> &work);
    void performNested(const std::function<void()> &work);
    void tryOnce(const std::function<void()> &work);
    void detachDropped();
    void finishWork();
    void takeBack(bool toSavepoint) noexcept;
    void waitAtGate(Gates::Gate gate);
    void commitFiles(const Deadline &until);
    void control(const QByteArray &sql);
    int tryControl(const QByteArray &sql);
    bool sqliteInTransaction() const;

    bool working = false;
    quint64 workNumber = 0;
    int fileErrors = 0;      // of this work
    bool fileFailed = false; // for good
    bool interruptible = false;
    quint64 dropMark = 0;
    bool looksForDropped = false;
};

} // namespace sqlserver
