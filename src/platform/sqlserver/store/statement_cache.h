#pragma once

#include <QByteArray>
#include <QHash>

#include <memory>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace sqlserver {

struct Prepared {
    ~Prepared();

    sqlite3_stmt *handle = nullptr;
    // What it writes, by SQLite's names; empty when it only reads.
    QByteArray writtenAlias, writtenTable;
    bool inserts = false;
    bool borrowed = false;
    quint64 lastUse = 0;
};

// Prepared statements by their text; the ones not used for longest make room.
class StatementCache {
public:
    explicit StatementCache(sqlite3 *handle);
    StatementCache(const StatementCache &) = delete;

    Prepared *borrow(const QByteArray &sql); // null: the connection tells why
    void giveBack(Prepared &prepared);
    void resetBorrowed();

private:
    // The texts are long. Given a seed, Qt hashes them by the processor's own instructions. And only without
    // noexcept does the standard library keep the hashes; else each search works out its neighbours' again.
    struct HashOfText {
        size_t operator()(const QByteArray &sql) const { return qHash(sql, 1); }
    };

    static int noteWriting(void *cache, int action, const char *first, const char *, const char *alias,
                           const char *);
    Prepared *compile(const QByteArray &sql);
    void dropOld();

    sqlite3 *handle;
    std::unordered_multimap<QByteArray, std::unique_ptr<Prepared>, HashOfText> statements;
    std::vector<Prepared *> borrowed;
    Prepared *compiling = nullptr;
    quint64 uses = 0;
};

} // namespace sqlserver
