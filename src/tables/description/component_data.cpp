#include "tables/description/component_data.h"

#include <QList>

#include <algorithm>

namespace tables {

namespace {

const Module *baseOf(const Module &module) {
    return module.base.isEmpty() ? nullptr : findModule(module.base);
}

// Without putting the module's whole list together: this runs for every lookup of every module that is
// created.
const Component *findIn(const Module &module, QStringView name, QStringView Component::*member) {
    for (const Component &own : module.components)
        if (sameName(own.*member, name))
            return &own;
    const Module *base = baseOf(module);
    const Component *inherited = base ? findIn(*base, name, member) : nullptr;
    const auto replaces = [&](const Component &own) { return sameName(own.name, inherited->name); };
    return inherited && std::ranges::none_of(module.components, replaces) ? inherited : nullptr;
}

Found find(const Module &from, QStringView name, QStringView Component::*member) {
    const Module *module = &from;
    if (const qsizetype point = name.indexOf(u'.'); point >= 0) {
        module = findModule(name.first(point));
        name = name.sliced(point + 1);
    }
    const Component *component = module && !name.isEmpty() ? findIn(*module, name, member) : nullptr;
    return component ? Found{module, component} : Found{};
}

template <typename Row>
std::vector<const Row *> withBase(const Module &module, List<Row> Module::*list) {
    std::vector<const Row *> all;
    if (const Module *base = baseOf(module))
        all = withBase(*base, list);
    for (const Row &row : module.*list) {
        const auto old =
            std::ranges::find_if(all, [&](const Row *other) { return sameName(other->name, row.name); });
        if (old == all.end())
            all.push_back(&row);
        else
            *old = &row;
    }
    return all;
}

// A field that replaces a column stands at the column's place, as windows and hosts expect it there.
void put(std::vector<Field> &fields, const Field &field) {
    const auto old =
        std::ranges::find_if(fields, [&](const Field &other) { return sameName(other.name, field.name); });
    if (old == fields.end())
        fields.push_back(field);
    else
        *old = field;
}

bool takesShownType(const Field &field) {
    return !field.lookup.result.isEmpty() && field.type == Type::string && field.size == 0;
}

void takeShownType(const Module &module, Field &field) {
    const Found shownIn = findComponent(module, field.lookup.component);
    if (!shownIn)
        return;
    const std::vector<Field> fields = fieldsOf(*shownIn.module, *shownIn.component);
    if (const Field *shown = findField(fields, field.lookup.result)) {
        field.type = shown->type == Type::identity ? Type::integer : shown->type;
        field.size = shown->size;
    }
}

} // namespace

std::vector<const Component *> componentsOf(const Module &module) {
    return withBase<Component>(module, &Module::components);
}
std::vector<const Query *> queriesOf(const Module &module) {
    return withBase<Query>(module, &Module::queries);
}

Found findComponent(const Module &from, QStringView name) { return find(from, name, &Component::name); }
Found findSource(const Module &from, QStringView name) {
    const Found named = find(from, name, &Component::source);
    return named || name.isEmpty() ? named : findComponent(from, tableOfSource(name));
}
QString tableOfSource(QStringView name) { return name.chopped(1).toString() + u'T'; }

Database databaseOf(const Component &component) {
    const Table *table = findTable(component.table);
    return table ? table->database : Database::company;
}

const Field *findField(const std::vector<Field> &fields, QStringView name) {
    const auto found =
        std::ranges::find_if(fields, [&](const Field &field) { return sameName(field.name, name); });
    return found == fields.end() ? nullptr : &*found;
}

std::vector<Field> fieldsOf(const Module &module, const Component &component) {
    std::vector<Field> fields;
    if (const Found model = findComponent(module, component.like))
        fields = fieldsOf(*model.module, *model.component);
    else if (const Table *table = findTable(component.table))
        fields = columnsOf(*table);
    if (const auto only = component.columns.split(u", ", Qt::SkipEmptyParts); !only.isEmpty())
        std::erase_if(fields, [&](const Field &field) {
            return std::ranges::none_of(only, [&](QStringView name) { return sameName(name, field.name); });
        });
    for (const Field &field : writtenOut(component.fields))
        put(fields, field);
    for (Field &field : fields)
        if (takesShownType(field))
            takeShownType(module, field);
    return fields;
}

} // namespace tables
