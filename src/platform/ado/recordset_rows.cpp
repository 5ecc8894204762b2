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
    if (guest)
        keys.insert(keyOf(guest->row));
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

std::vector<qint64> Recordset::Standing::keys() const {
    std::vector<qint64> keys;
    keys.reserve(shown->size());
    for (const RowId row : *shown) {
        const RowSet::Version version = rows->version(row);
        keys.push_back(version == RowSet::none ? 0 : rows->value(version, key).toInt64());
    }
    return keys;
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
    const std::optional<RowId> standing = currentRow();
    const bool isCurrent = !held.empty() && standing == held.front();
    const RowSet::Version fresh = versionIn(read, wanted);
    if (!held.empty()) {
        const RowId row = held.front();
        ownWrites.erase(row);
        if (isCurrent) {
            const bool stayedOut = isGuest(row);
            if (stayedOut) // the next reading is to tell whether it belongs here
                noteChanged(row);
            guest = fresh == RowSet::none ? std::optional(Guest{row, true}) : std::nullopt;
            if (stayedOut || guest)
                leaving = !passes(row);
            if (guest)
                return true;
        }
        if (fresh != RowSet::none && rows->equals(rows->version(row), read, fresh))
            return true;
        removeSorted(view.change(), *rows, order, row);
    } else if (fresh == RowSet::none) {
        return true;
    }
    const RowSet::Version version = fresh == RowSet::none ? RowSet::none : rows->storeCopy(read, fresh);
    const RowId row = held.empty() ? rows->add(version) : held.front();
    rows->replace(row, version);
    const bool belongs = version != RowSet::none && passes(row);
    if (belongs || isCurrent)
        insertSorted(view.change(), *rows, order, row);
    if (isCurrent)
        leaving = !belongs;
    noteChanged(row);
    current = standing ? placeOf(*standing) : view->empty() ? -1 : 0;
    return true;
}

bool Recordset::endTakingRows() {
    changedRows.clear();
    rows->dropOldVersions();
    const std::vector<RowId> &all = rows->sorted({});
    const RowId before = std::exchange(idsInOrder, rows->idCount());
    auto added = all.end();
    while (added != all.begin() && *std::prev(added) >= before)
        --added;
    return std::is_sorted(added - (added != all.begin()), all.end(),
                          [this](RowId a, RowId b) { return keyOf(a) < keyOf(b); });
}

// --- A current row that is no longer read

void Recordset::leaveGuest() {
    if (isCopy)
        return;
    if (const auto left = std::exchange(guest, {})) {
        rows->replace(left->row, RowSet::none);
        noteChanged(left->row);
    }
}

std::optional<qint64> Recordset::goneKey() const {
    return isOnGoneRow() ? std::optional(keyOf(bookmark())) : std::nullopt;
}

bool Recordset::stayOn(qint64 wanted) {
    const std::vector<RowId> held = rowsWhere(key, wanted);
    if (held.size() != 1 || isGone(held.front()))
        return false;
    if (!moveToBookmark(held.front()))
        showRow(held.front());
    return true;
}

bool Recordset::admit(qint64 wanted, const RowSet &read) {
    const RowSet::Version fresh = rows->hasColumnsOf(read) ? versionIn(read, wanted) : RowSet::none;
    if (fresh == RowSet::none)
        return false;
    receive(rows->storeCopy(read, fresh), wanted, false);
    return true;
}

void Recordset::standWhereItWas(qint64 wanted, const Recordset *former) {
    if (goneKey() == wanted)
        return;
    const std::optional<RowId> row =
        former && rows->hasColumnsOf(*former->rows) ? former->currentRow() : std::nullopt;
    const bool isKnown = row && former->keyOf(*row) == wanted; // its values tell its place in the order
    receive(isKnown ? rows->storeCopy(*former->rows, former->rows->version(*row))
                    : rows->store({{key, wanted}}),
            wanted, true);
}

void Recordset::receive(RowSet::Version version, qint64 wanted, bool isGone) {
    const std::vector<RowId> held = rowsWhere(key, wanted);
    const bool wasOrdered = idsInOrder == rows->idCount();
    if (held.empty() || currentRow() != held.front())
        moveTo(current); // from another guest
    guest.reset();
    leaving = false;
    RowId row = 0;
    if (held.empty()) {
        row = rows->addByKey(version, key);
    } else {
        row = held.front();
        removeSorted(view.change(), *rows, order, row);
        rows->replace(row, version);
    }
    if (wasOrdered)
        idsInOrder = rows->idCount();
    guest = {row, isGone};
    noteChanged(row);
    showRow(row);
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
            std::erase(view.change(), changed);
        for (const RowId changed : before->changed)
            if (rows->version(changed) != RowSet::none && passes(changed))
                insertSorted(view.change(), *rows, order, changed);
        current = view->empty() ? -1 : 0;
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
