#pragma once

#include "platform/ado/row_filter.h"
#include "platform/ado/row_writer.h"

#include <memory>
#include <optional>

namespace ado {

// Rows held on the client, in an order and behind a filter, one of them current. Copies (clone) share the
// rows and have an order, a filter and a current row of their own.
//
// Sort text: "A, B DESC". Filter text: conditions like [A]=1, B<>'text', C>=#31-12-2024#, D LIKE 'ab*',
// E=Null or E IS NULL, joined by AND, OR and parentheses. Both compare as the server does.
class Recordset {
public:
    // Names a row for as long as the recordset lives, whatever the order and filter.
    using Bookmark = RowId;

    explicit Recordset(Columns columns, std::shared_ptr<RowStore> store = nullptr, Server server = {});
    std::unique_ptr<Recordset>
    clone() const; // for reading; starts without order and filter, on the first row
    std::unique_ptr<Recordset> snapshot() const; // for reading; the same rows in the same places

    const Columns &columns() const { return rows->columns(); }
    int findColumn(QStringView name) const { return rows->findColumn(name); }

    // The current row, from 0. Without a row: -1.
    qsizetype rowCount() const { return qsizetype(view->size()); } // rows that pass the filter
    qsizetype row() const { return current; }
    bool hasRow() const;        // false also while a row is being added
    void moveTo(qsizetype row); // the nearest there is
    bool step(int direction);   // 1 or -1; false, staying at the end, when there is no further row
    Bookmark bookmark() const { return view[current]; }
    Bookmark bookmarkAt(qsizetype row) const { return view[row]; }
    bool moveToBookmark(Bookmark bookmark); // false, and no move, when the row is gone or filtered out
    bool shows(Bookmark bookmark) const { return placeOf(bookmark) >= 0; }

    // The rows as they are shown at a moment, for whoever asks later how they stood. Costs next to nothing.
    struct Standing {
        RowList shown;
        std::shared_ptr<const RowSet> rows;
        int key = -1;
        std::vector<qint64> keys() const; // 0 for one that has gone
    };
    Standing standing() const { return {view, rows, key}; }
    bool isStill(const Standing &before) const { return view.isStill(before.shown); }

    const QString &sort() const { return sortText; }
    void setSort(const QString &text); // throws when a column is unknown; the current row stays
    const QString &filter() const { return filterText; }
    void setFilter(const QString &text); // throws when the text is wrong; the first row becomes current
    // Both keep the current row. One that doesn't pass the filter stays until it is left: the answer is false
    // then.
    void liftFilter();
    bool setFilterInPlace(const QString &text);
    void checkFilter(const QString &text) const { RowFilter(*rows, text); } // throws when the text is wrong
    // Goes to the first row, from the given one on, that meets the condition; false, and no move, when none
    // does. The rows need not be sorted for it: repeated searches make an index.
    bool find(const QString &condition, qsizetype from = 0);
    bool find(const RowFilter &condition, qsizetype from = 0);
    // Adds to a condition that the column equals the value or, partial, begins with it.
    void require(RowFilter &condition, int column, const Variant &value, bool partial = false) const {
        condition.require(*rows, column, value, partial);
    }
    // The first row that meets the condition, whatever the order and filter here, and what stands in it.
    std::optional<Bookmark> findAny(const RowFilter &condition) const;
    Variant valueIn(Bookmark row, int column) const { return rows->value(rows->version(row), column); }

    Variant value(int column) const; // null without a row

    // Values given to the current or an added row are kept aside until update() writes them to the server and
    // into the row. When the server refuses, they stay.
    void addNew();
    void setValue(int column, const Variant &value);
    bool isAssigned(int column) const { return assigned.contains(column); }
    // For columns that are read through an expression of their own name: what the next update() stores in
    // them, in the same statement as the rest of the row. Not in a batch.
    void storeBehind(ColumnValues values) { storedBehind = std::move(values); }
    void update();
    void cancelUpdate();
    void updateValue(int column,
                     const Variant &value); // one value, written at once and apart from the others
    void deleteRow();                       // the following row, else the one before, becomes current

