// Compares all tables and components with each other. While all rows fit together it finds nothing, so it
// never needs new expected results; a failure names the row and what it refers to.

#include "support/print_qstring.h"
#include "tables/description/component_data.h"

#include <QRegularExpression>
#include <QSet>
#include <gtest/gtest.h>

#include <map>

using namespace Qt::StringLiterals;
using namespace tables;

namespace {

// Notes a failure and goes on, so one run reports all misfits. Callers must therefore still guard
// a pointer that they have just checked. A report reads like: Sample.B: twice "Name".
void check(bool holds, const QString &where, QStringView what, QStringView name) {
    if (!holds)
        ADD_FAILURE() << u"%1: %2 \"%3\""_s.arg(where, what, name).toStdString();
}

bool isText(Type type) { return type == Type::string || type == Type::wideString; }
bool isWhole(Type type) { return type == Type::smallint || type == Type::integer; }

void checkField(const QString &where, const Field &field) {
    // SQL Server keeps at most 8000 bytes in a sized column, and a wide character takes two of
    // them.
    const int longest = field.type == Type::wideString ? 4000 : 8000;
    check(!field.name.isEmpty(), where, u"field without", u"name");
    // Size 0 stands for none given and passes for each type.
    check(field.size == 0 || isText(field.type) || field.type == Type::bytes, where,
          u"size has no meaning for", field.name);
    check(field.size >= 0 && field.size <= longest, where, u"size out of range of", field.name);
    check(field.codes.size() == 0 || isWhole(field.type), where, u"codes need a number:", field.name);
}

void checkTable(const Table &table) {
    const QString where = table.name.toString();
    // Kept in capitals, so "Name" and "NAME" count as the same column, here and in the searches
    // below.
    QSet<QString> names;
    int identities = 0;
    for (const Field &column : columnsOf(table)) {
        checkField(where, column);
        check(!names.contains(column.name.toString().toUpper()), where, u"twice", column.name);
        names.insert(column.name.toString().toUpper());
        // Adds 1 for an identity and 0 for others; a table without one passes.
        identities += column.type == Type::identity;
        // Calculated fields, origins and lookups are described in components; a table lists only
        // what it stores.
        check(!column.calculated && column.origin.isEmpty() && column.lookup.result.isEmpty(), where,
              u"belongs to components:", column.name);
        check(!table.stamps || !(column.name.startsWith(u"X_F6") || column.name.startsWith(u"X_F7")), where,
              u"every table has it, so not listed:", column.name);
    }
    check(identities <= 1, where, u"more than one", u"identity");
    // Comes after the loop over the columns, when the set of names is complete. "A;B" is checked
    // as A and B.
    for (const Index &index : table.indexes)
        for (QStringView column : index.columns.split(u';'))
            check(names.contains(column.toString().toUpper()), where, u"index over unknown", column);
    for (List<Value> row : table.firstRows)
        for (const Value &value : row)
            check(names.contains(value.column.toString().toUpper()), where, u"first row with unknown",
                  value.column);
}

// Follows a lookup from its key among the given fields to the component it names, and there to the
// column searched and the field shown. For "X_I -> A.Sum" the key is X_I, the component A and the
// result Sum.
void checkLookup(const Module &module, const QString &where, const std::vector<Field> &fields,
                 const Field &field) {
    const Lookup &lookup = field.lookup;
    const Field *key = findField(fields, lookup.key);
    check(key, where, u"lookup by unknown field", lookup.key);
    // Applies only to a key that the component stores itself: one that is a lookup too is left
    // out, as are lookups in other components.
    if (key && key->lookup.result.isEmpty() &&
        (lookup.component == u"LDM.LkListaT" || lookup.component == u"LDM.LkPozListT"))
        check(key->tag & claimMark, where, u"a copy would seem to be paid by its original's", key->name);
    const Found shownIn = findComponent(module, lookup.component);
    check(bool(shownIn), where, u"lookup in unknown component", lookup.component);
    if (!shownIn)
        return;
    // Uses the module in which the component was found, which can differ from the one that looks
    // it up, because the component's fields are worked out within its own module.
    const std::vector<Field> shown = fieldsOf(*shownIn.module, *shownIn.component);
    check(findField(shown, lookup.column), where, u"lookup by unknown column", lookup.column);
    check(findField(shown, lookup.result), where, u"lookup shows unknown field", lookup.result);
}

// Checks both ends of a link: the column here and the field in the master, which is found by its
// source name and not by its component name. A component without a master passes at once.
void checkMaster(const Module &module, const QString &where, const Component &component,
                 const std::vector<Field> &fields) {
    const Master &master = component.master;
    if (master.source.isEmpty())
        return;
    check(findField(fields, master.column), where, u"linked by unknown column", master.column);
    for (QStringView steered : master.steers)
        check(bool(findComponent(module, steered)), where, u"steers unknown component", steered);
    const Found found = findSource(module, master.source);
    check(bool(found), where, u"unknown master", master.source);
    // The list of fields made here lives until the end of the statement, long enough for a yes or
    // no.
    if (found)
        check(findField(fieldsOf(*found.module, *found.component), master.field), where,
              u"master without field", master.field);
}

// Without an index each move of a master would read the whole table of the detail. A filter that compares
// columns with parameters is a link too, which rules keep.
void checkLinkIsIndexed(const QString &where, const Component &component) {
    // Captures the column of each comparison for equality with a parameter: "[A] = :P AND [B] >
    // :Q" gives only A.
    static const QRegularExpression comparison(uR"(\[([^\]]+)\]\s*=\s*:)"_s);
    QStringList columns;
    // A master's column comes first; the filter is searched only when there is no master.
    if (!component.master.source.isEmpty())
        columns += component.master.column.toString();
    else
        for (const QRegularExpressionMatch &match : comparison.globalMatch(component.filter.toString()))
            columns += match.captured(1);
    const Table *table = findTable(component.table);
    // Nothing to check without a known table or a link. A link that includes X_I passes without an
    // index listed here.
    if (!table || columns.isEmpty() || columns.contains(u"X_I"))
        return;
    // An index helps such a search only by its leading column: for a link by B, "B;A" serves and
    // "A;B" doesn't. With several linked columns one match is enough.
    const auto serves = [&](const Index &index) {
        return columns.contains(index.columns.split(u';').first(), Qt::CaseInsensitive);
    };
    check(std::ranges::any_of(table->indexes, serves), where, u"no index of its table begins with",
          columns.first());
}

// Checks what a component names itself, then its fields as they result from inheritance, selection
// and its own additions. The later checks need that finished list, since an order or a link may
// use an inherited field.
void checkComponent(const Module &module, const Component &component) {
    const QString where = u"%1.%2"_s.arg(module.name, component.name);
    check(component.table.isEmpty() || findTable(component.table), where, u"unknown table", component.table);
    check(component.like.isEmpty() || findComponent(module, component.like), where, u"like unknown component",
          component.like);
    const std::vector<Field> fields = fieldsOf(module, component);
    // An empty list of columns gives no parts, so nothing is checked.
    for (QStringView column : component.columns.split(u", ", Qt::SkipEmptyParts))
        check(findField(fields, column), where, u"selects unknown column", column);
    for (const Field &field : fields) {
        checkField(where, field);
        check(!component.batch || !field.encrypted, where, u"a batch can't write the coded", field.name);
        if (!field.lookup.result.isEmpty())
            checkLookup(module, where, fields, field);
    }
    // Only the first word of a part is the field: "Name DESC;X_I" is checked as Name and X_I.
    for (QStringView part : component.order.split(u';', Qt::SkipEmptyParts))
        check(findField(fields, part.split(u' ').first()), where, u"ordered by unknown field", part);
    checkMaster(module, where, component, fields);
    checkLinkIsIndexed(where, component);
}

} // namespace

