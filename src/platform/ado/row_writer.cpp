#include "platform/ado/row_writer.h"

#include "platform/ado/bracketed_name.h"
#include "platform/ado/write_log.h"
#include "platform/system/exception.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// A statement that grows piece by piece, with the values for its question marks.
struct Statement {
    QString text;
    std::vector<Parameter> parameters;

    void add(const Column &column, const Variant &value) { parameters.push_back({column.type, value}); }
    std::vector<Result> run(const Server &server) {
        return server.session->execute(text, parameters, {.timeoutSeconds = server.timeoutSeconds});
    }
};

bool sameTable(const Column &a, const Column &b) {
    return a.baseTable.compare(b.baseTable, Qt::CaseInsensitive) == 0 &&
           a.baseDatabase.compare(b.baseDatabase, Qt::CaseInsensitive) == 0;
}

bool isWritten(const Column &column) { return !column.baseTable.isEmpty() && !column.baseColumn.isEmpty(); }

struct Assignment {
    const Column &column;
    QString name;
    const Variant &value;
};

std::vector<Assignment> assignments(const RowSet &rows, const ColumnValues &values,
                                    const ColumnValues &behind) {
    std::vector<Assignment> all;
    all.reserve(values.size() + behind.size());
    for (const auto &[index, value] : values)
        if (const Column &column = rows.columns()[size_t(index)];
            isWritten(column) && !behind.contains(index))
            all.push_back({column, bracketedName(column.baseColumn), value});
    for (const auto &[index, value] : behind)
        all.push_back(
            {rows.columns()[size_t(index)], bracketedName(rows.columns()[size_t(index)].name), value});
    return all;
}

// Long columns can't stand in a comparison.
bool isComparable(const Column &column) {
    switch (column.type) {
    case Type::Text:
    case Type::NText:
    case Type::NVarCharMax:
    case Type::VarCharMax:
    case Type::VarBinaryMax:
    case Type::Image:
        return false;
    default:
        return isWritten(column);
    }
}

// The table that is written: that of the values given, else that of the result's columns.
const Column &tableOf(const RowSet &rows, const ColumnValues &values) {
    const Column *table = nullptr;
    const auto consider = [&](const Column &column) {
        if (!isWritten(column))
            return;
        if (table && !sameTable(*table, column))
            throw DatabaseError(u"A row that comes from several tables can't be written back"_s);
        table = &column;
    };
    for (const auto &[column, value] : values)
        consider(rows.columns()[size_t(column)]);
    if (!table)
        std::ranges::for_each(rows.columns(), consider);
    if (!table)
        throw DatabaseError(u"The rows come from no table that could be written back"_s);
    return *table;
}

QString tableName(const Column &table) {
    const QString name = u"[dbo]."_s + bracketedName(table.baseTable);
    return table.baseDatabase.isEmpty() ? name : bracketedName(table.baseDatabase) + u'.' + name;
}

// A row as this program knows it.
struct KnownRow {
    const RowSet &rows;
    RowSet::Version version;
    const ColumnValues &ownWrites;
    std::map<int, QString> defaults = {}; // as SQL, by column; of those that are null here
};

// The test that nobody else has changed a column; empty when that can't be told.
Statement unchanged(const KnownRow &row, int index) {
    static const QRegularExpression callsFunction(uR"(\w\s*\()"_s);
    const Column &column = row.rows.columns()[size_t(index)];
    const QString name = bracketedName(column.baseColumn);
    Statement test;
    QStringList cases;
    const auto accept = [&](const Variant &value) {
        if (column.truthIsNumber && !value.isNull()) {
            cases += name + (value.toBool() ? u"<>0"_s : u"=0"_s);
            return;
        }
        cases += name + (value.isNull() ? u" IS NULL"_s : u"=?"_s);
        if (!value.isNull())
            test.add(column, value);
    };
    const Variant read = row.rows.value(row.version, index);
    if (read.isNull() && !column.nullable && !column.key)
        return {}; // of a row added here: the server put in a default that was never read
    accept(read);  // also beside an own write, which may have been rolled back
    if (const auto own = row.ownWrites.find(index); own != row.ownWrites.end())
        accept(own->second);
    if (const auto filling = row.defaults.find(index); filling != row.defaults.end()) {
        if (filling->second.contains(callsFunction))
            return {}; // getdate() gives another value by now
        cases += name + u'=' + filling->second;
    }
    test.text = cases.size() == 1 ? cases.front() : u'(' + cases.join(u" OR "_s) + u')';
    return test;
}

void append(Statement &statement, Statement more) {
    statement.text += more.text;
    std::ranges::move(more.parameters, std::back_inserter(statement.parameters));
}

