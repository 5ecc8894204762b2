/*
 * Brings a table's held rows up to date by reading again only those that were written, found in
 * the write logs of up to two connections. Marks note how far the logs had got at the last
 * reading; update asks for what came later, adds rows that show something of a changed referred
 * row, reads each by its key and then moves the marks on. Where the logs can't tell, or too many
 * rows are concerned, it returns false. The same logs answer whether a row was written or deleted.
 */
#include "tables/row_follower.h"

#include "platform/ado/query_text.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

namespace {

// A row read by itself costs about as much as sixteen read together.
size_t mostSingleRows(const ado::Recordset &rows) { return 8 + size_t(rows.heldCount()) / 16; }

// Only then can a condition be added to its end.
bool isBuiltSelect(const RADOTable &table) {
    return !table.TableName.isEmpty() && !table.LPQuery.isEmpty() && table._LQuery == table.LQuery &&
           table.SQL() == table.LQuery;
}

} // namespace

// A former follower of the same SELECT hands on what it worked out from it, so only the values and
// marks are new. Otherwise sources stay empty until the first update needs them.
RowFollower::RowFollower(const RADOTable &table, Values values, bool watchOthers,
                         std::unique_ptr<RowFollower> former)
    : table(table), select(table.SQL()), values(std::move(values)),
      heedsOther(former && former->select == select ? former->heedsOther
                                                    : table._Bin || select.contains(u".dbo.")) {
    if (former && former->select == select) { // a detail is read whole under every master
        sources = std::move(former->sources);
        oneRow = std::move(former->oneRow);
    }
    takeMarks();
    // Needs the marks just taken. The earlier start is kept as long as the logs still reach back
    // to it, so that hasDeleted also knows of rows deleted before this reading.
    watchedSince = former && knowsAllSince(former->watchedSince) ? former->watchedSince : marks();
    // Without watchOthers no count is noted, and update then works only if the caller says that
    // others wrote nothing.
    for (const size_t which : {0u, 1u})
        if (watchOthers && connection(which))
            places[which].foreignChanges = connection(which)->Session().foreignChanges();
}

// 0 is the table's own connection, 1 that of the other database, which is left out when the SELECT
// doesn't concern it. Null also when not connected, and the callers then pass over it.
TADOConnection *RowFollower::connection(size_t which) const {
    TADOConnection *found = which == 0   ? table.Connection()
                            : heedsOther ? sqlConnection(!table._Bin)
                                         : nullptr;
    return found && found->Connected() ? found : nullptr;
}

// What the other connection has not committed yet can't have been read.
void RowFollower::takeMarks() {
    if (TADOConnection *own = connection(0))
        places[0].mark = own->Writes().mark();
    if (TADOConnection *other = connection(1))
        places[1].mark = other->CommittedWrites();
}

// A connection without a noted count can't vouch for anything and gives false.
bool RowFollower::isUntouchedByOthers() const {
    return std::ranges::all_of(std::array{0u, 1u}, [&](size_t which) {
        const std::optional<qint64> &seen = places[which].foreignChanges;
        return !connection(which) || (seen && seen == connection(which)->Session().foreignChanges());
    });
}

// True only when all concerned rows were taken and the marks moved on. Every refusal before that
// leaves the marks where they were, so a later attempt still finds the same writes.
bool RowFollower::update(ado::Recordset &rows, const Values &valuesNow, bool othersWroteNothing) {
    if (valuesNow != values || !rows.canTakeRows() || !connection(0) ||
        (!othersWroteNothing && !places[0].foreignChanges))
        return false;
    if (!sources) {
        if (!isBuiltSelect(table))
            return false;
        sources = rado::sourcesOf(table.LQuery, table.TableName);
        oneRow = byKey(table.LQuery, rows);
    }
    // Writes by others are in no log here. They can be ruled out only by unchanged counts, and
    // only for a plain SELECT.
    if (!othersWroteNothing && !(sources->isPlain() && isUntouchedByOthers()))
        return false;

    std::optional<Keys> written = writtenIn(table.TableName);
    if (!written || someSourceWasWritten())
        return false;
    // Rows that the recordset itself holds as changed are read again as well.
    written->merge(rows.changedKeys());
    // A copy, because addRowsShowing adds to keys while it still has to know which rows were
    // written themselves.
    Keys keys = *written;
    if (!addRowsShowing(rows, *written, keys) || keys.size() > mostSingleRows(rows))
        return false;
    for (const qint64 key : keys)
        if (!rows.takeRow(key, read(oneRow, key)))
            return false;
    if (!rows.endTakingRows())
        return false;
    takeMarks();
    return true;
}

// The keys of a table's rows that were written since the last reading; none when any row may have been.
std::optional<RowFollower::Keys> RowFollower::writtenSince(const Marks &before, const QString &name) const {
    Keys keys;
    for (const size_t which : {0u, 1u}) {
        if (!connection(which))
            continue;
        // One connection that can't list its writes is enough to make the whole answer unknown.
        const auto listed = connection(which)->Writes().rowsSince(name, before[which]);
        if (!listed)
            return {};
        keys.insert(listed->begin(), listed->end());
    }
    return keys;
}

// Of those that no reference leads to, so that any row may be concerned.
bool RowFollower::someSourceWasWritten() const {
    // A function may read any table, so when the SELECT calls one, each written table counts as a
    // source, except bookkeeping and the table itself, whose rows are followed by key.
    const auto isSource = [&](const QString &name) {
        return sources->names.contains(name) || (sources->callsFunctions && !rado::isBookkeeping(name) &&
                                                 name.compare(table.TableName, Qt::CaseInsensitive) != 0);
    };
    return !sources->isPlain() && std::ranges::any_of(std::array{0u, 1u}, [&](size_t which) {
        return connection(which) &&
               std::ranges::any_of(connection(which)->Writes().tablesSince(places[which].mark), isSource);
    });
}

