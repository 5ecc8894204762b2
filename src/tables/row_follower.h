#pragma once

#include "platform/ado/recordset.h"
#include "platform/ado/write_log.h"
#include "tables/select/select_sources.h"

#include <array>
#include <set>

class RADOTable;
class TADOConnection;

// Spares a table component the reading of all its rows, by reading those that this program has written since,
// and those that show something of them. The connections' logs name the rows, whether a post or a rule's own
// SQL wrote them. Whenever it can't be sure of giving what a whole reading gives, it declines.
class RowFollower {
public:
    using Values = std::vector<ado::Parameter>; // of the SELECT's parameters

    // Just before all rows are read. The server is asked about other programs only for rows that are many
    // enough.
    RowFollower(const RADOTable &table, Values values, bool watchOthers, std::unique_ptr<RowFollower> former);

    // False, and the rows are to be read whole. othersWroteNothing: the table's counter says so; else the
    // server must confirm that nobody has written anything.
    bool update(ado::Recordset &rows, const Values &values, bool othersWroteNothing);
    // One row, or a new one, whatever else has changed. False, and nothing is read, when that can't be.
    bool updateRow(ado::Recordset &rows, qint64 key);
    // Stands on a row that the table's C filter or the user's rights keep out. False when there is none.
    bool standBeside(ado::Recordset &rows, qint64 key) const;

    bool reads(const Values &sameValues) const; // the table's SELECT of now
    using Marks = std::array<ado::WriteLog::Mark, 2>;
    Marks marks() const { return {places[0].mark, places[1].mark}; }
    bool wroteSince(const Marks &before, qint64 key) const; // this program, the table's row
    bool hasWritten(qint64 key) const { return wroteSince(watchedSince, key); }
    // Of a row that is no longer there: this program has taken it away since, and not another one. Whoever
    // does that in a rule goes on with the first row that is left.
    bool hasRemoved(qint64 key, const Marks &since) const;
    bool hasDeleted(qint64 key) const; // ever, as far as the logs know
    bool isAlone = false;              // nobody else had written the table when it was read last

private:
    using Keys = std::set<qint64>;
    struct Place { // in a database's history
        ado::WriteLog::Mark mark = 0;
        std::optional<qint64> foreignChanges;
    };
    struct Statement {
        QString text;
        qsizetype valueCount = 0; // of the SELECT's, before the key
    };

    TADOConnection *connection(size_t which) const;
    void takeMarks();
    bool isUntouchedByOthers() const;
    bool knowsAllSince(const Marks &before) const;
    std::optional<Keys> writtenIn(const QString &table) const { return writtenSince(marks(), table); }
    std::optional<Keys> writtenSince(const Marks &before, const QString &table) const;
    bool someSourceWasWritten() const;
    bool addRowsShowing(const ado::Recordset &rows, const Keys &written, Keys &keys) const;
    Statement byKey(const QString &select, const ado::Recordset &rows) const;
    ado::RowSet read(const Statement &statement, qint64 key) const;

    const RADOTable &table;
    QString select;
    Values values;
    // The company's statements can read and write the common database too, so the other connection may
    // matter.
    bool heedsOther = false;
    std::array<Place, 2> places; // of its own connection, of the other one
    Marks watchedSince;          // the first reading since which the logs know all
    std::optional<rado::SelectSources> sources;
    Statement oneRow;
};
