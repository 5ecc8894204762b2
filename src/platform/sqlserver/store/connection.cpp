#include "platform/sqlserver/store/connection.h"

#include "platform/sqlserver/functions/collation.h"

#include <QFile>
#include <QFileInfo>
#include <QScopedValueRollback>

#include <sqlite3.h>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr int stepsBetweenLooksAtTheClock = 20'000;
// After a process was killed, two that clear up its journal at once may miss a file; the next try works.
constexpr int fileErrorsTolerated = 20;

// A commit over several files is atomic only when the main one is a real file. Without leave to create, a
// database that was dropped a moment ago does not come back as an empty one.
sqlite3 *openMaster(const Folder &folder) {
    const QByteArray file = folder.fileOf(u"master"_s);
    sqlite3 *handle = nullptr;
    const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX | SQLITE_OPEN_EXRESCODE;
    if (const int result = sqlite3_open_v2(file.constData(), &handle, flags, nullptr)) {
        sqlite3_close(handle);
        fail(Error::NoServer,
             {QFile::decodeName(file) + u": "_s + QString::fromUtf8(sqlite3_errstr(result))});
    }
    return handle;
}

// Sits out a short commit. Waiting longer while holding another file could stop that very commit.
int waitBriefly(void *, int tries) {
    if (tries >= 8)
        return 0;
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    return 1;
}

// In these versions a join first asks a filter that tells texts apart by their length, whatever their
// collation: 'a ' would not find 'a'. There is no pragma for it.
void switchOffBloomFilter(sqlite3 *handle) {
    constexpr unsigned bloomFilter = 0x00080000;
    const int version = sqlite3_libversion_number();
    if (version >= 3'038'000 && version < 3'042'000)
        sqlite3_test_control(SQLITE_TESTCTRL_OPTIMIZATIONS, handle, bloomFilter);
}

// What SQLite finds wrong with a statement that the binder has let pass, by the beginning of its words.
struct Complaint {
    const char *words;
    Error error;
    const char16_t *argument = u"";
};
constexpr Complaint complaints[] = {
    {"parser stack overflow", Error::NestedTooDeeply},
    {"Expression tree is too large", Error::NestedTooDeeply},
    {"misuse of window function", Error::WindowMisplaced},
    {"too many terms in compound SELECT", Error::NotSupported, u"more than 500 SELECTs in one UNION"},
    {"too many terms in", Error::NotSupported, u"more than 2000 terms in ORDER BY or GROUP BY"},
    {"too many columns", Error::NotSupported, u"more than 2000 columns"},
    {"at most 64 tables", Error::NotSupported, u"more than 64 tables in one join"},
    {"too many FROM clause terms", Error::NotSupported, u"more than 64 tables in one join"},
    {"too many arguments on function", Error::NotSupported, u"functions with more than 126 arguments"},
    {"DISTINCT is not supported for window", Error::NotSupported, u"DISTINCT together with OVER"},
    {"argument of ntile", Error::NotSupported, u"NTILE with less than one group"},
    {"string or blob too big", Error::NotSupported, u"values of more than a gigabyte"},
};

[[noreturn]] void failAsStatement(const QByteArray &words) {
    if (words.startsWith('#'))
        throwPacked(words.constData());
    if (words == "integer overflow") // of SQLite's own sum() and abs()
        fail(Error::ArithmeticOverflow, {u"expression"_s, u"bigint"_s});
    for (const Complaint &complaint : complaints)
        if (words.startsWith(complaint.words))
            fail(complaint.error, {QString::fromUtf16(complaint.argument)});
    // Nobody foresaw this one, so whoever has to mend it needs the reason.
    fail(Error::NotSupported, {u"this statement (%1)"_s.arg(QString::fromUtf8(words))});
}

} // namespace

Connection::Connection(const QString &path)
    : folder(path), gates(folder.lockFile()), opened(openMaster(folder), sqlite3_close_v2),
      attachments(handle()), statements(handle()) {
    endTenure();
    registerCollation(handle());
    switchOffBloomFilter(handle());
    sqlite3_busy_handler(handle(), waitBriefly, nullptr);
    const auto timeIsOver = [](void *self) {
        const auto *connection = static_cast<Connection *>(self);
        return int(connection->interruptible && connection->deadline.isOver());
    };
    sqlite3_progress_handler(handle(), stepsBetweenLooksAtTheClock, timeIsOver, this);
    // Else a quoted name that is no column's passes as a text.
    sqlite3_db_config(handle(), SQLITE_DBCONFIG_DQS_DML, 0, nullptr);
    sqlite3_db_config(handle(), SQLITE_DBCONFIG_DQS_DDL, 0, nullptr);
    // A big transaction that spills into the file would shut readers out long before its commit.
    control("PRAGMA cache_spill=OFF");
    control("PRAGMA temp_store=MEMORY");
}

