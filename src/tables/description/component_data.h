#pragma once

#include "tables/description/table_data.h"

// What the rows of modules mean once the short forms are written out: base modules, components like others,
// lookups that take the type of what they show.

namespace tables {

// All components and queries of a module in order, those of its base first.
std::vector<const Component *> componentsOf(const Module &module);
std::vector<const Query *> queriesOf(const Module &module);

// Names as the rows of this module write them: u"BankT", in another module u"DM.BankT". nullptr: unknown.
struct Found {
    const Module *module = nullptr;
    const Component *component = nullptr;
    explicit operator bool() const { return component; }
};
Found findComponent(const Module &from, QStringView name);
Found findSource(const Module &from, QStringView name); // the component that a data source stands over
QString tableOfSource(QStringView name);                // u"AdresT" for u"AdresS"

Database databaseOf(const Component &component); // that of its table; the company's when it has none

// The fields of a component in order, except those that the table class adds itself.
std::vector<Field> fieldsOf(const Module &module, const Component &component);
const Field *findField(const std::vector<Field> &fields, QStringView name);

} // namespace tables
