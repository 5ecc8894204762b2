#include "tables/walk_order.h"

#include <algorithm>

namespace {

bool goTo(ado::Recordset &rows, qint64 key) {
    ado::RowFilter sameRow;
    rows.require(sameRow, rows.keyColumn(), key);
    return rows.find(sameRow);
}

std::vector<qint64> keysInOrder(const ado::Recordset &rows) {
    const auto all = rows.snapshot();
    std::vector<qint64> keys(size_t(all->rowCount()));
    for (qsizetype row = 0; row < all->rowCount(); ++row) {
        all->moveTo(row);
        keys[size_t(row)] = all->value(all->keyColumn()).toInt64(); // 0 for one that has gone
    }
    return keys;
}

} // namespace

std::optional<qint64> currentKeyOf(const ado::Recordset &rows) {
    if (rows.keyColumn() < 0)
        return {};
    if (!rows.hasRow())
        return rows.goneKey();
    return rows.valueIn(rows.bookmark(), rows.keyColumn()).toInt64();
}

WalkOrder::WalkOrder(const ado::Recordset &rows, const QString &condition)
    : sort(rows.sort()), filter(rows.filter()), condition(condition), before(rows.snapshot()), at(rows.row()),
      current(currentKeyOf(rows).value_or(0)) {}

bool WalkOrder::leadsOn(std::optional<qint64> key, const ado::Recordset &rows,
                        const QString &itsCondition) const {
    return key == current && rows.sort() == sort && rows.filter() == filter && itsCondition == condition;
}

void WalkOrder::outlastRows() {
    if (before)
        keys = keysInOrder(*std::exchange(before, nullptr));
}

bool WalkOrder::step(ado::Recordset &rows, int direction) {
    outlastRows();
    for (qsizetype next = at + direction; next >= 0 && next < std::ssize(keys); next += direction)
        if (goTo(rows, keys[size_t(next)])) {
            at = next;
            current = keys[size_t(next)];
            return true;
        }
    if (const auto added = direction > 0 ? firstNewKey(rows) : std::nullopt; added && goTo(rows, *added)) {
        at = std::ssize(keys);
        current = *added;
        keys.push_back(*added);
        return true;
    }
    rows.moveTo(rows.row()); // one that stayed until it is left goes
    return false;
}

std::optional<qint64> WalkOrder::firstNewKey(const ado::Recordset &rows) const {
    std::vector<qint64> known = keys;
    std::ranges::sort(known);
    for (const qint64 key : keysInOrder(rows))
        if (key != 0 && !std::ranges::binary_search(known, key))
            return key;
    return {};
}