Connection::~Connection() { rollback(); }

const Attachment &Connection::use(const QString &database) {
    Attachment *attachment = attachments.find(database);
    if (!attachment) {
        if (attachments.hasLost(database))
            fail(Error::CannotOpenDatabase, {database});
        const std::optional<QString> name = folder.find(database);
        if (!name)
            fail(Error::UnknownDatabase, {database});
        if (attachments.isFull())
            throw StartAgain{StartAgain::Why::NoRoom};
        if (attachments.attach(*name, folder.fileOf(*name)) != SQLITE_OK)
            throwError();
        attachment = attachments.find(*name);
    }
    attachment->lastUse = workNumber;
    return *attachment;
}

void Connection::enterGate(Gates::Gate gate) {
    if (writing == Writing::refused || (writing == Writing::inTransaction && !inTransaction))
        fail(Error::OnlyReading);
    if (gates.entered().contains(gate))
        return;
    if (!gates.tryEnter(gate))
        throw StartAgain{StartAgain::Why::Gate, gate};
    if (gates.dropMark() != dropMark) // its file may be gone
        throw StartAgain{StartAgain::Why::Busy};
}

Prepared &Connection::borrow(const QByteArray &sql) {
    Prepared *prepared = statements.borrow(sql);
    if (!prepared)
        throwError();
    return *prepared;
}

bool Connection::step(Prepared &prepared) {
    const bool writes = !prepared.writtenAlias.isEmpty();
    if (writes && working) {
        const Attachment *written = attachments.findAlias(prepared.writtenAlias);
        if (written && !written->isTemporary())
            enterGate(written->gate);
    }
    int result;
    {
        const QScopedValueRollback<const Prepared *> innermost(running, &prepared);
        // SQLite answers the interruption of a write by ending the whole transaction, and the server does
        // not.
        const QScopedValueRollback mayStop(interruptible, !(writes && inTransaction));
        result = sqlite3_step(prepared.handle);
    }
    if (result != SQLITE_ROW && result != SQLITE_DONE)
        throwError(&prepared);
    return result == SQLITE_ROW;
}

void Connection::throwError(const Prepared *prepared) {
    const int code = sqlite3_extended_errcode(handle());
    const QByteArray words = sqlite3_errmsg(handle());
    if (prepared)
        sqlite3_reset(prepared->handle);
    if (thrownInFunction)
        std::rethrow_exception(std::exchange(thrownInFunction, nullptr));

    const int kind = code & 0xff;
    const bool fileMissed = kind == SQLITE_CANTOPEN || code == SQLITE_IOERR_DELETE_NOENT;
    if (working && (kind == SQLITE_BUSY || (fileMissed && ++fileErrors <= fileErrorsTolerated)))
        throw StartAgain{StartAgain::Why::Busy};
    if (kind == SQLITE_BUSY)
        fail(Error::LockTimeout);
    if (kind == SQLITE_INTERRUPT)
        fail(Error::Timeout);
    if (kind == SQLITE_CONSTRAINT && prepared && explainRefusal)
        if (const Attachment *written = attachments.findAlias(prepared->writtenAlias))
            explainRefusal({written->name, prepared->writtenTable, words, prepared->inserts});
    if (kind == SQLITE_ERROR || kind == SQLITE_CONSTRAINT || kind == SQLITE_TOOBIG)
        failAsStatement(words);
    fileFailed = true;
    fail(Error::FileFailure,
         {QFileInfo(QFile::decodeName(folder.lockFile())).path(), QString::fromUtf8(words)});
}

int Connection::tryControl(const QByteArray &sql) {
    Prepared *prepared = statements.borrow(sql);
    if (!prepared)
        return sqlite3_extended_errcode(handle());
    const QScopedValueRollback toItsEnd(interruptible, false);
    const int result = sqlite3_step(prepared->handle);
    statements.giveBack(*prepared);
    return result == SQLITE_DONE ? SQLITE_OK : result;
}

void Connection::control(const QByteArray &sql) {
    if (tryControl(sql) != SQLITE_OK)
        throwError();
}

} // namespace sqlserver