TEST(Consistency, tables) {
    QSet<QString> names;
    for (const Table *table : allTables()) {
        // The tables' own names are compared in capitals too, across the whole list.
        check(!names.contains(table->name.toString().toUpper()), u"tables"_s, u"twice", table->name);
        names.insert(table->name.toString().toUpper());
        checkTable(*table);
    }
}

// One row of a description can stand for several fields: names parted by commas, or a pattern with
// a count. Two signs give numbers of two digits, as 01 and 02; a single sign adds no zero and
// still grows to 10.
TEST(Consistency, rowsForSeveralFieldsAreWrittenOut) {
    QStringList names;
    for (const Field &field :
         writtenOut({{.name = u"A, B"}, {.name = u"X_##Zadany", .count = 2}, {.name = u"P#", .count = 10}}))
        names += field.name.toString();
    EXPECT_EQ(names.join(u' '), u"A B X_01Zadany X_02Zadany P1 P2 P3 P4 P5 P6 P7 P8 P9 P10"_s);
}

TEST(Consistency, components) {
    for (const Module *module : allModules())
        for (const Component *component : componentsOf(*module))
            checkComponent(*module, *component);
}

// A memory table's lookups take their key from its own fields but search the components of its
// module. The rows are written out first, so each numbered field is checked by its final name.
TEST(Consistency, lookupsOfMemoryTables) {
    for (const Module *module : allModules())
        for (const MemoryTable &table : module->memoryTables)
            for (const std::vector<Field> fields = writtenOut(table.fields); const Field &field : fields)
                if (!field.lookup.result.isEmpty())
                    checkLookup(*module, u"%1.%2"_s.arg(module->name, table.name), fields, field);
}

// A module finds what it owns by name, in any letter case: a second owner of a name could not be reached.
TEST(Consistency, namesWithinModules) {
    for (const Module *module : allModules()) {
        // Begins anew for each module, so two modules may use the same name. Within one,
        // components, their sources, memory tables and queries share this set.
        QSet<QString> names;
        const auto add = [&](QStringView name) {
            const QString key = name.toString().toUpper();
            // An empty name means that there is none, as for a component without a source, and may
            // occur repeatedly.
            check(key.isEmpty() || !names.contains(key), module->name.toString(), u"twice", name);
            names.insert(key);
        };
        for (const Component *component : componentsOf(*module)) {
            add(component->name);
            add(component->source);
        }
        for (const MemoryTable &table : module->memoryTables)
            add(table.name);
        for (const Query *query : queriesOf(*module))
            add(query->name);
    }
}

// Hosts open tables by outward name and get the first match: a second one may only be another view of the
// same table, or the host would read and write the wrong one.
TEST(Consistency, outwardNames) {
    // Holds for each outward name the table of the first component that bears it, across all
    // modules.
    std::map<QString, QString> tableOf;
    for (const Module *module : allModules()) {
        // Modules at position 0 are left out of the comparison.
        if (module->position == 0)
            continue;
        for (const Component *component : componentsOf(*module)) {
            if (component->outwardName.isEmpty())
                continue;
            const QString table = component->table.toString().toUpper();
            // emplace() leaves an existing entry alone and returns it. If a name comes with T1, T1
            // and T2, the second passes and the third fails, as it is still compared with the
            // first.
            const QString &first = tableOf.emplace(component->outwardName.toString(), table).first->second;
            check(first == table, component->name.toString(), u"other table under the outward name",
                  component->outwardName);
        }
    }
}
