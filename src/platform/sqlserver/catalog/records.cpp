/*
 * Reads and writes the catalog's own tables inside a database file. SQL is written with
 * placeholders such as $objects, which resolve() turns into real table names or, where the tables
 * do not exist, into empty selections. Tables, modules, keys and defaults share $objects, with
 * parent leading from a key or default to its table; columns, indexes and counters have tables of
 * their own. Column ids are stored, while a Table in memory uses positions, and readIndexes() and
 * addIndex() translate between them.
 */
#include "platform/sqlserver/catalog/records.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/system/date_time.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// A key of several columns stands apart from the column list, because standIn() splits that list
// at its commas. Without one, the list itself declares the primary key.
struct RecordTable {
    const char *name;
    const char *columns;
    const char *key = nullptr;
};

// $columns also holds what the system views tell of a type, so that they read one table by its key.
constexpr RecordTable recordTables[] = {
    {"$objects",
     "id INTEGER PRIMARY KEY,name TEXT COLLATE PL,type TEXT,parent INT,definition TEXT,created INT,"
     "last_column INT"},
    {"$columns",
     "object INT,id INT,name TEXT COLLATE PL,type_name TEXT,size INT,scale INT,nullable INT,is_identity INT,"
     "seed INT,increment INT,default_id INT,collation TEXT,type_code INT,bytes INT,digits INT,decimals INT",
     "object,id"},
    {"$indexes",
     "object INT,id INT,name TEXT COLLATE PL,is_unique INT,is_primary INT,clustered INT,constraint_id INT",
     "object,id"},
    {"$index_columns", "object INT,index_id INT,place INT,column_id INT,descending INT,included INT",
     "object,index_id,place"},
    {"$counters", "object INTEGER PRIMARY KEY,last INT"},
};

// Object ids are counted in $counters as well, under 0, which no table has because ids start above
// firstObjectId.
constexpr int objectIdCounter = 0;
constexpr int firstObjectId = 1000; // lower numbers are the system's on the server

Value of(qint64 number) { return Value::ofInteger(number); }
// Empty text is stored as NULL.
Value of(const QString &text) { return text.isEmpty() ? Value::null() : Value::ofText(text.toUtf8()); }

Value of(const QDateTime &moment) {
    // The time of day is added as a fraction of a day: noon is 43,200,000 / 86,400,000 = 0.5.
    return of(toServerTicks(fromQDate(moment.date()) + moment.time().msecsSinceStartOfDay() / 86'400'000.0));
}

QDateTime momentAt(qint64 ticks) {
    const TDateTime moment = fromServerTicks(ticks);
    const TimeParts time = decodeTime(moment);
    return {toQDate(moment), QTime(time.hour, time.minute, time.second, time.millisecond)};
}

// By its name, which holds in files for ever; the numbers of ado::Type may change.
SqlType storedType(const QString &name, int size, int scale, bool unlimited) {
    return {.type = declaredType(name, unlimited ? -1 : 0).type, .size = size, .scale = scale};
}

// Gives a query the right column names but no rows. For $counters it is (SELECT NULL AS
// object,NULL AS last WHERE 0). Each column in the list must therefore have its name followed by a
// space.
QByteArray standIn(const RecordTable &table) {
    QByteArrayList columns = QByteArray(table.columns).split(',');
    for (QByteArray &column : columns)
        column = "NULL AS " + column.first(column.indexOf(' '));
    return "(SELECT " + columns.join(',') + " WHERE 0)";
}

} // namespace

void Records::createTables() {
    for (const RecordTable &table : recordTables)
        store.run("CREATE TABLE " + schema + ".\"" + table.name + "\"(" + table.columns +
                  (table.key ? ",PRIMARY KEY("_qba + table.key + ")) WITHOUT ROWID" : ")"_qba));
    // Makes a name unique among all objects of the database, keys and defaults included.
    store.run("CREATE UNIQUE INDEX " + schema + R"(."$objects.name" ON "$objects"(name))");
    // Serves remove(), which deletes by parent.
    store.run("CREATE INDEX " + schema + R"(."$objects.parent" ON "$objects"(parent))");
}

// The names are replaced one after another in the same text, so none may be part of another.
// $index_columns does not contain $columns, since the $ comes first.
QByteArray Records::resolve(QByteArray sql, bool exist) const {
    for (const RecordTable &table : recordTables)
        if (sql.contains(table.name))
            sql.replace(table.name, exist ? QByteArray(schema + ".\"" + table.name + '"') : standIn(table));
    return sql;
}

