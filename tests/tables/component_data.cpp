/*
 * Tests how a component's fields and a module's components are put together from what they
 * inherit. The first test works on a small module made here, the second on a real one found by
 * name. Both compare whole lists, so a changed order fails as well.
 */
#include "tables/description/component_data.h"

#include "support/print_qstring.h"

#include <QStringList>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace tables;

namespace {

// B takes X_I and Name from A but leaves out Sum; its own NAME differs from the inherited one only
// in letter case.
constexpr Module sample = {
    .name = u"Sample",
    .components =
        {
            {.name = u"A",
             .fields = {{.name = u"X_I", .type = Type::identity},
                        {.name = u"Name", .size = 40},
                        {.name = u"Sum", .type = Type::currency}}},
            {.name = u"B",
             .like = u"A",
             .columns = u"X_I, Name",
             .fields = {{.name = u"Other", .lookup = u"X_I -> A.Sum"}, {.name = u"NAME", .size = 5}}},
        },
};

QStringList names(const std::vector<Field> &fields) {
    QStringList list;
    for (const Field &field : fields)
        list += field.name.toString();
    return list;
}

} // namespace

TEST(ComponentData, fieldsAreSelectedReplacedAndAddedInOrder) {
    const std::vector<Field> fields = fieldsOf(sample, sample.components.begin()[1]);
    // NAME takes the place of Name instead of being added, and Other, which A lacks, comes last.
    EXPECT_EQ(names(fields), (QStringList{u"X_I"_s, u"NAME"_s, u"Other"_s}));
    EXPECT_EQ(findField(fields, u"name")->size, 5);
    // The type comes from A's Sum, although B doesn't select that field itself.
    EXPECT_EQ(findField(fields, u"Other")->type, Type::currency) << "a lookup has the type of what it shows";
}

// The payroll's contractors stand in place of those of the base module, so their handles keep their order.
TEST(ComponentData, componentReplacesThatOfTheBaseModule) {
    QStringList components;
    for (const Component *component : componentsOf(*findModule(u"KData")))
        components += u"%1 %2"_s.arg(component->name, component->table);
    EXPECT_EQ(components, (QStringList{u"KontrT PKONTR"_s, u"UwagaT UWAGI"_s, u"LkKontrT PKONTR"_s}));
}