    // Tells what this program has written into a row's column on the server, past these rows. The row keeps
    // its old value, but a later update doesn't take the new one for somebody else's.
    void noteOwnWrite(Bookmark row, int column, const Variant &value) { ownWrites[row][column] = value; }
    std::optional<Variant> ownWrite(int column) const; // the last one into the current row

    // Single rows that were read again take the place of those held. They go by their key, which must be one
    // column of whole numbers.
    bool canTakeRows() const { return key >= 0 && !batch && !adding; }
    int keyColumn() const { return key; }
    qsizetype heldCount() const { return rows->idCount(); } // whatever the filter; about
    std::set<qint64> changedKeys() const;                   // of the rows that may differ from the server's
    std::vector<qint64> keysWhere(int column, qint64 value) const;
    bool holdsRow(qint64 key, const RowSet &read) const; // exactly as it stands there
    bool takeRow(qint64 key, const RowSet &read); // drops it when it is not there; false: other columns
    // False when a new row is not last by its key: a reading of all would have placed it elsewhere.
    bool endTakingRows();

    // A current row that a reading no longer gives is a guest until it is left: no neighbour takes its place,
    // and the next one is the row that followed. One that has gone has no values.
    bool isOnGoneRow() const { return !adding && current >= 0 && isGone(view[current]); }
    std::optional<qint64> goneKey() const;
    std::optional<qint64> guestKey() const { return guest ? std::optional(keyOf(guest->row)) : std::nullopt; }
    bool stayOn(qint64 key);                    // that only the filter keeps out; false: it is not held
    bool admit(qint64 key, const RowSet &read); // false: it is not there
    void standWhereItWas(qint64 key, const Recordset *former); // a row that has gone since the former reading

    // From then on update() and deleteRow() change only the rows here, until updateBatch() writes all or
    // none.
    void startBatch() { batch = true; }
    void updateBatch();
    void cancelBatch();

private:
    struct Change {
        RowId row;
        RowSet::Version original; // none: an added row
        std::set<int> columns;    // that were given a value
    };

    // The view of a filter that is away, and the rows whose place in it may be wrong by now.
    struct Lifted {
        QString text;
        RowFilter filter;
        SortOrder order;
        RowList view;
        std::set<RowId> changed;
    };

    struct Guest {
        RowId row = 0;
        bool isGone = false;
    };

    bool isGone(RowId row) const { return guest && guest->isGone && guest->row == row; }
    bool isGuest(RowId row) const { return guest && guest->row == row; }
    bool passes(RowId row) const { return !isGuest(row) && filterRows.accepts(*rows, row); }
    void leaveGuest();
    void receive(RowSet::Version version, qint64 key, bool isGone);
    std::optional<RowId> currentRow() const { return current < 0 ? std::nullopt : std::optional(bookmark()); }
    qint64 keyOf(RowId row) const { return valueIn(row, key).toInt64(); }
    std::vector<RowId> rowsWhere(int column, qint64 value) const;
    RowSet::Version versionIn(const RowSet &read, qint64 key) const;
    void noteChanged(RowId row);
    SortOrder readSort(const QString &text) const;
    std::optional<std::vector<RowId>> indexedRows(const RowFilter &condition) const;
    void rebuild(std::optional<RowId> keep);
    qsizetype placeOf(RowId row) const; // -1: not in the view
    void showRow(RowId row);            // puts it into the view and makes it current
    void takeFromView();                // the current row
    void writeValues(const ColumnValues &values, const ColumnValues &behind = {});
    const ColumnValues &ownWritesOf(RowId row) const;
    void noteChange(RowId row, RowSet::Version original, const ColumnValues &values);

    std::shared_ptr<RowSet> rows;
    Server server;
    QString sortText, filterText;
    SortOrder order;
    RowFilter filterRows;
    RowList view;
    qsizetype current = -1;
    bool leaving = false;       // the current row no longer passes the filter: it goes when it is left
    std::optional<Guest> guest; // the current row
    bool isCopy = false;        // whose guest belongs to another one
    bool adding = false;
    bool batch = false;
    ColumnValues assigned, storedBehind;
    std::vector<Change> changes;
    std::map<RowId, ColumnValues> ownWrites;
    int key = -1;
    std::set<RowId> changedRows;
    RowId idsInOrder = 0; // the rows below it stand as the server gives them
    std::optional<Lifted> lifted;
};

} // namespace ado
