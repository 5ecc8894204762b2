/*
 * Numbers the rows of tables with an identity column. insertRows() runs an insert, during which
 * giveIdentity() takes the counter from the records once and then moves it on in memory; after the
 * insert the counter is written back if it moved. An insert that throws writes nothing.
 */
#include "platform/sqlserver/catalog/catalog.h"

#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/type_facts.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// Types outside these three are bounded here by the 64 bits of the value alone.
bool fits(qint64 value, ado::Type type) {
    switch (type) {
    case ado::Type::TinyInt:
        return std::in_range<quint8>(value);
    case ado::Type::SmallInt:
        return std::in_range<qint16>(value);
    case ado::Type::Int:
        return std::in_range<qint32>(value);
    default:
        return true;
    }
}

// Empty when the column's type cannot hold it.
std::optional<qint64> following(const Column &column, std::optional<qint64> last) {
    // Without a last value the seed itself comes first. For a tinyint at 255 with increment 1, the
    // sum 256 does not fit and the result is empty.
    qint64 next = column.seed;
    if ((last && qAddOverflow(*last, column.increment, &next)) || !fits(next, column.type.type))
        return {};
    return next;
}

} // namespace

// The counter is written with the rows, so a value comes again only when its row was rolled back.
void Catalog::insertRows(const std::function<void()> &insert) {
    counting.reset(); // an insert that failed has left its own
    insert();
    if (const auto counter = std::exchange(counting, {}); counter && counter->moved)
        counter->database->records.setCounter(counter->table->id, counter->last);
}

void Catalog::giveIdentity(FunctionCall &call) {
    // The first row of an insert loads the table and its counter; later rows go on from what is in
    // memory.
    if (!counting) {
        DatabaseCatalog &database = open(store.databaseBeingWritten());
        const std::shared_ptr<const Table> table = database.table(int(call.integer(0)));
        if (!table || table->identityColumn() < 0)
            fail(Error::InvalidObject, {call.text(0)});
        counting = {&database, table, database.records.counter(table->id)};
    }
    const Table &table = *counting->table;
    const Column &column = table.columns[size_t(table.identityColumn())];
    const std::optional<qint64> next = following(column, counting->last);

    // A second argument is a value set by the statement itself, which is used in place of the next
    // number.
    const bool given = call.argumentCount() == 2;
    if (given && call.isNull(1))
        fail(Error::NullNotAllowed,
             {column.name, counting->database->name + u".dbo."_s + table.name, u"INSERT"_s});
    if (!given && !next)
        fail(Error::ArithmeticOverflow, {u"IDENTITY"_s, declarationOf(column.type)});
    const qint64 value = given ? call.integer(1) : *next;
    // An explicit value moves the counter only in the direction of counting. With last 5 and
    // increment 1, a given 10 makes it 10, while a given 3 leaves it at 5.
    if (next && (column.increment > 0 ? value >= *next : value <= *next))
        counting->last = value, counting->moved = true;
    lastGiven = value;
    call.giveInteger(value);
}

std::optional<qint64> Catalog::lastIdentity() const { return lastGiven; }

std::optional<qint64> Catalog::currentIdentity(const ObjectName &name) {
    return store.read([&]() -> std::optional<qint64> {
        const std::shared_ptr<const Table> found = table(name);
        if (!found || found->identityColumn() < 0)
            return {};
        const qint64 seed = found->columns[size_t(found->identityColumn())].seed;
        // A table that has no counter yet answers with its seed.
        return open(name.database).records.counter(found->id).value_or(seed);
    });
}

void Catalog::truncateTable(const ObjectName &name) {
    store.write([&] {
        const std::shared_ptr<const Table> found = table(name);
        if (!found || !found->writable)
            fail(Error::UnknownAlterObject, {name.name});
        store.run("DELETE FROM " + found->source);
        // Without a counter the next insert starts at the seed again.
        open(name.database).records.setCounter(found->id, std::nullopt);
    });
}

} // namespace sqlserver