// Values are bound from parameter 1 on. There may be fewer of them than parameters: addColumns()
// binds the rest itself.
Statement Records::statement(const char *sql, std::initializer_list<Value> values) {
    Statement prepared = store.prepare(resolve(sql));
    int index = 0;
    for (const Value &value : values)
        prepared.bind(++index, value);
    return prepared;
}

// Reads by position, so the query must deliver the columns in the order of $objects.
std::optional<CatalogObject> Records::firstObject(Statement found) {
    if (!found.step())
        return {};
    return CatalogObject{.id = int(found.integer(0)),
                         .schema = u"dbo"_s,
                         .name = found.text(1),
                         .type = found.text(2),
                         .parent = int(found.integer(3)),
                         .text = found.text(4),
                         .created = momentAt(found.integer(5))};
}

std::optional<CatalogObject> Records::object(const QString &name) {
    return firstObject(statement("SELECT * FROM $objects WHERE name = ?", {of(name)}));
}

std::optional<CatalogObject> Records::object(int id) {
    return firstObject(statement("SELECT * FROM $objects WHERE id = ?", {of(id)}));
}

void Records::readTable(Table &table) {
    // $objects is joined twice: t is the table, d the object of a column's default. The left join
    // keeps columns without a default, whose text and name then come back empty.
    Statement row =
        statement("SELECT c.name, type_name, size, scale, bytes, nullable, is_identity, seed, increment, "
                  "d.definition, d.name, collation, c.id, default_id, t.last_column "
                  "FROM $objects t JOIN $columns c ON c.object = t.id "
                  "LEFT JOIN $objects d ON d.id = default_id WHERE t.id = ? ORDER BY c.id",
                  {of(table.id)});
    while (row.step()) {
        // A negative bytes marks a type of unlimited length, which storedType() needs to find the
        // right type from its name.
        table.columns.push_back(
            {.name = row.text(0),
             .type = storedType(row.text(1), int(row.integer(2)), int(row.integer(3)), row.integer(4) < 0),
             .nullable = row.integer(5) != 0,
             .identity = row.integer(6) != 0,
             .seed = row.integer(7),
             .increment = row.integer(8),
             .defaultText = row.text(9),
             .defaultName = row.text(10),
             .collation = row.text(11),
             .id = int(row.integer(12)),
             .defaultId = int(row.integer(13))});
        table.lastColumnId = int(row.integer(14));
    }
    // Has to come after the columns, since index columns are looked up among them.
    readIndexes(table);
}

void Records::readIndexes(Table &table) {
    Statement row =
        statement("SELECT id, name, is_unique, is_primary, clustered, constraint_id, column_id, "
                  "descending, included FROM $indexes i JOIN $index_columns c "
                  "ON c.object = i.object AND index_id = id WHERE i.object = ? ORDER BY id, place",
                  {of(table.id)});
    while (row.step()) {
        // The rows are sorted by index id, so a new id starts the next index and the rows that
        // follow add their columns to it.
        if (table.indexes.empty() || table.indexes.back().id != row.integer(0))
            table.indexes.push_back({.name = row.text(1),
                                     .unique = row.integer(2) != 0,
                                     .primary = row.integer(3) != 0,
                                     .constraint = row.integer(5) != 0,
                                     .clustered = row.integer(4) != 0,
                                     .id = int(row.integer(0)),
                                     .constraintId = int(row.integer(5))});
        // Turns the stored id into a position. If the remaining columns have ids 1, 3 and 4, id 4
        // is at position 2.
        const int column =
            int(std::ranges::find(table.columns, row.integer(6), &Column::id) - table.columns.begin());
        if (row.integer(8))
            table.indexes.back().included.push_back(column);
        else
            table.indexes.back().columns.push_back({column, row.integer(7) != 0});
    }
}

int Records::newObjectId() {
    // The first object gets 1000 + 1 = 1001. The counter is not lowered when an object is removed,
    // so its id is not given to another.
    const qint64 id = counter(objectIdCounter).value_or(firstObjectId) + 1;
    setCounter(objectIdCounter, id);
    return int(id);
}

// The closing 0 is last_column, which addTable() sets afterwards for a table.
void Records::add(const CatalogObject &object) {
    statement("INSERT INTO $objects VALUES (?,?,?,?,?,?,0)",
              {of(object.id), of(object.name), of(object.type), of(object.parent), of(object.text),
               of(object.created)})
        .run();
}

