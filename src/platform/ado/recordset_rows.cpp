// Bringing single rows up to date, and lifting the filter: both at a cost that doesn't depend on the other
// rows.

#include "platform/ado/recordset.h"

#include <algorithm>
#include <utility>

namespace ado {

void Recordset::noteChanged(RowId row) {
    if (server.session)
        changedRows.insert(row);
    if (lifted)
        lifted->changed.insert(row);
}

// --- Rows that were read again

std::set<qint64> Recordset::changedKeys() const {
    std::set<qint64> keys;
    for (const RowId row : changedRows)
        if (rows->version(row) != RowSet::none)
            keys.insert(keyOf(row));
    return keys;
}

std::vector<RowId> Recordset::rowsWhere(int column, qint64 value) const {
    RowFilter condition;
    require(condition, column, value);
    if (auto few = indexedRows(condition))
        return std::move(*few);
    std::vector<RowId> found;
    std::ranges::copy_if(rows->sorted({}), std::back_inserter(found),
                         [&](RowId row) { return condition.accepts(*rows, row); });
    return found;
}

std::vector<qint64> Recordset::keysWhere(int column, qint64 value) const {
    std::vector<qint64> keys;
    for (const RowId row : rowsWhere(column, value))
        keys.push_back(keyOf(row));
    return keys;
}

RowSet::Version Recordset::versionIn(const RowSet &read, qint64 wanted) const {
    for (RowId row = 0; row < read.idCount(); ++row)
        if (read.value(read.version(row), key).toInt64() == wanted)
            return read.version(row);
    return RowSet::none;
}

bool Recordset::holdsRow(qint64 wanted, const RowSet &read) const {
    if (!rows->hasColumnsOf(read))
        return false;
    const std::vector<RowId> held = rowsWhere(key, wanted);
    const RowSet::Version version = versionIn(read, wanted);
    return held.size() == 1 && version != RowSet::none &&
           rows->equals(rows->version(held.front()), read, version);
}

bool Recordset::takeRow(qint64 wanted, const RowSet &read) {
    const std::vector<RowId> held = rowsWhere(key, wanted);
    if (!rows->hasColumnsOf(read) || held.size() > 1)
        return false;
    moveTo(current); // drops a row that was about to leave the filter
    const std::optional<RowId> standing = currentRow();
    const RowSet::Version fresh = versionIn(read, wanted);
    if (!held.empty()) {
        ownWrites.erase(held.front());
        if (fresh != RowSet::none && rows->equals(rows->version(held.front()), read, fresh))
            return true;
        removeSorted(view, *rows, order, held.front());
    } else if (fresh == RowSet::none) {
        return true;
    }
    const RowSet::Version version = fresh == RowSet::none ? RowSet::none : rows->storeCopy(read, fresh);
    const RowId row = held.empty() ? rows->add(version) : held.front();
    rows->replace(row, version);
    if (version != RowSet::none && filterRows.accepts(*rows, row))
        insertSorted(view, *rows, order, row);
    noteChanged(row);
    current = -1;
    moveTo(standing ? placeOf(*standing) : 0);
    return true;
}

bool Recordset::endTakingRows() {
    moveTo(current);
    changedRows.clear();
    rows->dropOldVersions();
    const std::vector<RowId> &all = rows->sorted({});
    const auto added = std::ranges::lower_bound(all, std::exchange(idsInOrder, rows->idCount()));
    return std::is_sorted(added - (added != all.begin()), all.end(),
                          [this](RowId a, RowId b) { return keyOf(a) < keyOf(b); });
}

// --- The filter away for a while

void Recordset::liftFilter() {
    Lifted before{std::exchange(filterText, {}), std::exchange(filterRows, {}), order, view, {}};
    const std::optional<RowId> row = currentRow();
    if (leaving)
        before.changed.insert(*row);
    rebuild(row);
    lifted = batch ? std::nullopt : std::optional(std::move(before));
}

bool Recordset::setFilterInPlace(const QString &text) {
    const std::optional<RowId> row = currentRow();
    if (auto before = std::exchange(lifted, {}); before && before->text == text && before->order == order) {
        filterText = text;
        filterRows = std::move(before->filter);
        view = std::move(before->view);
        for (const RowId changed : before->changed)
            std::erase(view, changed);
        for (const RowId changed : before->changed)
            if (rows->version(changed) != RowSet::none && filterRows.accepts(*rows, changed))
                insertSorted(view, *rows, order, changed);
        current = view.empty() ? -1 : 0;
    } else {
        setFilter(text);
    }
    leaving = false;
    if (!row)
        return true;
    if (const qsizetype place = placeOf(*row); place >= 0)
        current = place;
    else
        showRow(*row);
    return !leaving;
}

} // namespace ado
