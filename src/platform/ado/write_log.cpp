/*
 * Stamps writes from one rising counter, so that a reader who kept an earlier mark can ask what
 * came later. Keys are listed per table up to a limit; past it, or when only the table is known,
 * the raised unlisted mark makes rowsSince give no list to older readers. Names are put in
 * capitals both when noted and when looked up.
 */
#include "platform/ado/write_log.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// Whoever lags behind by more rows than these is quicker reading the table whole.
constexpr size_t listedRows = 2000;

} // namespace

void WriteLog::noteRow(const QString &name, qint64 key, bool cleared) {
    Table &table = tables[name.toUpper()];
    table.latest = ++latest;
    // Replacing the entry loses nothing: the newer mark is also above that of a reader who missed
    // both writes.
    if (!table.rows.empty() && table.rows.back().key == key)
        table.rows.pop_back();
    table.rows.push_back({latest, key, cleared});
    if (table.rows.size() > listedRows) {
        // After keys with marks 1 to 2001, entry 1 goes: a reader at mark 0 gets no list, one at
        // mark 1 still gets 2000.
        table.unlisted = table.rows.front().mark;
        if (table.rows.front().cleared)
            table.cleared = table.unlisted;
        table.rows.pop_front();
    }
}

void WriteLog::noteTable(const QString &name, bool cleared) {
    Table &table = tables[name.toUpper()];
    table.latest = table.unlisted = ++latest;
    if (cleared)
        table.cleared = latest;
    table.rows.clear();
}

// The target of "UPDATE A" may be an alias, so the tables after FROM and JOIN count as well.
void WriteLog::noteText(const QString &batch) {
    constexpr auto anyCase =
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption;
    // The branch reset (?|...) puts bracketed and plain names both into capture 1, without
    // qualifiers: "db..[Order]" gives "Order".
    static const QRegularExpression writes(uR"(\b(INSERT|UPDATE|DELETE)\b)"_s, anyCase),
        opaque(uR"(\b(EXEC|EXECUTE|MERGE|TRUNCATE|ALTER|CREATE|DROP)\b)"_s, anyCase),
        deletes(uR"(\bDELETE\b)"_s, anyCase),
        named(uR"(\b(?:INSERT(?:\s+INTO)?|UPDATE|DELETE(?:\s+FROM)?|FROM|JOIN)\s+)"
              uR"((?:(?:\w*|\[[^\]]*\])\.)*(?|\[([^\]]+)\]|(\w+)))"_s,
              anyCase);
    if (batch.contains(opaque))
        return noteEverything();
    if (batch.contains(writes))
        for (const QRegularExpressionMatch &match : named.globalMatch(batch))
            noteTable(match.captured(1), batch.contains(deletes));
}

QStringList WriteLog::tablesSince(Mark mark) const {
    QStringList names;
    if (mark < latest)
        for (const auto &[name, table] : tables)
            if (table.latest > mark)
                names += name;
    return names;
}

// An empty list means that nothing was written; no list means that the table must be read whole.
std::optional<std::vector<qint64>> WriteLog::rowsSince(const QString &name, Mark mark) const {
    const auto found = tables.find(name.toUpper());
    if (!knowsAllSince(mark) || (found != tables.end() && found->second.unlisted > mark))
        return {};
    std::vector<qint64> keys;
    if (found == tables.end())
        return keys;
    const auto &rows = found->second.rows;
    for (auto row = rows.rbegin(); row != rows.rend() && row->mark > mark; ++row)
        keys.push_back(row->key);
    std::ranges::sort(keys);
    keys.erase(std::ranges::unique(keys).begin(), keys.end());
    return keys;
}

bool WriteLog::clearedSince(const QString &name, qint64 key, Mark mark) const {
    const auto found = tables.find(name.toUpper());
    if (!knowsAllSince(mark) || found == tables.end())
        return false;
    const auto &[written, unlisted, cleared, rows] = found->second;
    // Newest first, so a row deleted and then added again counts as present.
    for (auto row = rows.rbegin(); row != rows.rend() && row->mark > mark; ++row)
        if (row->key == key)
            return row->cleared;
    // A key not listed since the mark may still have gone with an unlisted DELETE.
    return cleared > mark;
}

} // namespace ado
