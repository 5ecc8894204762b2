/*
 * Keeps the lists of registered tables and modules, finds entries by name and writes shorthand
 * rows out as single fields. Registration objects fill the lists while the program loads; searches
 * and sorted copies read them through registry(). columnsOf builds on writtenOut, which gets its
 * numbered names from numberedName and kept.
 */
#include "tables/description/table_data.h"

#include "foundation/shared_rows.h"

#include <algorithm>
#include <mutex>
#include <set>

namespace tables {

namespace {

// Holds bare addresses and owns nothing, so what is registered must live as long as the program,
// as constants at namespace scope do.
struct Registry {
    std::vector<const Table *> tables;
    std::vector<const Module *> modules;
};

// Registrations run in any order while the program is loaded, so the lists must exist at the first of them.
Registry &registry() {
    static Registry lists;
    return lists;
}

// Fields only view their names, so a name that is put together must stay as long as the literals do.
QStringView kept(const QString &name) {
    static std::mutex mutex;
    static std::set<QString> names;
    const std::lock_guard lock(mutex);
    // A set doesn't move its strings when others are inserted, so views given out earlier stay
    // valid. A name that is asked for twice gives the same string.
    return *names.insert(name).first;
}

// Puts the number in place of the "#" signs, padded with zeros to their count: X_ISkl## with 7
// gives X_ISkl07, with 100 X_ISkl100. The signs must stand side by side.
QStringView numberedName(QStringView pattern, int number) {
    const qsizetype digits = pattern.count(u'#');
    return kept(pattern.toString().replace(pattern.indexOf(u'#'), digits,
                                           QString::number(number).rightJustified(digits, u'0')));
}

} // namespace

std::vector<Field> writtenOut(List<Field> fields) {
    std::vector<Field> all;
    for (const Field &field : withoutSharedRows(std::span(fields))) {
        if (field.count == 0)
            all.push_back(field);
        for (int number = 1; number <= field.count; ++number) {
            all.push_back(field);
            all.back().name = numberedName(field.name, number);
            if (field.lookup.key.contains(u'#'))
                all.back().lookup.key = numberedName(field.lookup.key, number);
            all.back().count = 0;
        }
    }
    return all;
}

std::vector<Field> columnsOf(const Table &table) {
    std::vector<Field> all = writtenOut(table.columns);
    // A table that lists X_I itself keeps that row and its type; otherwise the key is put first,
    // as an identity.
    if (table.hasKey && std::ranges::find(all, u"X_I", &Field::name) == all.end())
        all.insert(all.begin(), {.name = u"X_I", .type = Type::identity});
    return all;
}

void Registration::add(const Table &table) { registry().tables.push_back(&table); }

Registration::Registration(const Module &module) { registry().modules.push_back(&module); }

const Table *findTable(QStringView name) {
    const auto &all = registry().tables;
    const auto found =
        std::ranges::find_if(all, [&](const Table *table) { return sameName(table->name, name); });
    return found == all.end() ? nullptr : *found;
}

const Module *findModule(QStringView name) {
    const auto &all = registry().modules;
    const auto found = std::ranges::find_if(all, [&](const Module *module) {
        return sameName(module->name, name) || sameName(module->className, name) ||
               sameName(module->unit, name);
    });
    return found == all.end() ? nullptr : *found;
}

std::vector<const Table *> allTables() {
    std::vector<const Table *> all = registry().tables;
    std::ranges::sort(all, [](const Table *a, const Table *b) {
        return a->name.compare(b->name, Qt::CaseInsensitive) < 0;
    });
    return all;
}

std::vector<const Module *> allModules() {
    std::vector<const Module *> all = registry().modules;
    // Equal positions, such as the 0 of modules that the start doesn't create, come out in no
    // fixed order.
    std::ranges::sort(all, {}, &Module::position);
    return all;
}

} // namespace tables
