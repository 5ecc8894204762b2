#pragma once

#include "platform/ado/session.h"

#include <list>
#include <map>
#include <set>

namespace ado {

// Names a row for as long as its set lives, whatever happens to its values.
using RowId = quint32;

struct SortColumn {
    int column = 0;
    bool descending = false;
    friend bool operator==(const SortColumn &, const SortColumn &) = default;
};
using SortOrder = std::vector<SortColumn>; // rows equal in it stand as they were read

// A value in the form in which the rows keep it, to be compared without making a Variant of every row's
// value.
struct StoredValue {
    bool isNull = true;
    qint64 integer = 0;
    double real = 0;
    QByteArray bytes = {};
};
StoredValue storedValue(const Column &column, const Variant &value); // throws when the column can't hold it

using ColumnValues = std::map<int, Variant>; // by column

// The rows that a recordset shares with its copies. A changed row is written behind the others and its id
// then names the new version, so that reading knows one form only.
class RowSet {
public:
    using Version = quint32;
    static constexpr Version none = ~Version(0);
    // An order is as large as 4 bytes a row; more than these few are never used by turns.
    static constexpr size_t keptOrders = 6;

    RowSet(Columns columns, std::shared_ptr<RowStore> store);

    const Columns &columns() const { return columnList; }
    int findColumn(QStringView name) const; // letter case ignored; -1 when there is none
    int integerKeyColumn() const;           // -1 unless the key is one column of whole numbers

    bool hasColumnsOf(const RowSet &other) const;

    RowId idCount() const { return RowId(versions.size()); }
    Version version(RowId row) const { return versions[row]; } // none: deleted
    Variant value(Version version, int column) const;
    // Below 0, 0 or above 0, as the server sorts: null first, letter case and trailing blanks ignored.
    int compare(Version version, int column, const StoredValue &value) const;
    int compare(Version a, Version b, int column) const;
    bool holds(Version version, int column, const StoredValue &value) const; // exactly this value
    bool equals(Version version, const RowSet &other, Version its) const;    // exactly, in every column

    // The rows in an order. Kept, and kept up to date, for the next one who asks.
    const std::vector<RowId> &sorted(const SortOrder &order);
    // The rows sorted by a column, for a search; none when it is searched for the first time and not sorted
    // yet, as looking at every row once costs less than sorting them.
    const std::vector<RowId> *index(int column);
    bool precedes(const SortOrder &order, RowId a, RowId b) const;

    Version store(const ColumnValues &values, Version base = none); // columns without a value: as in the base
    Version storeCopy(const RowSet &other, Version its);
    RowId add(Version version);
    // Beside the rows: no order and no search gives it, but it has its place among them, by its key, where a
    // reading of all would have put it. For whoever stands on a row that the rows don't hold (any more).
    RowId addBeside(Version version, int key);
    bool isBeside(RowId row) const { return beside.contains(row); }
    void replace(RowId row, Version version); // none deletes the row
    // Frees the versions that no row has any more, once they are the most. Versions kept elsewhere are void
    // then.
    void dropOldVersions();

private:
    struct Sorted {
        SortOrder order;
        std::vector<RowId> rows;
    };

    std::tuple<RowId, bool, RowId> placeAsRead(RowId row) const;
    void copyRow(RowStore &target, Version version) const;
    void copyValue(RowStore &target, Version version, int column) const;

    const Columns columnList;
    std::shared_ptr<RowStore> rowStore;
    std::vector<Version> versions; // by id
    std::set<RowId> beside;
    std::map<RowId, RowId> precede; // those, and each one's neighbour
    std::list<Sorted> orders;       // the last used first
    std::set<int> searched;
};

// Rows in an order. A copy shares them until one of the two changes, so it costs next to nothing.
class RowList {
public:
    RowList(std::vector<RowId> rows = {}) : list(std::make_shared<std::vector<RowId>>(std::move(rows))) {}

    const std::vector<RowId> &operator*() const { return *list; }
    const std::vector<RowId> *operator->() const { return list.get(); }
    RowId operator[](qsizetype place) const { return (*list)[size_t(place)]; }
    bool isStill(const RowList &copy) const { return list == copy.list; } // neither has changed since
    std::vector<RowId> &change() {
        if (list.use_count() > 1)
            list = std::make_shared<std::vector<RowId>>(*list);
        return *list;
    }

private:
    std::shared_ptr<std::vector<RowId>> list;
};

// Keeps a list of rows sorted while a row comes or goes. A row must be taken out before its values change.
void insertSorted(std::vector<RowId> &rows, const RowSet &set, const SortOrder &order, RowId row);
void removeSorted(std::vector<RowId> &rows, const RowSet &set, const SortOrder &order, RowId row);

} // namespace ado
