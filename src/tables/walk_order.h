#pragma once

#include "tables/row_follower.h"

#include <list>

// The order in which a host walks over a table: that of the rows when he began. His posts, those of details,
// rules and other users may move them in the sorted table; he would meet some twice and never come to others.
// So he goes on by that order. A row that has come since is met where it stands on his way, or else at the
// end. Not one that he has added himself: a loop that adds a row for each that it meets must end. For the
// same reason he meets those that this program's rules have added only upwards, where some make the rows
// anew.
class WalkOrder {
public:
    using OwnWork = std::function<bool(qint64 key)>; // whether this program has written the row since

    // From the current row on, as the table shows its rows now.
    WalkOrder(const RADOTable &table, const ado::Recordset &rows, int reached, RowFollower::Marks since);

    // No row has moved, and he stands where he was.
    bool standsAsNoted(const ado::Recordset &rows) const {
        return standing && rows.isStill(*standing) && rows.row() == at && !rows.isBeside();
    }
    // Whether he goes on from the current row, by the same order and filters.
    bool leadsOn(const ado::Recordset &rows) const;
    // A rule has deleted the row on which he stood, and the table has gone to the first one that is left.
    bool hasLostRow(const ado::Recordset &rows);
    // He stood on that row, which he has just deleted.
    bool ledFrom(qint64 deleted, const ado::Recordset &rows) const;
    // He is back on the row from which he has gone here: this was only a look, or a rollback has taken his
    // delete back.
    bool hasComeFrom(const ado::Recordset &rows) const;
    void goBack();

    bool step(ado::Recordset &rows, int direction,
              const OwnWork &isOwnWork);                     // false: there is no further row
    void stepFromDeleted(ado::Recordset &rows, qint64 key);  // of the row that was the current one
    void endAt(const ado::Recordset &rows, int direction);   // the move there has found no row
    void passOver(qint64 key) { passedOver.push_back(key); } // he has added this row himself
    void meetFound(qint64 key);
    // He changes the row on which he stands: it may leave the rows that are shown, and yet he is still there.
    void keepRow(const ado::Recordset &rows) { current = rows.currentKey().value_or(0); }
    void outlastRows(); // they are read anew

    // He met all rows that there are on his way.
    bool hasEnded() const { return reached != 0 && reached != begunAt; }
    // A row that he has added or looked for since is one that he means.
    bool hasEndedOn(const ado::Recordset &rows) const {
        return hasEnded() && rows.currentKey().value_or(0) == currentKey();
    }

    // 1 or -1 when he has come to the end or the beginning. A reading or a rule's walk changes that in the
    // table, and the loop would meet the last row again, or end before the first.
    int reached;
    const RowFollower::Marks since;
    bool isBegun = false; // he goes over the rows: else he has only looked for this one

private:
    struct Place {
        qsizetype at;
        qint64 key;
        int reached;
    };

    bool goToNoted(ado::Recordset &rows, int direction);
    void stand(qsizetype place, qint64 key);
    void insert(qsizetype place, qint64 key);
    bool isNoted(qint64 key) const;
    std::optional<qint64> notedAt(qsizetype place) const;
    qint64 currentKey() const; // 0 when this program has deleted the row
    bool isOrderOf(const ado::Recordset &rows) const;

    const RADOTable &table;
    const QString sort, filter, condition, connection; // another firm's rows have the same keys
    const int begunAt;                                 // as reached then
    std::optional<ado::Recordset::Standing> standing;  // until some row has moved
    std::vector<qint64> keys;                          // from then on
    std::vector<qint64> passedOver;
    qsizetype at;
    qint64 current = 0; // since some row has moved, or he has changed this one
    std::optional<Place> before; // his last move
};

// On his way a host looks for other rows, and other parts of his program count them, add some and break off
// where they like. So several walks are kept, each with the row on which he has left it. He goes on with the
// one that stands on his row; of several with the one that he used last, and rather with a loop than with one
// that he has only looked for. Where none stands, one begins by the order of now.
class HostWalks {
public:
    WalkOrder *current = nullptr; // the last of them, or none: he has left them all

    void leave();
    void comeBack(const ado::Recordset &rows); // he has looked for the current row, or deletes it
    void outlastRows() {
        for (WalkOrder &walk : all)
            walk.outlastRows();
    }

    std::list<WalkOrder> all; // in the order in which he used them
};
