// Disks that are full or fail at any moment of a save, and power cuts after it: all is stored or nothing, and
// whoever has saved hears which.

#include "platform/sqlserver/store/store.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <QDir>
#include <QSet>

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using namespace sqlserver;
using namespace std::string_literals;

namespace {

// --- SQLite's calls of the system, of which so many in a row fail

int callsUntilFailure = 0, failuresInARow = 1;

bool failsNow() { return --callsUntilFailure <= 0 && callsUntilFailure > -failuresInARow; }

template <auto call, int error, typename... Arguments>
auto failing(Arguments... arguments) {
    if (!failsNow())
        return call(arguments...);
    errno = error;
    return decltype(call(arguments...))(-1);
}

// A folder that opens, but can't be synchronised.
int openFolder(const char *path, int *file) {
    *file = ::open(failsNow() ? "/dev/null" : path, O_RDONLY | O_CLOEXEC);
    return *file < 0 ? SQLITE_CANTOPEN : SQLITE_OK;
}

struct SystemCall {
    const char *name;
    sqlite3_syscall_ptr function;
};
const SystemCall failures[] = {
    {"pwrite", sqlite3_syscall_ptr(failing<::pwrite, ENOSPC, int, const void *, size_t, off_t>)},
    {"pwrite64", sqlite3_syscall_ptr(failing<::pwrite64, ENOSPC, int, const void *, size_t, off64_t>)},
    {"write", sqlite3_syscall_ptr(failing<::write, ENOSPC, int, const void *, size_t>)},
    {"unlink", sqlite3_syscall_ptr(failing<::unlink, EIO, const char *>)},
    {"openDirectory", sqlite3_syscall_ptr(openFolder)},
};

void replaceSystemCall(const SystemCall &call) {
    sqlite3_vfs *system = sqlite3_vfs_find(nullptr);
    system->xSetSystemCall(system, call.name, call.function);
}

// --- Files that a power cut would bring back, as their folder was not synchronised since

QSet<QString> removedFiles;

int removeForNow(const char *path) {
    removedFiles.insert(QFile::decodeName(path));
    return ::rename(path, (path + ".removed"s).c_str());
}

void cutPower() {
    for (const QString &file : std::exchange(removedFiles, {}))
        QFile::rename(file + u".removed"_s, file);
}

const QStringList databaseSets[] = {{u"common"_s}, {u"common"_s, u"firm"_s}};

struct SavingStore {
    explicit SavingStore(const QStringList &databases)
        : databases(databases), server(databases), store(new Store(server.folder())) {
        forEach("CREATE TABLE {} (N)");
        forEach("INSERT INTO {} VALUES (0)");
    }

    void forEach(const QByteArray &sql) const {
        for (const QString &database : databases)
            store->run(QByteArray(sql).replace("{}", store->schema(database) + ".T"));
    }

    bool save() const {
        const auto partner = std::make_shared<Store>(server.folder()); // the program's other connection
        try {
            store->begin();
            store->shareCommitWith(partner, databases.back());
            forEach("UPDATE {} SET N=N+1");
            store->commit();
            return true;
        } catch (const Exception &) {
            store->rollback();
            return false;
        }
    }

    void expectStored(qint64 saves) const {
        Store next(server.folder());
        for (const QString &database : databases) {
            Statement statement = next.prepare("SELECT N FROM " + next.schema(database) + ".T");
            ASSERT_TRUE(statement.step());
            ASSERT_EQ(statement.integer(0), saves) << database.toStdString();
        }
    }

    QStringList databases;
    TemporaryServer server;
    std::unique_ptr<Store> store;
};

class FailingDisk : public testing::TestWithParam<int> {};

} // namespace

// In place of the C library's, for SQLite too.
extern "C" int fsync(int file) {
    struct stat facts = {};
    if (!removedFiles.isEmpty() && ::fstat(file, &facts) == 0 && S_ISDIR(facts.st_mode))
        for (const QString &removed : std::exchange(removedFiles, {}))
            QFile::remove(removed + u".removed"_s);
    return int(::syscall(SYS_fsync, file));
}

TEST_P(FailingDisk, SavesAllOrNothing) {
    failuresInARow = GetParam();
    for (const SystemCall &failure : failures)
        for (const QStringList &databases : databaseSets) {
            const SavingStore saving(databases);
            qint64 saves = 0;
            for (int call = 1, isOver = false; !isOver; ++call) {
                SCOPED_TRACE(failure.name + (' ' + std::to_string(call)));
                callsUntilFailure = call;
                replaceSystemCall(failure);
                saves += saving.save();
                replaceSystemCall({failure.name, nullptr});
                isOver = callsUntilFailure > 0;
                ASSERT_NO_FATAL_FAILURE(saving.expectStored(saves));
                ASSERT_EQ(QDir(saving.server.folder()).entryList({u"*-*"_s}), QStringList());
            }
        }
}

// Twice: for the save and for taking it back, so that the next to look finds what was left.
INSTANTIATE_TEST_SUITE_P(OnceOrLonger, FailingDisk, testing::Values(1, 2, 1000));

TEST(PowerCut, WhatWasSavedStays) {
    for (const QStringList &databases : databaseSets) {
        SavingStore saving(databases);
        replaceSystemCall({"unlink", sqlite3_syscall_ptr(removeForNow)});
        EXPECT_TRUE(saving.save());
        saving.forEach("UPDATE {} SET N=N+1"); // without a transaction
        replaceSystemCall({"unlink", nullptr});
        saving.store.reset();
        cutPower();
        saving.expectStored(2);
    }
}
