// Definitions of tables and indexes, handed on to the catalogue.
#include "platform/sqlserver/run/interpreter.h"

#include "platform/sqlserver/functions/convert.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// The second of each pair is true for a descending column.
std::vector<std::pair<QString, bool>> orderOf(const std::vector<syntax::Key::Column> &columns) {
    std::vector<std::pair<QString, bool>> order;
    for (const syntax::Key::Column &column : columns)
        order.emplace_back(column.name, column.descending);
    return order;
}

Catalog::TableConstraint constraintOf(const syntax::Key &key) {
    return {key.constraintName, key.primary, key.clustered, orderOf(key.columns)};
}

// Names are compared with sameName(), and keys that are not primary don't count.
bool inPrimaryKey(const QString &name, const std::vector<syntax::Key> &keys) {
    for (const syntax::Key &key : keys)
        for (const syntax::Key::Column &column : key.columns)
            if (key.primary && sameName(column.name, name))
                return true;
    return false;
}

bool hasIndex(const Table &table, const QString &name) {
    return std::ranges::any_of(table.indexes, [&](const Index &index) { return sameName(index.name, name); });
}

// A constraint's name can belong to an index, as for a key, or to a column's default, so both
// places are searched.
bool hasConstraint(const Table &table, const QString &name) {
    return hasIndex(table, name) || std::ranges::any_of(table.columns, [&](const Column &column) {
               return sameName(column.defaultName, name);
           });
}

} // namespace

// As the server keeps it: in brackets, and a number in a second pair.
QString Interpreter::checkedText(const syntax::Default &value) {
    // Compiling is the check, and its result is dropped. It happens in an empty batch, so a
    // default can't refer to variables of the batch that defines it.
    Interpreter withoutVariables(session, session.routines.batch({}, true));
    store.read([&] { compileValue(*value.value, {}, withoutVariables); });

    const auto *sign = value.value->as<syntax::Unary>();
    // A sign before a number is part of it here: -1 is treated like 1.
    const auto *literal = (sign ? sign->operand : value.value)->as<syntax::Literal>();
    if (!literal && !value.value->as<syntax::FunctionCall>())
        return u'(' + value.text + u')';
    const QString bare = value.value->source.in(routine->script->text).toString();
    // So 5 becomes ((5)) and -1 becomes ((-1)), while 'x', NULL and getdate() get one pair: ('x'),
    // (NULL), (getdate()). Any other expression has left above with its text in one pair.
    const bool isNumber = literal && !literal->value.isNull() && !literal->value.holds<QByteArray>() &&
                          ado::storageOf(literal->type.type) != ado::Storage::Text;
    return isNumber ? u"(("_s + bare + u"))"_s : u'(' + bare + u')';
}

Column Interpreter::columnOf(const syntax::ColumnDefinition &definition,
                             const std::vector<syntax::Key> &keys) {
    Column column{.name = definition.name, .type = definition.type, .collation = definition.collation};
    // NULL or NOT NULL in the definition decides. Without either, a column may be null unless it
    // is an identity or part of the primary key.
    column.nullable =
        definition.nullable.value_or(!definition.identity && !inPrimaryKey(definition.name, keys));
    if (definition.identity) {
        column.identity = true;
        column.seed = definition.identity->seed;
        column.increment = definition.identity->increment;
    }
    if (definition.defaultValue) {
        column.defaultText = checkedText(*definition.defaultValue);
        column.defaultName = definition.defaultValue->constraintName;
    }
    return column;
}

void Interpreter::noteCreated(const ObjectName &table) {
    // #t is noted, ##t is not: the latter is global and doesn't belong to one session.
    if (table.name.startsWith(u'#') && !table.name.startsWith(u"##"))
        temporaryTables.push_back(table);
}

