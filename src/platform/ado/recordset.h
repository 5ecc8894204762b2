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

    // The current row stands among the rows that are shown, or beside them: a filter has come that it doesn't
    // pass, or a reading no longer gives it. Then it stays, and no neighbour takes its place, until it is
    // left for the row that follows. One that has gone has no values.
    qsizetype rowCount() const { return qsizetype(view->size()); } // rows that pass the filter
    qsizetype row() const {
        return current;
    } // from 0; -1 without a row; beside the rows: its follower's place
    bool isBeside() const { return beside.has_value(); }
    bool isOnGoneRow() const { return !adding && beside && !beside->isStored; }
    bool hasRow() const;        // false also while a row is being added
    void moveTo(qsizetype row); // the nearest there is
    bool step(int direction);   // 1 or -1; false, staying at the end, when there is no further row
    qsizetype placeBeyond(int direction) const { // where that step would lead
        return current + (beside && direction > 0 ? 0 : direction);
    }
    Bookmark bookmark() const { return beside ? beside->row : view[current]; }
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
    void checkFilter(const QString &text) const { RowFilter(*rows, text); } // throws when the text is wrong
    bool meets(const QString &filter) const { // the current row; throws when the text is wrong
        return hasRow() && RowFilter(*rows, filter).accepts(*rows, bookmark());
    }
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

    std::optional<qint64> currentKey() const; // also of a row that has gone; none without a row
    // After a reading that may no longer give the row with that key.
    bool stayOn(qint64 key);                          // which is held; false: it is not
    bool standBeside(qint64 key, const RowSet &read); // which was read by itself; false: it is not there
    void standWhereItWas(qint64 key, const Recordset *former); // which has gone since the former reading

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

    struct Beside {
        RowId row = 0;
        bool isStored = true;
    };

    bool passes(RowId row) const { return !rows->isBeside(row) && filterRows.accepts(*rows, row); }
    void standOn(const Beside &row); // among the rows shown, if it is there
    std::optional<RowId> currentRow() const;
    qint64 keyOf(RowId row) const { return valueIn(row, key).toInt64(); }
    std::vector<RowId> rowsWhere(int column, qint64 value) const;
    RowSet::Version versionIn(const RowSet &read, qint64 key) const;
    SortOrder readSort(const QString &text) const;
    std::optional<std::vector<RowId>> indexedRows(const RowFilter &condition) const;
    void rebuild(std::optional<RowId> keep);
    qsizetype placeOf(RowId row) const; // -1: not in the view
    void showRow(RowId row);            // that was written: it becomes the current one
    void replaceRow(RowId row, RowSet::Version version);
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
    std::optional<Beside> beside; // the current row, when the view doesn't have it
    bool adding = false;
    bool batch = false;
    ColumnValues assigned, storedBehind;
    std::vector<Change> changes;
    std::map<RowId, ColumnValues> ownWrites;
    int key = -1;
    std::set<RowId> changedRows;
    RowId idsInOrder = 0; // the rows below it stand as the server gives them
};

} // namespace ado
