/*
 * Lets a host step through a table in the order in which it began, although rows are sorted anew,
 * added or deleted meanwhile. While the recordset is unchanged, a WalkOrder needs just a snapshot
 * (standing) and a place (at). Once it has changed, outlastRows turns the snapshot into a list of
 * keys, which the steps then follow. HostWalks keeps several walks of one table, and comeBack
 * picks the one that fits the row on which the host stands.
 */
#include "tables/walk_order.h"

#include "tables/rado_table.h"

#include <algorithm>
#include <array>

namespace {

bool goTo(ado::Recordset &rows, qint64 key) {
    ado::RowFilter sameRow;
    rows.require(sameRow, rows.keyColumn(), key);
    return rows.find(sameRow);
}

// Beyond either end there is no key, and two such ends compare as equal in step.
std::optional<qint64> keyAt(const ado::Recordset &rows, qsizetype place) {
    if (place < 0 || place >= rows.rowCount())
        return {};
    return rows.valueIn(rows.bookmarkAt(place), rows.keyColumn()).toInt64();
}

} // namespace

WalkOrder::WalkOrder(const RADOTable &table, const ado::Recordset &rows, int reached,
                     RowFollower::Marks since)
    : reached(reached), since(since), table(table), sort(rows.sort()), filter(rows.filter()),
      condition(table.CFilter), connection(table.AConnectionString), begunAt(reached),
      standing(rows.standing()), at(rows.row()) {
    // A row beside the shown order is missing from the snapshot, so the keys are taken at once and
    // its own is inserted at its place. 0 stands for a row without a key.
    if (!rows.isBeside())
        return;
    keys = standing->keys();
    standing.reset();
    insert(at, rows.currentKey().value_or(0));
}

// Whoever has looked for a row, then adds others and looks for them too, is not copying rows.
void WalkOrder::meetFound(qint64 key) {
    if (!isBegun)
        std::erase(passedOver, key);
}

// While the snapshot holds, comparing places is enough. Afterwards the key and the order must both
// agree.
bool WalkOrder::leadsOn(const ado::Recordset &rows) const {
    if (standing && rows.isStill(*standing))
        return rows.row() == at && !rows.isBeside();
    return rows.currentKey() == currentKey() && isOrderOf(rows);
}

// True when the rows stand at their first place, the walk's own row has gone from them, and the
// row reached is a noted one. Even with a false answer the snapshot may have given way to the list
// of keys.
bool WalkOrder::hasLostRow(const ado::Recordset &rows) {
    if (!isBegun || hasEnded() || rows.row() != 0 || rows.isBeside() || !isOrderOf(rows) ||
        !rows.keysWhere(rows.keyColumn(), currentKey()).empty())
        return false;
    outlastRows();
    return isNoted(rows.currentKey().value_or(0));
}

// currentKey is 0 when the snapshot's row has no version left, so 0 counts as the deleted row too.
bool WalkOrder::ledFrom(qint64 deleted, const ado::Recordset &rows) const {
    const qint64 key = currentKey();
    return (key == deleted || key == 0) && isOrderOf(rows);
}

bool WalkOrder::hasComeFrom(const ado::Recordset &rows) const {
    return before && rows.currentKey() == before->key && isOrderOf(rows);
}

// Needs before, which hasComeFrom tests. A missing key is written over the entry at its old place,
// not inserted, so the other places stay.
void WalkOrder::goBack() {
    outlastRows();
    auto place = std::ranges::find(keys, before->key);
    if (place == keys.end()) // a delete has taken it out
        *(place = keys.begin() + before->at) = before->key;
    stand(place - keys.begin(), before->key);
    reached = before->reached;
    before.reset();
    isBegun = false;
}

bool WalkOrder::isOrderOf(const ado::Recordset &rows) const {
    return rows.sort() == sort && rows.filter() == filter && table.CFilter == condition &&
           table.AConnectionString == connection;
}

qint64 WalkOrder::currentKey() const {
    if (!standing || current != 0)
        return current;
    const ado::RowSet::Version version = standing->rows->version(standing->shown[at]);
    return version == ado::RowSet::none ? 0 : standing->rows->value(version, standing->key).toInt64();
}

void WalkOrder::outlastRows() {
    if (!standing)
        return;
    // Has to be read before the snapshot is dropped, since it may come from there.
    current = currentKey();
    keys = standing->keys();
    keys[size_t(at)] = current;
    standing.reset();
}

void WalkOrder::stand(qsizetype place, qint64 key) {
    at = place;
    current = key;
}

void WalkOrder::insert(qsizetype place, qint64 key) {
    keys.insert(keys.begin() + place, key);
    stand(place, key);
}

bool WalkOrder::isNoted(qint64 key) const {
    return std::ranges::find(keys, key) != keys.end() ||
           std::ranges::find(passedOver, key) != passedOver.end();
}

std::optional<qint64> WalkOrder::notedAt(qsizetype place) const {
    return place < 0 || place >= std::ssize(keys) ? std::nullopt : std::optional(keys[size_t(place)]);
}

