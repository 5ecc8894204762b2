#pragma once

#include "tables/staff.h"

namespace staff {

inline constexpr tables::Table payments = {
    .name = u"RATA",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"X_IUmowa", .type = Type::integer},
                {.name = u"Opis"}},
};

} // namespace staff

// People, their contracts and the payments of each contract, all open. Run for each kind of link on each of
// the two levels: by the data source (false) and by the detail's own parameter (true).
class ThreeLevels : public Staff, public testing::WithParamInterface<std::tuple<bool, bool>> {
protected:
    ThreeLevels() {
        run(QStringLiteral("INSERT INTO RATA (X_IUmowa, Opis) VALUES (1, 'a11'), (1, 'a12'), (2, 'a21'), "
                           "(2, 'a22'), (3, 'b11'), (3, 'b12'), (4, 'b21')"));
        chain(people, contracts, payments);
    }

    void chain(RADOTable &top, RADOTable &middle, RADOTable &bottom) {
        link(middle, QStringLiteral("X_IOsoba"), top, std::get<0>(GetParam()));
        link(bottom, QStringLiteral("X_IUmowa"), middle, std::get<1>(GetParam()));
        top.Open();
        bottom.CatchUp();
    }
    QString payment() const { return payments[u"Opis"].AsString(); }

    RADOTable &payments = create(QStringLiteral("RataT"), staff::payments);
};
