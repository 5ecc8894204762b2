/*
 * Replaces the ":Name" parameters of an SQL text by "?" and lists their names. readQueryText walks
 * the text once and lets passageEnd carry it over quotes, brackets and comments, so that a colon
 * in them is left alone. knownQueryText puts a cache behind a lock in front of it.
 */
#include "platform/ado/query_text.h"

#include <QCache>
#include <QSet>

#include <algorithm>
#include <mutex>

namespace ado {

namespace {

// Quotes and comments: what opens them, what closes them.
constexpr std::pair<QStringView, QStringView> passages[] = {
    {u"'", u"'"}, {u"\"", u"\""}, {u"[", u"]"}, {u"--", u"\n"}, {u"/*", u"*/"},
};

bool isNameLetter(QChar letter) { return letter.isLetterOrNumber() || letter == u'_'; }

} // namespace

qsizetype passageEnd(QStringView sql, qsizetype start) {
    for (const auto &[opening, closing] : passages) {
        if (start == sql.size() || sql[start] != opening.front() || !sql.sliced(start).startsWith(opening))
            continue;
        qsizetype end = sql.indexOf(closing, start + opening.size());
        // Doubled quotes need no such step: 'it''s' passes as two quoted texts, one right behind
        // the other. A "]" opens nothing, so the rest of the name would be read as SQL.
        while (end >= 0 && closing == u"]" && sql.sliced(end).startsWith(u"]]")) // a bracket within the name
            end = sql.indexOf(closing, end + 2);
        return end < 0 ? sql.size() : end + closing.size();
    }
    return start;
}

QueryText readQueryText(const QString &sql) {
    QueryText result;
    qsizetype copied = 0, at = 0;
    while (at < sql.size()) {
        if (const qsizetype end = passageEnd(sql, at); end > at) {
            at = end;
            continue;
        }
        if (sql[at++] != u':')
            continue;
        if (at < sql.size() && sql[at] == u':') {
            ++at;
            continue;
        }
        const auto end = std::find_if_not(sql.begin() + at, sql.end(), isNameLetter) - sql.begin();
        if (end == at)
            continue;
        // The colon stands at at - 1. In "a = :Id" at is 5, so the 4 letters "a = " go before the
        // "?".
        result.text += QStringView(sql).sliced(copied, at - 1 - copied);
        result.text += u'?';
        result.names += sql.sliced(at, end - at);
        copied = at = end;
    }
    result.text += QStringView(sql).sliced(copied);
    QSet<QString> known;
    for (const QString &name : result.names)
        if (const auto before = known.size(); known.insert(name.toUpper()), known.size() > before)
            result.distinctNames += name;
    return result;
}

QueryText knownQueryText(const QString &sql) {
    constexpr qsizetype lettersKept = 2'000'000;
    static QCache<QString, QueryText> texts(lettersKept);
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    // Even a lookup changes the order of use in a QCache, so it needs the lock too.
    if (const QueryText *known = texts.object(sql))
        return *known;
    QueryText read = readQueryText(sql);
    // The cache deletes at once what costs more than its whole limit, so the answer comes from
    // read, not from the entry.
    texts.insert(sql, new QueryText(read), sql.size() + 1);
    return read;
}

} // namespace ado