// All rows that refer to the same one show the same of it, so the first tells whether they need reading: a
// superior may have hundreds, and his name seldom changes.
bool RowFollower::addRowsShowing(const ado::Recordset &rows, const Keys &written, Keys &keys) const {
    for (const rado::SelectSources::Reference &reference : sources->references) {
        const std::optional<Keys> changed = writtenIn(reference.table);
        if (changed && changed->empty())
            continue;
        const int column = rows.findColumn(reference.column);
        // Without a list of changed rows, with too many of them, or without a column of the
        // database to find the referring rows by, it can't be told which rows are concerned.
        if (!changed || changed->size() > mostSingleRows(rows) || column < 0 ||
            rows.columns()[size_t(column)].baseColumn.isEmpty())
            return false;
        for (const qint64 shown : *changed) {
            std::vector<qint64> showing = rows.keysWhere(column, shown);
            // Rows written themselves are read anyway. As the sample they would mislead, since
            // they may differ for reasons of their own.
            std::erase_if(showing, [&](qint64 key) { return written.contains(key); });
            // If 300 rows show the same superior and the first reads as it is held, one reading
            // spares the other 299. If it differs, all 300 go into keys, and update may then find
            // them too many.
            if (!showing.empty() && !rows.holdsRow(showing.front(), read(oneRow, showing.front())))
                keys.insert(showing.begin(), showing.end());
        }
    }
    return true;
}

// Takes one row without moving the marks, so the next update still hears of everything written
// since the last reading.
bool RowFollower::updateRow(ado::Recordset &rows, qint64 key) {
    return rows.canTakeRows() && connection(0) && isBuiltSelect(table) &&
           rows.takeRow(key, read(byKey(table.LQuery, rows), key));
}

bool RowFollower::standBeside(ado::Recordset &rows, qint64 key) const {
    // Reads with LPQuery, not LQuery, so a row can be had that conditions added after that
    // beginning would leave out.
    return rows.canTakeRows() && connection(0) && isBuiltSelect(table) &&
           rows.standBeside(key, read(byKey(table.LPQuery, rows), key));
}

// Tells whether the follower still fits the table: the same SELECT with the same values.
bool RowFollower::reads(const Values &sameValues) const {
    return table.SQL() == select && sameValues == values;
}

bool RowFollower::wroteSince(const Marks &before, qint64 key) const {
    const std::optional<Keys> written = writtenSince(before, table.TableName);
    // When the log can't list the rows, any may have been written, so the answer is yes.
    return !written || written->contains(key);
}

bool RowFollower::hasRemoved(qint64 key, const Marks &since) const {
    return std::ranges::any_of(std::array{0u, 1u}, [&](size_t which) {
        if (!connection(which))
            return false;
        const ado::WriteLog &log = connection(which)->Writes();
        const auto written = log.rowsSince(table.TableName, since[which]);
        // The log may say outright that the row was cleared. With isAlone, a mere write since then
        // is enough. The binary search relies on the log listing its keys in ascending order.
        return log.clearedSince(table.TableName, key, since[which]) ||
               (isAlone && written && std::ranges::binary_search(*written, key));
    });
}

bool RowFollower::hasDeleted(qint64 key) const {
    return std::ranges::any_of(std::array{0u, 1u}, [&](size_t which) {
        // Counts from watchedSince, not from the last reading, so a deletion stays known after
        // update has moved the marks on.
        return connection(which) &&
               connection(which)->Writes().clearedSince(table.TableName, key, watchedSince[which]);
    });
}

bool RowFollower::knowsAllSince(const Marks &before) const {
    return std::ranges::all_of(std::array{0u, 1u}, [&](size_t which) {
        // A connection that is not there has missed nothing.
        return !connection(which) || connection(which)->Writes().knowsAllSince(before[which]);
    });
}

// The SELECT is the table's own or a beginning of it.
RowFollower::Statement RowFollower::byKey(const QString &select, const ado::Recordset &rows) const {
    const QString &key = rows.columns()[size_t(rows.keyColumn())].baseColumn;
    // A SELECT that has a WHERE already gets " AND [X_I]=:Key", one without it " WHERE
    // [X_I]=:Key", if X_I is the key's column.
    const QString joint = rado::wherePart(select).isEmpty() ? u" WHERE "_s : u" AND "_s;
    const ado::QueryText query = ado::readQueryText(select + joint + bracketed(key) + u"=:Key"_s);
    // Key comes last among the names, so one less is what the SELECT itself takes: with :Master
    // and :Key, one value.
    return {query.text, query.names.size() - 1};
}

ado::RowSet RowFollower::read(const Statement &statement, qint64 key) const {
    // A beginning of the SELECT may take fewer values than the whole. Only its own are passed on,
    // in their order, and the key follows them as the last parameter.
    Values given(values.begin(), values.begin() + statement.valueCount);
    given.push_back({ado::Type::Unknown, key});
    auto results = table.Connection()->Session().execute(
        statement.text, given,
        {.timeoutSeconds = table.CommandTimeout, .keyColumns = table.LockType != TLockType::ReadOnly});
    // A statement without a result set is an error, not a missing row, so it throws instead of
    // letting the caller take the row for deleted.
    if (results.empty() || !results.front().rows)
        throw DatabaseError(u"%1: CommandText does not return a result set"_s.arg(table.Name));
    return {std::move(results.front().columns), std::move(results.front().rows)};
}
