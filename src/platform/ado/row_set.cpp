/*
 * Maps each row id to a version, which is the number of a row in the store, and answers reads,
 * comparisons, searches and sorting through that mapping. A change never overwrites stored data:
 * store() or storeCopy() appends a version, and nothing shows it until add(), addBeside() or
 * replace() ties an id to it. The lists in orders hold ids, not versions, and add() and replace()
 * keep them sorted by binary search. That search reads versions, so a row has to leave a list
 * while its old version still stands and enter it once the new one does.
 */
#include "platform/ado/row_set.h"

#include "platform/sqlserver/functions/collation.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <string_view>

namespace ado {

namespace {

// Comparing instead of subtracting keeps qint64 values that lie far apart from overflowing.
template <typename T>
int sign(T a, T b) {
    return a < b ? -1 : a > b ? 1 : 0;
}

// Where one value begins the other, the shorter comes first. Byte 0x80 sorts after 0x7F even where
// char is signed.
int compareBytes(QByteArrayView a, QByteArrayView b) {
    return std::string_view(a.data(), size_t(a.size())).compare({b.data(), size_t(b.size())}); // unsigned
}

} // namespace

// Fills only the member that the column's storage class reads; the others keep their defaults,
// which compare() relies on for real.
StoredValue storedValue(const Column &column, const Variant &value) {
    if (value.isNull())
        return {};
    StoredValue stored{.isNull = false};
    switch (storageOf(column.type)) {
    case Storage::Integer:
        if (isMoney(column.type)) {
            stored.integer = value.toMoney().tenThousandths();
        } else if (isMoment(column.type)) {
            stored.integer = toServerTicks(value.toDateTime());
        } else if (column.type == Type::Bit) {
            stored.integer = value.toBool();
        } else {
            // For 2.5 real becomes 2.5 as well, so compare() finds 2 below and 3 above it. A whole
            // number leaves real at 0 and is compared as an integer, exact even where a double
            // would round. A number with a fraction is never 0, so real != 0 is a clear mark.
            stored.integer = value.toInt64();
            if (const double exact = value.toDouble(); exact != std::trunc(exact))
                stored.real = exact; // a condition may compare whole numbers with a fraction
        }
        break;
    case Storage::Real:
        stored.real = value.toDouble();
        break;
    case Storage::Text:
        stored.bytes = value.toString().toUtf8();
        break;
    case Storage::Bytes:
        stored.bytes = value.toBytes();
        break;
    }
    return stored;
}

// The row count comes from the member, as the parameter has been moved from by then. So rowStore
// must stay declared before versions. At the start row n names version n.
RowSet::RowSet(Columns columns, std::shared_ptr<RowStore> store)
    : columnList(std::move(columns)), rowStore(std::move(store)), versions(size_t(rowStore->rowCount())) {
    std::iota(versions.begin(), versions.end(), Version(0));
}

// The cheap length test comes first. If two columns have the same name, the first one is found.
int RowSet::findColumn(QStringView name) const {
    const auto found = std::ranges::find_if(columnList, [&](const Column &column) {
        return column.name.size() == name.size() && name.compare(column.name, Qt::CaseInsensitive) == 0;
    });
    return found == columnList.end() ? -1 : int(found - columnList.begin());
}

// Depends on the whole number types standing side by side in the enum, from TinyInt to BigInt. A
// second key column after the first gives -1 too.
int RowSet::integerKeyColumn() const {
    const auto key = std::ranges::find_if(columnList, &Column::key);
    if (key == columnList.end() || key->type < Type::TinyInt || key->type > Type::BigInt ||
        std::any_of(key + 1, columnList.end(), std::mem_fn(&Column::key)))
        return -1;
    return int(key - columnList.begin());
}

// Looks at the types in their order only, not at names or keys. Different numbers of columns make
// it false.
bool RowSet::hasColumnsOf(const RowSet &other) const {
    return std::ranges::equal(columnList, other.columnList, {}, &Column::type, &Column::type);
}

// A deleted row reads as null in each column. Bits, money and moments share the integer slot, so
// they are turned back into their own types after the switch, undoing what storedValue() did.
Variant RowSet::value(Version version, int column) const {
    if (version == none || rowStore->isNull(version, column))
        return {};
    const Type type = columnList[size_t(column)].type;
    switch (storageOf(type)) {
    case Storage::Real:
        return rowStore->real(version, column);
    case Storage::Text:
        return QString::fromUtf8(rowStore->bytes(version, column));
    case Storage::Bytes:
        return rowStore->bytes(version, column).toByteArray();
    case Storage::Integer:
        break;
    }
    const qint64 integer = rowStore->integer(version, column);
    if (type == Type::Bit)
        return integer != 0;
    if (isMoney(type))
        return Money::fromTenThousandths(integer);
    if (isMoment(type))
        return Variant::dateTime(fromServerTicks(integer));
    return integer;
}

// A deleted version counts as null. With a null in the row and a value to compare, the result is 0
// - 1 = -1, so null comes first; two nulls give 0.
int RowSet::compare(Version version, int column, const StoredValue &value) const {
    const bool isNull = version == none || rowStore->isNull(version, column);
    if (isNull || value.isNull)
        return int(value.isNull) - int(isNull);
    switch (storageOf(columnList[size_t(column)].type)) {
    case Storage::Integer:
        // Set only for a number with a fraction, see storedValue().
        if (value.real != 0)
            return sign(double(rowStore->integer(version, column)), value.real);
        return sign(rowStore->integer(version, column), value.integer);
    case Storage::Real:
        return sign(rowStore->real(version, column), value.real);
    case Storage::Text:
        return sqlserver::compareTexts(rowStore->bytes(version, column), value.bytes);
    case Storage::Bytes:
        break;
    }
    return compareBytes(rowStore->bytes(version, column), value.bytes);
}

// Same order as the comparison with a StoredValue, so that a list sorted with this one can be
// searched with the other.
int RowSet::compare(Version a, Version b, int column) const {
    const bool nullA = a == none || rowStore->isNull(a, column),
               nullB = b == none || rowStore->isNull(b, column);
    if (nullA || nullB)
        return int(nullB) - int(nullA);
    switch (storageOf(columnList[size_t(column)].type)) {
    case Storage::Integer:
        return sign(rowStore->integer(a, column), rowStore->integer(b, column));
    case Storage::Real:
        return sign(rowStore->real(a, column), rowStore->real(b, column));
    case Storage::Text:
        return sqlserver::compareTexts(rowStore->bytes(a, column), rowStore->bytes(b, column));
    case Storage::Bytes:
        break;
    }
    return compareBytes(rowStore->bytes(a, column), rowStore->bytes(b, column));
}

// No two different rows tie: when all columns are equal, the place as read decides. That is what
// lets a binary search land on exactly one row. Descending turns the result round, which also puts
// nulls last.
bool RowSet::precedes(const SortOrder &order, RowId a, RowId b) const {
    for (const SortColumn &by : order) {
        const int difference = compare(versions[a], versions[b], by.column);
        if (difference != 0)
            return (difference < 0) != by.descending;
    }
    return precede.empty() ? a < b : placeAsRead(a) < placeAsRead(b);
}

// Gives a row beside the others the place just before its neighbour. With neighbour 5, row 9
// becomes (5, false, 9), which is above (4, true, 4) and below (5, true, 5). Several rows with one
// neighbour follow each other by id. A row without an entry in precede stands by its own id.
std::tuple<RowId, bool, RowId> RowSet::placeAsRead(RowId row) const {
    const auto moved = precede.find(row);
    return moved == precede.end() ? std::tuple(row, true, row) : std::tuple(moved->second, false, row);
}

// Texts are compared byte by byte, so "a" and "A" differ here though compare() calls them equal.
// The version must not be none, as the store is read without a test for it.
bool RowSet::holds(Version version, int column, const StoredValue &value) const {
    if (rowStore->isNull(version, column) || value.isNull)
        return rowStore->isNull(version, column) && value.isNull;
    switch (storageOf(columnList[size_t(column)].type)) {
    case Storage::Integer:
        return rowStore->integer(version, column) == value.integer;
    case Storage::Real:
        return rowStore->real(version, column) == value.real;
    default:
        return rowStore->bytes(version, column) == value.bytes;
    }
}

// Both sets need the same column types, and both versions must exist. Whole and real numbers are
// compared by the 8 raw bytes of their slots, so 0.0 and -0.0 differ. Slots of texts and bytes
// hold only offset and length, hence the look at the content. The test for inSlot needs Integer
// and Real to come first in Storage.
bool RowSet::equals(Version version, const RowSet &other, Version its) const {
    for (int column = 0; column < int(columnList.size()); ++column) {
        const bool isNull = rowStore->isNull(version, column);
        if (isNull != other.rowStore->isNull(its, column))
            return false;
        const bool inSlot = storageOf(columnList[size_t(column)].type) <= Storage::Real; // its bits will do
        if (!isNull && (inSlot ? rowStore->integer(version, column) != other.rowStore->integer(its, column)
                               : rowStore->bytes(version, column) != other.rowStore->bytes(its, column)))
            return false;
    }
    return true;
}

// The column is noted in searched only if no such order is kept. The first search then gets
// nullptr, the second has the rows sorted. The note stays when the order is dropped later, so the
// next search sorts again at once.
const std::vector<RowId> *RowSet::index(int column) {
    const SortOrder order{{column}};
    if (std::ranges::find(orders, order, &Sorted::order) == orders.end() && searched.insert(column).second)
        return nullptr;
    return &sorted(order);
}

// The reference holds until the order is dropped from the list, which can happen when another
// order is built. Until then add() and replace() change the rows behind it.
const std::vector<RowId> &RowSet::sorted(const SortOrder &order) {
    auto found = std::ranges::find(orders, order, &Sorted::order);
    if (found == orders.end()) {
        std::vector<RowId> rows;
        rows.reserve(versions.size());
        for (RowId row = 0; row < versions.size(); ++row)
            if (versions[row] != none && !isBeside(row))
                rows.push_back(row);
        // Without sort columns the rows are already right, having been collected by ascending id.
        if (!order.empty())
            std::ranges::sort(rows, [&](RowId a, RowId b) { return precedes(order, a, b); });
        // The last one is the one unused for longest, since each use moves an order to the front.
        if (orders.size() == keptOrders)
            orders.pop_back();
        found = orders.insert(orders.begin(), Sorted{order, std::move(rows)});
    }
    // Splicing moves the list node itself, so found and references to its rows stay valid.
    orders.splice(orders.begin(), orders, found);
    return found->rows;
}

// The target may be the very store that is read, as in store(): the row being built lies in a
// buffer of its own, so the view of the old bytes stays good.
void RowSet::copyValue(RowStore &target, Version version, int column) const {
    if (rowStore->isNull(version, column))
        return target.putNull();
    switch (storageOf(columnList[size_t(column)].type)) {
    case Storage::Integer:
        return target.putInteger(rowStore->integer(version, column));
    case Storage::Real:
        return target.putReal(rowStore->real(version, column));
    default:
        return target.putBytes(rowStore->bytes(version, column));
    }
}

// A column that is given gets its value, even null. One that isn't given is copied from the base
// or, without a base, becomes null.
RowSet::Version RowSet::store(const ColumnValues &values, Version base) {
    std::map<int, StoredValue> stored; // first: a value that can't be stored must not leave half a row
    for (const auto &[column, value] : values)
        stored[column] = storedValue(columnList[size_t(column)], value);

    rowStore->beginRow();
    for (int column = 0; column < int(columnList.size()); ++column) {
        const auto given = stored.find(column);
        if (given == stored.end() && base != none)
            copyValue(*rowStore, base, column);
        else if (given == stored.end() || given->second.isNull)
            rowStore->putNull();
        else if (const Storage storage = storageOf(columnList[size_t(column)].type);
                 storage == Storage::Integer)
            rowStore->putInteger(given->second.integer);
        else if (storage == Storage::Real)
            rowStore->putReal(given->second.real);
        else
            rowStore->putBytes(given->second.bytes);
    }
    rowStore->endRow();
    return Version(rowStore->rowCount() - 1);
}

// Goes by this set's columns, so the target must have as many.
void RowSet::copyRow(RowStore &target, Version version) const {
    target.beginRow();
    for (int column = 0; column < int(columnList.size()); ++column)
        copyValue(target, version, column);
    target.endRow();
}

RowSet::Version RowSet::storeCopy(const RowSet &other, Version its) {
    other.copyRow(*rowStore, its);
    return Version(rowStore->rowCount() - 1);
}

// The version must be in place before the sorting, as precedes() looks it up by the id.
RowId RowSet::add(Version version) {
    versions.push_back(version);
    const RowId row = RowId(versions.size() - 1);
    for (Sorted &sorted : orders)
        insertSorted(sorted.rows, *this, sorted.order, row);
    return row;
}

// Takes the first row with a greater key as the neighbour: among keys 1, 2, 5, 7 a row with key 4
// is placed before the 5. If even the last row has no greater key, no neighbour is noted and the
// new id alone puts the row behind them.
RowId RowSet::addBeside(Version version, int key) {
    const RowId row = RowId(versions.size());
    const auto follows = [&](RowId other) { return compare(versions[other], version, key) > 0; };
    if (const std::vector<RowId> &all = sorted({});
        !all.empty() && follows(all.back())) // most are the latest
        precede[row] = *std::ranges::find_if(all, follows);
    // Must wait until sorted() above has run: a row in versions but not yet in beside would be
    // taken into an order built then.
    versions.push_back(version);
    beside.insert(row);
    return row;
}

// A row beside the others is in no kept order, so changing its version is enough.
void RowSet::replace(RowId row, Version version) {
    if (isBeside(row)) {
        versions[row] = version;
        return;
    }
    std::vector<Sorted *> touched;
    for (Sorted &sorted : orders) {
        // A row stays where it is if no sort column compares differently. Changing "abc" to "ABC"
        // moves nothing, as the ids that break ties stay the same. Deleting a row or bringing it
        // back concerns each order.
        const bool moves = version == none || versions[row] == none ||
                           std::ranges::any_of(sorted.order, [&](const SortColumn &by) {
                               return compare(versions[row], version, by.column) != 0;
                           });
        if (!moves)
            continue;
        // Has to happen before versions[row] changes, or the search would look in the wrong place
        // and leave the id behind.
        removeSorted(sorted.rows, *this, sorted.order, row);
        touched.push_back(&sorted);
    }
    versions[row] = version;
    if (version == none)
        return;
    for (Sorted *sorted : touched)
        insertSorted(sorted->rows, *this, sorted->order, row);
}

// With 300 living rows it starts at 2 * 300 + 1000 = 1600 stored ones, so small sets aren't copied
// over and over.
void RowSet::dropOldVersions() {
    constexpr qsizetype worthIt = 1000;
    if (rowStore->rowCount() < 2 * qsizetype(sorted({}).size()) + worthIt)
        return;
    auto fresh = std::make_shared<RowStore>(int(columnList.size()));
    // Versions are renumbered, but ids are not: deleted rows keep their entry as none. The sorted
    // lists hold ids and need no change. Rows beside the others are copied too.
    for (Version &version : versions) {
        if (version == none)
            continue;
        copyRow(*fresh, version);
        version = Version(fresh->rowCount() - 1);
    }
    // Last, because copyRow() reads from the old store until then.
    rowStore = std::move(fresh);
}

void insertSorted(std::vector<RowId> &rows, const RowSet &set, const SortOrder &order, RowId row) {
    rows.insert(
        std::ranges::lower_bound(rows, row, [&](RowId a, RowId b) { return set.precedes(order, a, b); }),
        row);
}

// The search gives the place where the row would stand, so a row that isn't in the list, such as a
// deleted one, must not take its neighbour with it.
void removeSorted(std::vector<RowId> &rows, const RowSet &set, const SortOrder &order, RowId row) {
    const auto place =
        std::ranges::lower_bound(rows, row, [&](RowId a, RowId b) { return set.precedes(order, a, b); });
    if (place != rows.end() && *place == row)
        rows.erase(place);
}

} // namespace ado
