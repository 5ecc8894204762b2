#pragma once

#include <QStringList>

#include <deque>
#include <map>
#include <optional>
#include <vector>

namespace ado {

// What was written through one connection, so that a reader can fetch the changed rows instead of all. It may
// name too much, never too little: tables go by their bare names, and a write that failed may stay listed.
class WriteLog {
public:
    using Mark = quint64; // a moment in the log
    Mark mark() const { return latest; }

    // cleared: a DELETE has taken the rows away.
    void noteRow(const QString &table, qint64 key, bool cleared = false); // its key is one integer column
    void noteTable(const QString &table, bool cleared = false);           // any of its rows
    void noteEverything() { everything = ++latest; }
    // For a server that doesn't tell what a batch wrote: all that its text could.
    void noteText(const QString &batch);

    bool knowsAllSince(Mark mark) const { return everything <= mark; } // else any table may have changed
    QStringList tablesSince(Mark mark) const;                          // in capitals
    // The keys, each once and rising; none when they are not known.
    std::optional<std::vector<qint64>> rowsSince(const QString &table, Mark mark) const;
    // The latest of these writes into the row was a DELETE. False when that is not known.
    bool clearedSince(const QString &table, qint64 key, Mark mark) const;

private:
    struct Row {
        Mark mark = 0;
        qint64 key = 0;
        bool cleared = false;
    };
    struct Table {
        Mark latest = 0;
        Mark unlisted = 0; // the last write whose rows are not in the list
        Mark cleared = 0;  // the last DELETE among those
        std::deque<Row> rows;
    };

    Mark latest = 0, everything = 0;
    std::map<QString, Table> tables;
};

} // namespace ado