// "WHERE ..." that finds the row as it was read: by its key, and with "compared" also by those columns. A row
// without a key is told by all its values; when that finds several, none is touched.
Statement condition(const KnownRow &row, const Column &table, const ColumnValues &compared) {
    Statement where{u" WHERE "_s, {}};
    const auto &columns = row.rows.columns();
    const bool hasKey = std::ranges::any_of(
        columns, [&](const Column &column) { return column.key && sameTable(column, table); });
    const qsizetype start = where.text.size();
    for (int i = 0; i < int(columns.size()); ++i) {
        const Column &column = columns[size_t(i)];
        if (!isComparable(column) || !sameTable(column, table) ||
            !(column.key || !hasKey || compared.contains(i)))
            continue;
        Statement test = unchanged(row, i);
        if (!test.text.isEmpty() && where.text.size() > start)
            where.text += u" AND "_s;
        append(where, std::move(test));
    }
    if (where.text.size() == start)
        throw DatabaseError(u"The row can't be written back: no column tells it from others"_s);
    if (!hasKey) {
        where.text += u" AND (SELECT COUNT(*) FROM "_s + tableName(table) + where.text + u")=1"_s;
        const std::vector<Parameter> once = where.parameters;
        where.parameters.insert(where.parameters.end(), once.begin(), once.end());
    }
    return where;
}

bool changedRow(const std::vector<Result> &results) {
    return results.empty() || results.front().rowsAffected != 0;
}

// A row added here is null where the server has put in defaults. False when no null of the row has one.
bool learnDefaults(const Server &server, KnownRow &row, const Column &table) {
    const auto &columns = row.rows.columns();
    const auto defaults = server.session->columnDefaults(table, {.timeoutSeconds = server.timeoutSeconds});
    for (int i = 0; i < int(columns.size()); ++i)
        if (const auto filling = defaults->constFind(columns[size_t(i)].baseColumn);
            filling != defaults->constEnd() && row.rows.value(row.version, i).isNull())
            row.defaults[i] = *filling;
    return !row.defaults.empty();
}

// Runs an UPDATE or DELETE on the row; false when the row is not there as it is known. The catalogue is asked
// only after a miss, so an ordinary write stays one statement.
bool changeRow(const Server &server, const Statement &change, KnownRow &row, const Column &table,
               const ColumnValues &compared) {
    const auto attempt = [&](const Statement &where) {
        Statement statement = change;
        append(statement, where);
        return changedRow(statement.run(server));
    };
    const Statement where = condition(row, table, compared);
    return attempt(where) || (where.text.contains(u" IS NULL") && learnDefaults(server, row, table) &&
                              attempt(condition(row, table, compared)));
}

// Callers know a deleted row by the word "usunięty".
[[noreturn]] void rowIsGone() {
    throw DatabaseError(u"Nie można zlokalizować wiersza: został usunięty od czasu ostatniego odczytu."_s);
}

// By the key that the row had and the one that it was given, each where there is one.
void noteWritten(const Server &server, const RowSet &rows, const Column &table, RowSet::Version row,
                 const ColumnValues &values, bool deleted = false) {
    if (!server.writes)
        return;
    const int column = rows.integerKeyColumn();
    const auto given = values.find(column);
    const Variant before = column < 0 ? Variant() : rows.value(row, column);
    const Variant after = given == values.end() ? before : given->second;
    if (after.isNull() || !sameTable(rows.columns()[size_t(column)], table))
        return server.writes->noteTable(table.baseTable, deleted);
    for (const Variant &key : {before, after})
        if (!key.isNull())
            server.writes->noteRow(table.baseTable, key.toInt64(), deleted);
}

// --- What the server puts in

// None: only the server can tell, as with getdate().
std::optional<Variant> literalDefault(const Column &column, QStringView sql) {
    while (sql.startsWith(u'(') && sql.endsWith(u')')) // "((0))"
        sql = sql.sliced(1).chopped(1);
    bool isNumber = false;
    if (storageOf(column.type) == Storage::Integer && !isMoment(column.type)) {
        if (const qint64 number = sql.toLongLong(&isNumber); isNumber)
            return number;
    } else if (storageOf(column.type) == Storage::Real) {
        if (const double number = sql.toDouble(&isNumber); isNumber)
            return number;
    }
    return {};
}

// The columns that an INSERT leaves out and that have a default.
struct PutIn {
    ColumnValues known;
    std::vector<int> unknown;
};

PutIn putInByServer(const Server &server, const RowSet &rows, const Column &table, const ColumnValues &values,
                    const ColumnValues &behind) {
    const auto defaults = server.session->columnDefaults(table, {.timeoutSeconds = server.timeoutSeconds});
    PutIn putIn;
    for (int i = 0; i < int(rows.columns().size()) && !defaults->isEmpty(); ++i) {
        const Column &column = rows.columns()[i];
        const auto filling = defaults->constFind(column.baseColumn);
        if (filling == defaults->constEnd() || values.contains(i) || behind.contains(i) ||
            !sameTable(column, table))
            continue;
        if (const std::optional<Variant> value = literalDefault(column, *filling))
            putIn.known[i] = *value;
        else
            putIn.unknown.push_back(i);
    }
    return putIn;
}

