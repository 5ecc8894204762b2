#pragma once

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"

#include <algorithm>
#include <map>

// Answers from a few tables that many rows in a row ask for, such as calendars. An answer is kept for as long
// as it can't change: the open transaction lets nobody else write the database, and this program has not
// written those tables since. Otherwise every question reads anew.
template <typename Key, typename Answer>
class KeptInTransaction {
public:
    KeptInTransaction(bool Bin, const QStringList &tables) : bin(Bin), tables(tables) {}

    template <typename Read>
    Answer get(const Key &wanted, Read read) {
        TADOConnection *connection = sqlConnection(bin);
        const quint64 now = connection && connection->Connected() ? connection->Session().soleWriter() : 0;
        if (now == 0)
            return read();
        const ado::WriteLog &writes = connection->Writes();
        if (std::exchange(writer, now) != now || !std::ranges::all_of(tables, [&](const QString &table) {
                return writes.rowsSince(table, mark) == std::vector<qint64>();
            })) {
            answers.clear();
            mark = writes.mark();
        }
        if (const auto known = answers.find(wanted); known != answers.end())
            return known->second;
        constexpr size_t mostAnswers = 1000;
        if (answers.size() >= mostAnswers)
            answers.clear();
        const Answer answer = read();
        answers.insert_or_assign(wanted, answer);
        return answer;
    }

private:
    const bool bin;
    const QStringList tables;
    quint64 writer = 0;
    ado::WriteLog::Mark mark = 0;
    std::map<Key, Answer> answers;
};