bool WalkOrder::step(ado::Recordset &rows, int direction, const OwnWork &isOwnWork) {
    isBegun = true;
    // Taken before anything moves, so that goBack can undo the step together with the state of
    // reached.
    before = {at, currentKey(), reached};
    if (standing && rows.isStill(*standing)) {
        if (!rows.step(direction))
            return false;
        // With 0, currentKey looks the key up in the snapshot when it is wanted.
        stand(at + direction, 0);
        return true;
    }
    outlastRows();

    const qsizetype place = rows.placeBeyond(direction);
    const auto beside = keyAt(rows, place);
    const bool isNext = beside && beside == notedAt(at + direction);
    // When the neighbour behind is still the noted one, an unknown row ahead counts as added here.
    // With keys 10, 20, 30 and a new 25 after 20, a step on from 20 meets 25, and the list becomes
    // 10, 20, 25, 30.
    const bool standsWhereItWas = keyAt(rows, rows.placeBeyond(-direction)) == notedAt(at - direction);
    const auto isToBeMet = [&](qint64 added) { return direction > 0 || !isOwnWork(added); };
    if (isNext || (beside && standsWhereItWas && !isNoted(*beside) && isToBeMet(*beside))) {
        rows.moveTo(place);
        // Backwards the new key takes the current place and pushes the row just left one further.
        isNext ? stand(at + direction, *beside) : insert(direction > 0 ? at + 1 : at, *beside);
        return true;
    }
    // Had an edit sorted 20 behind 30, nothing would lie ahead in the rows, but the list still
    // leads from 20 to 30.
    if (goToNoted(rows, direction))
        return true;

    // The list is used up in this direction, so rows that it lacks get their turn. Those in
    // passedOver count as known and aren't met here.
    std::vector<qint64> known = keys;
    known.insert(known.end(), passedOver.begin(), passedOver.end());
    std::ranges::sort(known);
    for (const qint64 key : rows.standing().keys())
        if (key != 0 && !std::ranges::binary_search(known, key) && isToBeMet(key) && goTo(rows, key)) {
            insert(direction > 0 ? std::ssize(keys) : 0, key);
            return true;
        }
    rows.moveTo(rows.row()); // one that stayed until it is left goes
    return false;
}

bool WalkOrder::goToNoted(ado::Recordset &rows, int direction) {
    // Entries of 0 and keys whose rows have gone are stepped over; notedAt ends the loop at either
    // end of the list.
    for (qsizetype next = at + direction; const auto key = notedAt(next); next += direction)
        if (*key != 0 && goTo(rows, *key)) {
            stand(next, *key);
            return true;
        }
    return false;
}

// The table has gone to the next row as it is sorted now.
void WalkOrder::stepFromDeleted(ado::Recordset &rows, qint64 key) {
    outlastRows();
    isBegun |= before.has_value(); // whoever deletes on goes over the rows
    // Set after isBegun has looked at the former value, which tells whether there was a step
    // before.
    before = {at, key, reached};
    const qint64 now = rows.currentKey().value_or(0);
    if (!isNoted(now))
        return insert(at + 1, now);
    // Once 30 is deleted from 10, 20, 30, nothing noted lies ahead, so the walk turns back to 20,
    // and reached records that it met the end.
    if (goToNoted(rows, 1))
        return;
    if (!goToNoted(rows, -1))
        insert(at + 1, now); // only rows that he has added are left
    reached = 1;
}

void WalkOrder::endAt(const ado::Recordset &rows, int direction) {
    reached = direction;
    if (standing && rows.isStill(*standing))
        return stand(rows.row(), 0);
    outlastRows();
    current = rows.currentKey().value_or(0);
    // A row that isn't in the list leaves at unchanged.
    if (const auto place = std::ranges::find(keys, current); place != keys.end())
        at = place - keys.begin();
}

// --- The walks of one table

void HostWalks::leave() {
    constexpr int most = 8; // he never comes back to most rows that he looks for
    current = nullptr;
    std::array<int, 2> kept = {};
    // Goes from the back, where comeBack puts the walk in use, so the oldest are dropped: of ten
    // walks not begun, the first two go. Begun ones have a limit of their own, and ended ones are
    // erased uncounted.
    for (auto walk = all.end(); walk != all.begin();)
        if (--walk; walk->hasEnded() || ++kept[walk->isBegun] > most)
            walk = all.erase(walk);
}

void HostWalks::comeBack(const ado::Recordset &rows) {
    auto found = all.end();
    for (auto walk = all.begin(); walk != all.end(); ++walk)
        if (walk->leadsOn(rows) && !walk->hasEnded() &&
            (found == all.end() || walk->isBegun >= found->isBegun))
            found = walk;
    if (found != all.end()) {
        all.splice(all.end(), all, found);
        current = &all.back();
    } else if (current && current->hasComeFrom(rows)) {
        // The copy goes back one step, while the walk as it went on stays in the list.
        current = &all.emplace_back(*current);
        current->goBack();
    } else if (!current || !current->leadsOn(rows)) { // else he stands behind its end
        leave();
    }
}
