// Bringing single rows up to date, at a cost that doesn't depend on the others.

#include "platform/ado/recordset.h"

#include <algorithm>
#include <utility>

namespace ado {

// --- Rows that were read again

std::set<qint64> Recordset::changedKeys() const {
    // Deleted rows are passed over, having no version to read a key from.
    std::set<qint64> keys;
    for (const RowId row : changedRows)
        if (rows->version(row) != RowSet::none)
            keys.insert(keyOf(row));
    if (beside) // the next reading may give it again
        keys.insert(keyOf(beside->row));
    return keys;
}

// Looks at all rows held, whether the view shows them or not. Without a usable index each one is
// tested.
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
        // The list is from that moment, but the RowSet is the living one, so a row deleted since
        // has no version. A key column is needed.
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

// Reads the other set with the key's column number from here, so callers check hasColumnsOf()
// first. It walks through all its rows, which suits small readings.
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
    // A key that is held twice counts as not held, as no single row could be compared.
    return held.size() == 1 && version != RowSet::none &&
           rows->equals(rows->version(held.front()), read, version);
}

bool Recordset::takeRow(qint64 wanted, const RowSet &read) {
    const std::vector<RowId> held = rowsWhere(key, wanted);
    if (!rows->hasColumnsOf(read) || held.size() > 1)
        return false;
    const RowSet::Version fresh = versionIn(read, wanted);
    const bool isThere = fresh != RowSet::none;
    // The reading brings what the server holds, so the notes of own writes to this row are out of
    // date.
    if (!held.empty())
        ownWrites.erase(held.front());
    // Nothing is to be done when the row is missing on both sides, or is held with the same
    // values.
    if (held.empty() ? !isThere : isThere && rows->equals(rows->version(held.front()), read, fresh))
        return true;

    // Remembered before the view changes, because current is only a place and replaceRow doesn't
    // correct it.
    auto standing = currentRow() ? std::optional(Beside{bookmark(), !isOnGoneRow()}) : std::nullopt;
    const bool isCurrent = currentKey() == wanted;
    // The row is about to lose its version. A copy of its last values, beside the others, keeps
    // its place in the order. held can't be empty here, as the return above covers a row missing
    // on both sides.
    if (isCurrent && !isThere)
        standing = {rows->addBeside(rows->version(held.front()), key), false};
    const RowSet::Version version = isThere ? rows->storeCopy(read, fresh) : RowSet::none;
    const RowId row = held.empty() ? rows->add(version) : held.front();
    replaceRow(row, version);
    if (isThere && passes(row))
        insertSorted(view.change(), *rows, order, row);
    // A row that had gone and is read again becomes an ordinary current row.
    if (isCurrent && isThere)
        standing = {row};
    // Without a current row before, the first one is taken, so a view that was empty gets one.
    standing ? standOn(*standing) : moveTo(0);
    return true;
}

bool Recordset::endTakingRows() {
    // Old versions go without a look at batch changes, so this must not be called during a batch.
    changedRows.clear();
    rows->dropOldVersions();
    const std::vector<RowId> &all = rows->sorted({});
    const RowId before = std::exchange(idsInOrder, rows->idCount());
    // Rows added since the last reading have ids from before upwards and are looked for from the
    // end.
    auto added = all.end();
    while (added != all.begin() && *std::prev(added) >= before)
        --added;
    // The row ahead of the added ones is compared too. After a last key of 9, added keys 10 and 12
    // pass, while 8 fails. With nothing added a single row is left, which is always sorted.
    return std::is_sorted(added - (added != all.begin()), all.end(),
                          [this](RowId a, RowId b) { return keyOf(a) < keyOf(b); });
}

// --- A current row that is no longer read

std::optional<qint64> Recordset::currentKey() const {
    return key >= 0 && !adding && currentRow() ? std::optional(keyOf(bookmark())) : std::nullopt;
}

bool Recordset::stayOn(qint64 wanted) {
    const std::vector<RowId> held = rowsWhere(key, wanted);
    // If the filter hides the row, it becomes current beside the view.
    if (held.size() != 1)
        return false;
    standOn({held.front()});
    return true;
}

bool Recordset::standBeside(qint64 wanted, const RowSet &read) {
    const RowSet::Version fresh = rows->hasColumnsOf(read) ? versionIn(read, wanted) : RowSet::none;
    // The row is copied into the rows here but kept out of the view. It counts as stored, so its
    // values can be read.
    if (fresh != RowSet::none)
        standOn({rows->addBeside(rows->storeCopy(read, fresh), key)});
    return fresh != RowSet::none;
}

// Its former values tell its place in the order.
void Recordset::standWhereItWas(qint64 wanted, const Recordset *former) {
    // It already stands there with its last values, which are better than the key alone.
    if (isOnGoneRow() && currentKey() == wanted)
        return;
    const bool isKnown = former && former->currentKey() == wanted && rows->hasColumnsOf(*former->rows);
    // If the former recordset stood elsewhere or had other columns, only the key is known, and the
    // place in the order follows from that.
    const RowSet::Version last =
        isKnown ? rows->storeCopy(*former->rows, former->rows->version(former->bookmark()))
                : rows->store({{key, wanted}});
    standOn({rows->addBeside(last, key), false});
}

} // namespace ado