void Records::addColumns(int object, const std::vector<Column> &columns) {
    // Only the object's id is bound here. It holds for all the rows, as resetting a statement in
    // SQLite keeps its bindings.
    Statement insert =
        statement("INSERT INTO $columns VALUES (?,?,?,?,?,?,?,?,?,?,?,?,?,?,?,?)", {of(object)});
    for (const Column &column : columns) {
        const SqlType &type = column.type;
        const TypeFacts &facts = factsOf(type.type);
        // Raised before each use, so the column's values start at parameter 2. Their order must
        // follow the columns of $columns.
        int index = 1;
        for (const Value &value :
             {of(column.id), of(column.name), of(QString::fromUtf16(facts.name)), of(type.size),
              of(type.scale), of(column.nullable), of(column.identity), of(column.seed), of(column.increment),
              of(column.defaultId), of(column.collation), of(facts.code), of(byteLength(type)),
              of(precisionOf(type)), of(scaleOf(type))})
            insert.bind(++index, value);
        insert.run();
        insert.reset();
    }
}

void Records::addTable(const Table &table) {
    add({.id = table.id, .name = table.name, .type = u"U"_s, .created = table.created});
    statement("UPDATE $objects SET last_column = ? WHERE id = ?", {of(table.lastColumnId), of(table.id)})
        .run();
    addColumns(table.id, table.columns);
    // A default is an object of its own, with the table as parent, so that remove() takes it along
    // and its name is kept unique.
    for (const Column &column : table.columns)
        if (column.defaultId != 0)
            add({.id = column.defaultId,
                 .name = column.defaultName,
                 .type = u"D"_s,
                 .parent = table.id,
                 .text = column.defaultText,
                 .created = table.created});
    for (const Index &index : table.indexes)
        addIndex(table, index);
}

void Records::addIndex(const Table &table, const Index &index) {
    // A key also gets an object, under constraintId. A plain index has none, so its name does not
    // compete with those in $objects.
    if (index.constraint)
        add({.id = index.constraintId,
             .name = index.name,
             .type = index.primary ? u"PK"_s : u"UQ"_s,
             .parent = table.id,
             .created = table.created});
    statement("INSERT INTO $indexes VALUES (?,?,?,?,?,?,?)",
              {of(table.id), of(index.id), of(index.name), of(index.unique), of(index.primary),
               of(index.clustered), of(index.constraintId)})
        .run();
    // Places run on from the key columns to the included ones: keys a and b with c included get 1,
    // 2 and 3. Reading sorts by them, which keeps the order of the key.
    int place = 0;
    const auto addColumn = [&](int column, bool descending, bool included) {
        statement("INSERT INTO $index_columns VALUES (?,?,?,?,?,?)",
                  {of(table.id), of(index.id), of(++place), of(table.columns[size_t(column)].id),
                   of(descending), of(included)})
            .run();
    };
    for (const IndexColumn &column : index.columns)
        addColumn(column.column, column.descending, false);
    for (int column : index.included)
        addColumn(column, false, true);
}

void Records::rename(const CatalogObject &object, const QString &name) {
    statement("UPDATE $objects SET name = ? WHERE id = ?", {of(name), of(object.id)}).run();
    // A key's name stands in $indexes too and has to follow. For other objects no row matches.
    statement("UPDATE $indexes SET name = ? WHERE constraint_id = ?", {of(name), of(object.id)}).run();
}

// Removes an object with its keys, defaults, columns and indexes. The counter stays, so a table
// can be removed and added again under its id without losing its place in the numbering; dropping
// it for good means clearing the counter too.
void Records::remove(int object) {
    for (const char *sql :
         {"DELETE FROM $objects WHERE id = ?1 OR parent = ?1", "DELETE FROM $columns WHERE object = ?",
          "DELETE FROM $indexes WHERE object = ?", "DELETE FROM $index_columns WHERE object = ?"})
        statement(sql, {of(object)}).run();
}

// Called for every inserted row, so their text is joined directly.
std::optional<qint64> Records::counter(int object) {
    Statement found = store.prepare("SELECT last FROM " + schema + ".\"$counters\" WHERE object = ?");
    return found.bind(1, of(object)).step() ? std::optional(found.integer(0)) : std::nullopt;
}

// An empty value deletes the counter, so that counter() comes back empty and numbering starts
// afresh. Otherwise REPLACE adds the row or overwrites the one with the same object.
void Records::setCounter(int object, std::optional<qint64> last) {
    if (!last)
        return statement("DELETE FROM $counters WHERE object = ?", {of(object)}).run();
    store.prepare("REPLACE INTO " + schema + ".\"$counters\" VALUES (?,?)")
        .bind(1, of(object))
        .bind(2, of(*last))
        .run();
}

} // namespace sqlserver
