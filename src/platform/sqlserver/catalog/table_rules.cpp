/*
 * Checks what is to be added to a Table description (columns, defaults, keys, indexes) and writes
 * it in with its ids and names. appendColumn hands a column's default on to setDefault, and
 * appendKey builds its index through appendIndex, so the rules for defaults and indexes stand in
 * one place. A broken rule ends in fail, which throws. Indexes hold their columns as positions in
 * table.columns, not as names.
 */
#include "platform/sqlserver/catalog/table_rules.h"

#include "platform/sqlserver/catalog/database_catalog.h"
#include "platform/sqlserver/catalog/type_facts.h"

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr int clusteredIndexId = 1;

struct ConstraintName {
    int id;
    QString name;
};

// One that the server gives is "PK__PRACOWNK__000003E9": callers write it without brackets.
ConstraintName nameConstraint(DatabaseCatalog &database, const Table &table, const QString &asked,
                              QStringList stem) {
    // Taken first because a generated name ends in it: 1001 becomes 000003E9. Blanks in the
    // table's or column's name turn into underscores.
    const int id = database.records.newObjectId();
    if (asked.isEmpty()) {
        stem += u"%1"_s.arg(id, 8, 16, QChar(u'0')).toUpper();
        return {id, stem.join(u"__"_s).replace(u' ', u'_')};
    }
    // Besides the database's names, the asked one is compared with the table's own name, its
    // defaults and its indexes, as they stand in the description being changed.
    database.checkFree({.name = asked});
    if (sameName(table.name, asked) ||
        std::ranges::any_of(table.columns,
                            [&](const Column &one) { return sameName(one.defaultName, asked); }) ||
        std::ranges::any_of(table.indexes, [&](const Index &one) { return sameName(one.name, asked); }))
        fail(Error::ObjectExists, {asked});
    return {id, asked};
}

int placeOfKeyColumn(const Table &table, const QString &name) {
    const int place = table.columnAt(name);
    if (place < 0)
        fail(Error::UnknownKeyColumn, {name});
    return place;
}

// The smallest free id from 2 up, since 1 is kept for the clustered index: with 1, 2 and 4 taken
// it gives 3.
int freeIndexId(const Table &table) {
    int id = clusteredIndexId + 1;
    while (std::ranges::count(table.indexes, id, &Index::id))
        ++id;
    return id;
}

// varchar(30) has 0 bytes in the facts and may be a key; text with 16 and varchar(max) with -1 may
// not. The storage test spares int, whose 4 bytes are not 0 either.
bool isLargeObject(const SqlType &type) {
    return storageOf(type.type) >= ado::Storage::Text && factsOf(type.type).bytes != 0;
}

} // namespace

QString collationOf(const SqlType &type, const QString &asked) {
    if (storageOf(type.type) != ado::Storage::Text)
        return {};
    return asked.isEmpty() || sameName(asked, u"database_default") ? databaseCollation.toString() : asked;
}

// numeric(18,0) passes; numeric(10,2) and bit do not.
void checkIdentityType(const Column &column) {
    const ado::Type type = column.type.type;
    const bool counts =
        type == ado::Type::Numeric ? column.type.scale == 0 : isWhole(type) && type != ado::Type::Bit;
    if (!counts || column.nullable)
        fail(Error::IdentityType, {column.name});
}

void appendColumn(DatabaseCatalog &database, Table &table, Column column) {
    if (table.columnAt(column.name) >= 0)
        fail(Error::ColumnNamesNotUnique, {column.name, table.name});
    if (column.identity) {
        if (table.identityColumn() >= 0)
            fail(Error::SecondIdentity, {table.name});
        // Must come before the check, which refuses a nullable column.
        column.nullable = false;
        checkIdentityType(column);
    }
    if (column.type.type == ado::Type::Unknown) // SELECT NULL AS x INTO ...
        column.type = {.type = ado::Type::Int};
    column.id = ++table.lastColumnId;
    column.collation = collationOf(column.type, column.collation);
    column.defaultId = 0;
    // Taken out before the column is stored: otherwise nameConstraint, called by setDefault, would
    // find the column's own default name in table.columns and report it as in use.
    const QString text = std::exchange(column.defaultText, {}), name = std::exchange(column.defaultName, {});
    table.columns.push_back(std::move(column));
    if (!text.isEmpty())
        setDefault(database, table, table.columns.back(), text, name);
}

void setDefault(DatabaseCatalog &database, Table &table, Column &column, const QString &text,
                const QString &name) {
    if (column.defaultId != 0)
        fail(Error::SecondDefault);
    const ConstraintName given =
        nameConstraint(database, table, name, {u"DF"_s, table.name.left(9), column.name.left(5)});
    column.defaultId = given.id;
    column.defaultName = given.name;
    column.defaultText = text;
}

// A primary key asked to be clustered beside another clustered index becomes a nonclustered one,
// while a unique key in the same place gets SecondClusteredIndex from appendIndex.
const Index &appendKey(DatabaseCatalog &database, Table &table, const Catalog::TableConstraint &key) {
    if (key.primary && std::ranges::count(table.indexes, true, &Index::primary))
        fail(Error::SecondPrimaryKey, {table.name});
    const ConstraintName given =
        nameConstraint(database, table, key.name, {key.primary ? u"PK"_s : u"UQ"_s, table.name.left(8)});
    // A primary key is clustered by itself only while no other index is.
    const bool clustered =
        key.clustered && !(key.primary && std::ranges::count(table.indexes, true, &Index::clustered));
    Index &index = appendIndex(
        table, {.name = given.name, .unique = true, .clustered = clustered, .columns = key.columns});
    index.primary = key.primary;
    index.constraint = true;
    index.constraintId = given.id;
    // Possible only after appendIndex, which has turned the column names into positions.
    for (const IndexColumn &column : index.columns)
        if (key.primary && table.columns[size_t(column.column)].nullable)
            fail(Error::NullablePrimaryKey, {table.name});
    return index;
}

// The reference holds until the next index is added, when the vector may move its elements.
Index &appendIndex(Table &table, const Catalog::NewIndex &wanted) {
    if (findIndex(table, wanted.name) != table.indexes.end())
        fail(Error::IndexExists, {wanted.name, u"dbo."_s + table.name});
    if (const auto other = std::ranges::find(table.indexes, true, &Index::clustered);
        wanted.clustered && other != table.indexes.end())
        fail(Error::SecondClusteredIndex, {table.name, other->name});

    Index index{.name = wanted.name,
                .unique = wanted.unique,
                .clustered = wanted.clustered,
                .id = wanted.clustered ? clusteredIndexId : freeIndexId(table)};
    for (const auto &[name, descending] : wanted.columns) {
        const int place = placeOfKeyColumn(table, name);
        if (isLargeObject(table.columns[size_t(place)].type))
            fail(Error::KeyColumnType, {name, table.name});
        index.columns.push_back({place, descending});
    }
    // Included columns are no part of the key, so large objects are not refused here.
    for (const QString &name : wanted.included)
        index.included.push_back(placeOfKeyColumn(table, name));
    return table.indexes.emplace_back(std::move(index));
}

// Gives end() when no index has the name; compare before dereferencing.
std::vector<Index>::iterator findIndex(Table &table, const QString &name) {
    return std::ranges::find_if(table.indexes,
                                [&](const Index &index) { return sameName(index.name, name); });
}

} // namespace sqlserver
