/*
 * Keeps a view, the ids of the rows that pass the filter in sort order, over a RowSet that may be
 * shared, and a current place in that view. A new order or filter builds the view anew, while a
 * written row is only taken out and put back at its sorted place. Places are found by binary
 * search, so the view must always be sorted by the values that the rows hold at that moment.
 * Writes go to the server first and into the rows after it, or are noted in a batch that
 * updateBatch sends in one transaction.
 */
#include "platform/ado/recordset.h"

#include "platform/system/exception.h"

#include <algorithm>
#include <span>
#include <utility>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// More rows than these found by an index are likely to show up soon enough when the view is read through.
constexpr qsizetype fewRows = 32;
// With the plain order and the view's own, more indexes would push each other out and be sorted at each
// search.
constexpr size_t mostIndexedKeys = RowSet::keptOrders - 2;

} // namespace

// Without a store the recordset makes one of its own. The rows it starts with count as standing in
// the server's order, which endTakingRows later builds on.
Recordset::Recordset(Columns columns, std::shared_ptr<RowStore> store, Server server) : server(server) {
    if (!store)
        store = std::make_shared<RowStore>(int(columns.size()));
    rows = std::make_shared<RowSet>(std::move(columns), std::move(store));
    key = rows->integerKeyColumn();
    idsInOrder = rows->idCount();
    rebuild({});
}

// The member-wise copy shares the RowSet, so changed values show in both. Whatever belongs to the
// original's writing, its server, batch changes and unsaved values, is taken out before the view
// is built.
std::unique_ptr<Recordset> Recordset::clone() const {
    auto copy = std::make_unique<Recordset>(*this);
    copy->server = {};
    copy->sortText.clear();
    copy->filterText.clear();
    copy->order.clear();
    copy->filterRows = {};
    copy->changes.clear();
    copy->cancelUpdate();
    copy->rebuild({});
    return copy;
}

std::unique_ptr<Recordset> Recordset::snapshot() const {
    // Not a copy of all: what differs from the server grows with each row that a long list computes.
    auto copy = std::make_unique<Recordset>(Columns());
    // The RowSet itself is shared: a row that is changed later shows its new values here too,
    // while the list of places stays as it was.
    copy->rows = rows;
    copy->key = key;
    copy->sortText = sortText;
    copy->filterText = filterText;
    copy->order = order;
    copy->filterRows = filterRows;
    copy->view = view;
    copy->current = current;
    copy->beside = beside;
    return copy;
}

// --- Moving

bool Recordset::hasRow() const { return !adding && (beside ? beside->isStored : current >= 0); }

// Unlike hasRow(), this also names a row that has gone, and the row that was current before
// addNew().
std::optional<RowId> Recordset::currentRow() const {
    return beside || current >= 0 ? std::optional(bookmark()) : std::nullopt;
}

void Recordset::moveTo(qsizetype row) {
    beside.reset();
    // With 5 rows a call for 9 ends at 4. An empty view has -1 as both bounds, which is the mark
    // for no row.
    current = std::clamp<qsizetype>(row, view->empty() ? -1 : 0, rowCount() - 1);
}

bool Recordset::step(int direction) {
    const qsizetype next = placeBeyond(direction);
    const bool there = next >= 0 && next < rowCount();
    // A row beside the view is left even when nothing follows. Behind the last of 3 rows current
    // is 3; a step forward finds no place 3, goes to 2 and still returns false.
    if (there || beside)
        moveTo(next);
    return there;
}

// When the row isn't in the view, the search ends at its follower, and current may then equal
// rowCount(). The row needs a version, as its values decide the place.
void Recordset::standOn(const Beside &standing) {
    const auto place = std::ranges::lower_bound(
        *view, standing.row, [this](RowId a, RowId b) { return rows->precedes(order, a, b); });
    current = place - view->begin();
    beside = place != view->end() && *place == standing.row ? std::nullopt : std::optional(standing);
}

// Finds the row only while it holds the values that the view was sorted by, so it has to be asked
// before these are replaced.
qsizetype Recordset::placeOf(RowId row) const {
    const auto place = std::ranges::lower_bound(
        *view, row, [this](RowId a, RowId b) { return rows->precedes(order, a, b); });
    return place != view->end() && *place == row ? place - view->begin() : -1;
}

bool Recordset::moveToBookmark(Bookmark bookmark) {
    // This holds for a current row beside the view as well, which the search below would not find.
    if (currentRow() == bookmark)
        return true;
    const qsizetype place = placeOf(bookmark);
    if (place >= 0)
        moveTo(place);
    return place >= 0;
}

