/*
 * Keeps compiled statements by their text and lends them out, so that the same SQL is rarely
 * compiled twice. borrow() takes an idle entry or compiles a further one, and giveBack() makes it
 * idle again. During compilation SQLite calls noteWriting(), which records in the new entry what
 * it writes; the compiling pointer links the two and is null at other times.
 */
#include "platform/sqlserver/store/statement_cache.h"

#include <sqlite3.h>

#include <algorithm>

namespace sqlserver {

namespace {

// Enough for the statements of all open tables and the server's functions; one takes some 5 to 100 KB.
constexpr size_t capacity = 1024;

} // namespace

// Finalizing a null handle does nothing, so an entry whose compilation failed can be destroyed
// too.
Prepared::~Prepared() { sqlite3_finalize(handle); }

StatementCache::StatementCache(sqlite3 *handle) : handle(handle) {
    // SQLite keeps this pointer, so the cache must stay at its address while the connection can
    // compile.
    sqlite3_set_authorizer(handle, noteWriting, this);
}

// SQLite asks for leave while it compiles, which tells whose gate the statement needs.
int StatementCache::noteWriting(void *cache, int action, const char *first, const char *, const char *alias,
                                const char *) {
    Prepared *prepared = static_cast<StatementCache *>(cache)->compiling;
    // The first write noted stands. SQLite may also compile a statement again during a step;
    // compiling is null then, and the entry keeps what it has.
    if (!prepared || !prepared->writtenAlias.isEmpty())
        return SQLITE_OK;
    if (action == SQLITE_INSERT || action == SQLITE_UPDATE || action == SQLITE_DELETE) {
        prepared->writtenAlias = alias;
        prepared->writtenTable = first;
        prepared->inserts = action == SQLITE_INSERT;
    } else if (action == SQLITE_ALTER_TABLE) {
        // For ALTER TABLE the database comes in the first argument, where the others have the
        // table. writtenTable stays empty.
        prepared->writtenAlias = first;
    }
    return SQLITE_OK;
}

Prepared *StatementCache::borrow(const QByteArray &sql) {
    const auto [first, last] = statements.equal_range(sql);
    const auto idle = std::find_if(first, last, [](const auto &entry) { return !entry.second->borrowed; });
    Prepared *prepared = idle == last ? compile(sql) : idle->second.get();
    if (!prepared)
        return nullptr;
    prepared->borrowed = true;
    prepared->lastUse = ++uses;
    borrowed.push_back(prepared);
    return prepared;
}

Prepared *StatementCache::compile(const QByteArray &sql) {
    if (statements.size() >= capacity)
        dropOld();
    auto prepared = std::make_unique<Prepared>();
    compiling = prepared.get();
    // The length includes the terminating zero, which spares SQLite a copy of the text.
    const int result = sqlite3_prepare_v3(handle, sql.constData(), int(sql.size()) + 1,
                                          SQLITE_PREPARE_PERSISTENT, &prepared->handle, nullptr);
    compiling = nullptr;
    if (result != SQLITE_OK)
        return nullptr;
    return statements.emplace(sql, std::move(prepared))->second.get();
}

void StatementCache::dropOld() {
    std::vector<quint64> lastUses;
    for (const auto &entry : statements)
        lastUses.push_back(entry.second->lastUse);
    // Uses 3, 8, 5 and 9 give index 2 and so the median 8: the entries with 3 and 5 go, unless
    // they are borrowed. Borrowed ones stay, so the cache can grow beyond its capacity.
    const auto middle = lastUses.begin() + qsizetype(lastUses.size() / 2);
    std::ranges::nth_element(lastUses, middle);
    std::erase_if(statements, [&](const auto &entry) {
        return !entry.second->borrowed && entry.second->lastUse < *middle;
    });
}

void StatementCache::giveBack(Prepared &prepared) {
    sqlite3_reset(prepared.handle);
    // Otherwise the next borrower would find old values in parameters that it leaves unbound,
    // instead of NULL.
    sqlite3_clear_bindings(prepared.handle);
    prepared.borrowed = false;
    std::erase(borrowed, &prepared);
}

void StatementCache::resetBorrowed() {
    // The statements stay borrowed and keep their bindings; only their place in the rows is lost.
    for (Prepared *prepared : borrowed)
        sqlite3_reset(prepared->handle);
}

} // namespace sqlserver