// Of a row that was just added with these values. What can't be told stays null: the row is stored all the
// same.
void readBack(const Server &server, const RowSet &rows, const Column &table, const std::vector<int> &wanted,
              const ColumnValues &given, ColumnValues &putIn) {
    Statement select{u"SELECT "_s, {}};
    for (const int column : wanted)
        select.text +=
            (column == wanted.front() ? u""_s : u", "_s) + bracketedName(rows.columns()[column].baseColumn);
    select.text += u" FROM "_s + tableName(table);
    int keys = 0;
    for (int i = 0; i < int(rows.columns().size()); ++i) {
        const Column &column = rows.columns()[i];
        if (!column.key || !sameTable(column, table))
            continue;
        select.text += (keys++ == 0 ? u" WHERE "_s : u" AND "_s) + bracketedName(column.baseColumn) + u"=?"_s;
        const ColumnValues &source = putIn.contains(i) ? putIn : given;
        select.add(column, source.contains(i) ? source.at(i) : Variant());
    }
    if (keys == 0)
        return;
    try {
        const auto results = select.run(server);
        if (results.empty() || !results.front().rows || results.front().rows->rowCount() != 1)
            return;
        const RowSet stored(results.front().columns, results.front().rows);
        for (int i = 0; i < int(wanted.size()); ++i)
            putIn[wanted[size_t(i)]] = stored.value(0, i);
    } catch (const DatabaseError &) {
    }
}

} // namespace

ColumnValues insertRow(const Server &server, const RowSet &rows, const ColumnValues &values,
                       const ColumnValues &behind) {
    const Column &table = tableOf(rows, values);
    Statement insert;
    QString names, marks;
    const std::vector<Assignment> assigned = assignments(rows, values, behind);
    insert.parameters.reserve(assigned.size());
    for (const auto &[column, name, value] : assigned) {
        if (column.identity && value.isNull())
            continue;
        names += (names.isEmpty() ? u""_s : u", "_s) % name;
        marks += marks.isEmpty() ? u"?"_s : u", ?"_s;
        insert.add(column, value);
    }
    insert.text = u"INSERT INTO "_s + tableName(table) +
                  (names.isEmpty() ? u" DEFAULT VALUES"_s : u" ("_s + names + u") VALUES ("_s + marks + u')');

    const auto &columns = rows.columns();
    const auto identity = std::ranges::find_if(
        columns, [&](const Column &column) { return column.identity && sameTable(column, table); });
    const int index = identity == columns.end() ? -1 : int(identity - columns.begin());
    const auto given = values.find(index);
    const bool isNumbered = index >= 0 && (given == values.end() || given->second.isNull());
    PutIn putIn = putInByServer(server, rows, table, values, behind);
    if (isNumbered) {
        const Variant number = server.session->insertNumbered(table, insert.text, insert.parameters,
                                                              {.timeoutSeconds = server.timeoutSeconds});
        if (number.isNull())
            throw DatabaseError(u"The server gave no number for the new row"_s);
        putIn.known[index] = number;
    } else {
        insert.run(server);
    }
    noteWritten(server, rows, table, RowSet::none, isNumbered ? putIn.known : values);
    if (!putIn.unknown.empty())
        readBack(server, rows, table, putIn.unknown, values, putIn.known);
    return putIn.known;
}

void updateRow(const Server &server, const RowSet &rows, RowSet::Version row, const ColumnValues &ownWrites,
               const ColumnValues &values, const ColumnValues &behind) {
    Statement update;
    for (const auto &[column, name, value] : assignments(rows, values, behind)) {
        update.text += (update.text.isEmpty() ? u""_s : u", "_s) % name % u"=?"_s;
        update.add(column, value);
    }
    if (update.text.isEmpty())
        return; // only expressions were given values
    const Column &table = tableOf(rows, values);
    update.text.prepend(u"UPDATE "_s + tableName(table) + u" SET "_s);
    KnownRow known{rows, row, ownWrites};
    if (changeRow(server, update, known, table, values))
        return noteWritten(server, rows, table, row, values);

    Statement exists{u"SELECT COUNT(*) FROM "_s + tableName(table), {}};
    append(exists, condition(known, table, {}));
    const auto results = exists.run(server);
    if (results.empty() || !results.front().rows || results.front().rows->integer(0, 0) == 0)
        rowIsGone();
    throw DatabaseError(
        u"Nie można zlokalizować wiersza: niektóre wartości zmieniły się od czasu ostatniego odczytu."_s);
}

void deleteRow(const Server &server, const RowSet &rows, RowSet::Version row, const ColumnValues &ownWrites) {
    const Column &table = tableOf(rows, {});
    KnownRow known{rows, row, ownWrites};
    if (!changeRow(server, {u"DELETE FROM "_s + tableName(table), {}}, known, table, {}))
        rowIsGone();
    noteWritten(server, rows, table, row, {}, true);
}

} // namespace ado