// --- Order, filter and search

void Recordset::rebuild(std::optional<RowId> keep) {
    std::vector<RowId> shown;
    // Rows from an index come in the order of its column and need sorting. The full list is sorted
    // already, and erasing from it keeps the order.
    if (auto few = indexedRows(filterRows)) {
        shown = std::move(*few);
        std::ranges::sort(shown, [this](RowId a, RowId b) { return rows->precedes(order, a, b); });
    } else {
        shown = rows->sorted(order);
        if (!filterText.isEmpty())
            std::erase_if(shown, [this](RowId row) { return !filterRows.accepts(*rows, row); });
    }
    view = std::move(shown);
    // A kept row stays current even if the filter now refuses it, and one that has gone stays
    // marked so. If it has no version any more, like an added row after cancelBatch(), the first
    // row is taken.
    keep && rows->version(*keep) != RowSet::none ? standOn({*keep, !isOnGoneRow()}) : moveTo(0);
}

SortOrder Recordset::readSort(const QString &text) const {
    SortOrder result;
    for (const QString &part : text.split(u',', Qt::SkipEmptyParts)) {
        QString name = part.trimmed();
        // For "[B C] DESC" the cut at the last blank leaves "[B C]", and without its brackets "B
        // C" is looked up. An empty text gives an empty order, the plain one.
        const bool descending = name.endsWith(u" DESC"_s, Qt::CaseInsensitive);
        if (descending || name.endsWith(u" ASC"_s, Qt::CaseInsensitive))
            name = name.left(name.lastIndexOf(u' ')).trimmed();
        if (name.startsWith(u'[') && name.endsWith(u']'))
            name = name.sliced(1, name.size() - 2);
        const int column = findColumn(name);
        if (column < 0)
            throw DatabaseError(u"Sort: field '%1' not found"_s.arg(name));
        result.push_back({column, descending});
    }
    return result;
}

void Recordset::setSort(const QString &text) {
    // The text is read before anything is set, so a wrong one leaves the former order in force.
    SortOrder newOrder = readSort(text);
    sortText = text;
    // Another spelling of the same order, such as "A" and "[A] ASC", needs no new view.
    if (order == newOrder)
        return;
    order = std::move(newOrder);
    rebuild(currentRow());
}

void Recordset::setFilter(const QString &text) {
    // This throws on a wrong text before filterText changes. Both must be set before the rebuild,
    // which reads them.
    filterRows = RowFilter(*rows, text);
    filterText = text;
    rebuild({});
}

// The rows that meet the condition, when an index names them; none when every row must be looked at. Of
// several keys the one that leaves the fewest rows is taken.
std::optional<std::vector<RowId>> Recordset::indexedRows(const RowFilter &condition) const {
    // Stays unset when no index could be used, which is not the same as an empty range: that one
    // proves that no row fits.
    std::optional<std::span<const RowId>> fewest;
    const std::vector<RowFilter::Equality> keys = condition.equalities();
    for (const RowFilter::Equality &key : std::span(keys).first(std::min(keys.size(), mostIndexedKeys))) {
        const std::vector<RowId> *index = rows->index(key.column);
        if (!index)
            continue;
        const auto compare = [&](RowId row) {
            return rows->compare(rows->version(row), key.column, key.value);
        };
        // The index is sorted by the column, so the equal rows lie together. With the values 1, 2,
        // 2, 3 and the key 2, first is place 1 and last is place 3, which makes two rows.
        const auto first = std::ranges::partition_point(*index, [&](RowId row) { return compare(row) < 0; });
        const auto last =
            std::partition_point(first, index->end(), [&](RowId row) { return compare(row) == 0; });
        if (!fewest || last - first < std::ssize(*fewest))
            fewest.emplace(first, last);
        if (std::ssize(*fewest) <= fewRows)
            break; // not worth another index
    }
    if (!fewest)
        return {};
    std::vector<RowId> found;
    // The range meets just one of the equalities, so each row is tested against the whole
    // condition. The view's own filter plays no part here.
    std::ranges::copy_if(*fewest, std::back_inserter(found),
                         [&](RowId row) { return condition.accepts(*rows, row); });
    return found;
}