void Interpreter::perform(const syntax::CreateTable &create) {
    // DEFAULT ... FOR a column is for ALTER TABLE only, as in CREATE TABLE the default stands with
    // its column.
    if (!create.elements.defaults.empty())
        fail(Error::KeywordNear, {u"FOR"_s});
    std::vector<Column> columns;
    // The columns are worked out before the catalogue is called, so a default that doesn't compile
    // fails before there is a table.
    for (const syntax::ColumnDefinition &definition : create.elements.columns)
        columns.push_back(columnOf(definition, create.elements.keys));
    std::vector<Catalog::TableConstraint> constraints;
    std::ranges::transform(create.elements.keys, std::back_inserter(constraints), constraintOf);

    const ObjectName table = resolved(create.table);
    session.catalog.createTable(table, columns, constraints);
    noteCreated(table);
    finished(0);
}

void Interpreter::perform(const syntax::AddToTable &add) {
    const ObjectName table = resolved(add.table);
    // Columns come first, because a key or a default of the same statement may name one of them.
    store.write([&] {
        for (const syntax::ColumnDefinition &definition : add.elements.columns) {
            const Column column = columnOf(definition, add.elements.keys);
            Value fill;
            // The rows already there get the default only if the column can't be null or WITH
            // VALUES is given. For b int DEFAULT 5 they stay null and an empty text is handed on;
            // for b int NOT NULL DEFAULT 5 it is the literal of 5. The default is evaluated once,
            // so GETDATE() gives all these rows the same time.
            if (definition.defaultValue && (!column.nullable || add.withValues)) {
                const Typed given = evaluate(*definition.defaultValue->value);
                fill = convertForColumn(given.value, given.type, column.type, session.settings);
            }
            session.catalog.addColumn(table, column, fill.isNull() ? QByteArray() : sqliteLiteral(fill));
        }
        for (const syntax::Key &key : add.elements.keys)
            session.catalog.addConstraint(table, constraintOf(key));
        for (const auto &[column, value] : add.elements.defaults)
            session.catalog.addDefault(table, column, checkedText(value), value.constraintName);
    });
    finished(0);
}

void Interpreter::perform(const syntax::AlterColumn &alter) {
    const syntax::ColumnDefinition &column = alter.column;
    // ALTER COLUMN without NULL or NOT NULL makes the column nullable, whatever it was before.
    session.catalog.alterColumn(resolved(alter.table), column.name, column.type,
                                column.nullable.value_or(true), column.collation);
    finished(0);
}

void Interpreter::perform(const syntax::DropFromTable &drop) {
    const ObjectName name = resolved(drop.table);
    store.write([&] {
        // Only IF EXISTS looks the table up, to skip names that it doesn't have. Otherwise known
        // is null and every name goes to the catalogue. That also happens if IF EXISTS finds no
        // table.
        const std::shared_ptr<const Table> known = drop.ifExists ? session.catalog.table(name) : nullptr;
        // Constraints go before columns, since a column can be tied to a constraint that the same
        // statement drops.
        for (const QString &constraint : drop.constraints)
            if (!known || hasConstraint(*known, constraint))
                session.catalog.dropConstraint(name, constraint);
        for (const QString &column : drop.columns)
            if (!known || known->columnAt(column) >= 0)
                session.catalog.dropColumn(name, column);
    });
    finished(0);
}

void Interpreter::perform(const syntax::TruncateTable &truncate) {
    session.catalog.truncateTable(resolved(truncate.table));
    finished(0);
}

void Interpreter::perform(const syntax::CreateIndex &create) {
    session.catalog.createIndex(resolved(create.table), {create.name, create.unique, create.clustered,
                                                         orderOf(create.columns), create.include});
    finished(0);
}

void Interpreter::perform(const syntax::DropIndex &drop) {
    const ObjectName name = resolved(drop.table);
    store.write([&] {
        const std::shared_ptr<const Table> table = session.catalog.table(name);
        // With IF EXISTS a missing table or index is passed over; without it the catalogue gets
        // the name in any case.
        if (!drop.ifExists || (table && hasIndex(*table, drop.name)))
            session.catalog.dropIndex(name, drop.name);
    });
    finished(0);
}

} // namespace sqlserver