std::optional<Recordset::Bookmark> Recordset::findAny(const RowFilter &condition) const {
    // The index is ordered by value, so the lowest id stands for the first row.
    if (const auto few = indexedRows(condition))
        return few->empty() ? std::nullopt : std::optional(std::ranges::min(*few));
    const std::vector<RowId> &all = rows->sorted({});
    const auto found = std::ranges::find_if(all, [&](RowId row) { return condition.accepts(*rows, row); });
    return found == all.end() ? std::nullopt : std::optional(*found);
}

bool Recordset::find(const QString &condition, qsizetype from) {
    return find(RowFilter(*rows, condition), from);
}

bool Recordset::find(const RowFilter &condition, qsizetype from) {
    // One place past the end means that nothing was found.
    qsizetype found = rowCount();
    // Up to 32 rows are cheaper to place one by one than reading the view. A row that the filter
    // hides has the place -1 and drops out, as from is not below 0.
    if (const auto few = indexedRows(condition); few && qsizetype(few->size()) <= fewRows) {
        for (const RowId row : *few)
            if (const qsizetype place = placeOf(row); place >= from)
                found = std::min(found, place);
    } else {
        found = std::find_if(view->begin() + std::min(from, rowCount()), view->end(),
                             [&](RowId row) { return condition.accepts(*rows, row); }) -
                view->begin();
    }
    if (found == rowCount())
        return false;
    // Beside the view, current is the follower's place. Finding that follower must still move, or
    // the old row would stay current.
    if (found != current || beside)
        moveTo(found);
    return true;
}

// --- Values

Variant Recordset::value(int column) const {
    // Unsaved values come first. While a row is being added hasRow() is false, so its other
    // columns read as null and not as those of the row before.
    if (const auto given = assigned.find(column); given != assigned.end())
        return given->second;
    return hasRow() ? valueIn(bookmark(), column) : Variant();
}

// Values not yet saved for the current row are dropped. Its place is kept, so cancelUpdate() leads
// back to it.
void Recordset::addNew() {
    cancelUpdate();
    adding = true;
}

void Recordset::setValue(int column, const Variant &value) {
    storedValue(columns()[size_t(column)],
                value); // refuses what the column can't hold now, not at the update
    assigned[column] = value;
}

void Recordset::cancelUpdate() {
    adding = false;
    assigned.clear();
    storedBehind.clear();
}

void Recordset::update() {
    if (!adding) {
        writeValues(assigned, storedBehind);
        return cancelUpdate();
    }
    // If the server refuses, the exception leaves before the row is added and before
    // cancelUpdate(), so the given values remain. What insertRow returns joins them and is stored
    // in the new row.
    if (server.session && !batch)
        for (const auto &[column, value] : insertRow(server, *rows, assigned, storedBehind))
            assigned[column] = value;
    const RowId row = rows->add(rows->store(assigned));
    // The original none marks the row as added, so that updateBatch() inserts it.
    if (batch)
        noteChange(row, RowSet::none, assigned);
    cancelUpdate();
    showRow(row);
}

void Recordset::updateValue(int column, const Variant &value) { writeValues({{column, value}}); }

void Recordset::writeValues(const ColumnValues &values, const ColumnValues &behind) {
    if (!hasRow())
        throw DatabaseError(u"There is no current row"_s);
    const RowId row = bookmark();
    const RowSet::Version before = rows->version(row);
    ColumnValues changed;
    // A value equal to the held one is left out, unless this program has written the column past
    // the rows. If the row holds 5 and the server got 7 that way, setting 5 must still be sent.
    for (const auto &[column, value] : values)
        if (!rows->holds(before, column, storedValue(columns()[size_t(column)], value)) || ownWrite(column))
            changed[column] = value;
    if (changed.empty() && behind.empty())
        return;
    if (server.session && !batch)
        updateRow(server, *rows, before, ownWritesOf(row), changed, behind);
    // The row now holds what was written to these columns, so the notes about them are done with.
    // In a batch they are needed until updateBatch().
    if (const auto own = ownWrites.find(row); own != ownWrites.end() && !batch)
        std::erase_if(own->second, [&](const auto &write) { return changed.contains(write.first); });
    // The new version builds on the old one, which a batch keeps as the original.
    const RowSet::Version after = rows->store(changed, before);
    if (batch)
        noteChange(row, before, changed);
    // The new values may move the row, so it is taken out by the old ones and put back by the new.
    replaceRow(row, after);
    showRow(row);
}

const ColumnValues &Recordset::ownWritesOf(RowId row) const {
    static const ColumnValues none;
    const auto found = ownWrites.find(row);
    return found == ownWrites.end() ? none : found->second;
}

std::optional<Variant> Recordset::ownWrite(int column) const {
    if (!hasRow())
        return {};
    const ColumnValues &writes = ownWritesOf(bookmark());
    const auto found = writes.find(column);
    return found == writes.end() ? std::nullopt : std::optional(found->second);
}

void Recordset::showRow(RowId row) {
    // Changes of a batch refer to their original versions, so none may be dropped while there are
    // any.
    if (changes.empty())
        rows->dropOldVersions();
    if (server.session)
        changedRows.insert(row);
    // The row must not be in the view yet, or it would be shown twice. One that the filter refuses
    // is left out, and standOn keeps it current beside the view.
    if (passes(row))
        insertSorted(view.change(), *rows, order, row);
    standOn({row});
}

// It leaves the view, as its place there may be another now.
void Recordset::replaceRow(RowId row, RowSet::Version version) {
    // The search compares by the old values and so must come before the replacement. The current
    // place is not corrected here; the caller has to set it afterwards.
    if (const qsizetype place = placeOf(row); place >= 0)
        view.change().erase(view->begin() + place);
    rows->replace(row, version);
    if (server.session)
        changedRows.insert(row);
}

void Recordset::deleteRow() {
    if (!hasRow())
        throw DatabaseError(u"There is no current row"_s);
    const RowId row = bookmark();
    const RowSet::Version before = rows->version(row);
    // The server is asked first: if it refuses, the row stays here too.
    if (batch)
        noteChange(row, before, {});
    else if (server.session)
        ado::deleteRow(server, *rows, before, ownWritesOf(row));
    replaceRow(row, RowSet::none);
    // The follower has moved up to this place. After the last of 3 rows, at place 2, is deleted,
    // the call is brought down to 1.
    moveTo(current);
    if (changes.empty())
        rows->dropOldVersions();
}

// --- Batch

void Recordset::noteChange(RowId row, RowSet::Version original, const ColumnValues &values) {
    // Only the first change sets the original. A row updated in A and then in B has one entry,
    // with the version before both and the columns A and B.
    auto change = std::ranges::find(changes, row, &Change::row);
    if (change == changes.end())
        change = changes.insert(changes.end(), {row, original, {}});
    for (const auto &[column, value] : values)
        change->columns.insert(column);
}

void Recordset::updateBatch() {
    std::vector<std::pair<RowId, ColumnValues>> added;
    const auto write = [&](const Change &change) {
        const RowSet::Version now = rows->version(change.row);
        // A row that was added and deleted within the batch has neither version, and nothing is
        // sent for it.
        if (now == RowSet::none) {
            if (change.original != RowSet::none)
                ado::deleteRow(server, *rows, change.original, ownWritesOf(change.row));
            return;
        }
        // The values are those of the latest version, so several updates of a row become one
        // statement.
        ColumnValues values;
        for (const int column : change.columns)
            values[column] = rows->value(now, column);
        if (change.original != RowSet::none)
            updateRow(server, *rows, change.original, ownWritesOf(change.row), values);
        else if (ColumnValues putIn = insertRow(server, *rows, values); !putIn.empty())
            added.emplace_back(change.row, std::move(putIn));
    };
    if (server.session && !changes.empty()) {
        // Inside a transaction that is already open, committing and rolling back are left to
        // whoever began it.
        const bool ownTransaction = !server.session->inTransaction();
        if (ownTransaction)
            server.session->begin();
        try {
            std::ranges::for_each(changes, write);
            if (ownTransaction)
                server.session->commit();
        } catch (...) {
            if (ownTransaction && server.session->inTransaction()) // some errors end it on the server
                server.session->rollback();
            // The changes are still noted at this point, so the batch can be sent again or
            // cancelled.
            throw;
        }
    }
    for (const Change &change : std::exchange(changes, {}))
        if (const auto own = ownWrites.find(change.row); own != ownWrites.end())
            std::erase_if(own->second,
                          [&](const auto &write) { return change.columns.contains(write.first); });
    // What the inserts returned goes into the rows only after all writes succeeded. It may alter
    // their order, hence the rebuild.
    for (const auto &[row, putIn] : added)
        rows->replace(row, rows->store(putIn, rows->version(row)));
    if (!added.empty())
        rebuild(currentRow());
}

void Recordset::cancelBatch() {
    // An original of none takes an added row away again, and a deleted row gets its version back.
    // The view is out of date until the rebuild.
    for (const Change &change : changes)
        rows->replace(change.row, change.original);
    changes.clear();
    rebuild(currentRow());
}

} // namespace ado
