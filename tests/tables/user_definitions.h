/*
 * Provides a table of purchases and one of shops, along with the tables in which user-defined
 * fields and triggers are described. The definitions lie in the common database, the rows in the
 * company one. A test writes definitions with define() and then opens purchases to see their
 * effect.
 */
#pragma once

#include "tables/description/create_sql.h"
#include "tables/editing.h"

#include <gmock/gmock.h>

namespace shop {

using tables::Type;

inline constexpr tables::Table purchases = {
    .name = u"ZAKUP",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwa"},
                {.name = u"Ilosc", .type = Type::integer},
                {.name = u"X_ISklep", .type = Type::integer},
                {.name = u"Cena", .type = Type::currency}},
};
inline constexpr tables::Table shops = {
    .name = u"SKLEP",
    .columns = {{.name = u"X_I", .type = Type::identity}, {.name = u"Nazwa"}, {.name = u"Miasto"}},
};

} // namespace shop

// Purchases and the shops where they were made, for which a test defines fields and triggers.
class UserDefinitions : public ScratchCompany {
protected:
    UserDefinitions() {
        for (const QStringView name : {u"USERFIELDS", u"USERTRIGGERS"})
            run(tables::createWithRows(*tables::findTable(name)), true);
        // Definitions name a table by this name and not by its SQL name, so define() writes ZAKUPY
        // for the table ZAKUP.
        purchases._OutTableName = QStringLiteral("ZAKUPY");
        shops._OutTableName = QStringLiteral("SKLEPY");
        // The one purchase has X_I 1: two pieces at 10.5 from shop 2, Soczewka in Opole.
        run(QStringLiteral(
            "INSERT INTO SKLEP (Nazwa, Miasto) VALUES ('Optyk', 'Łódź'), ('Soczewka', 'Opole') "
            "INSERT INTO ZAKUP (Nazwa, Ilosc, Cena, X_ISklep) VALUES ('Okulary', 2, 10.5, 2)"));
    }

    // A row of a table of definitions for the purchases.
    static void define(const QString &table, SqlParameters values) {
        values.emplace_back(QStringLiteral("TABLENAME"), QStringLiteral("ZAKUPY"));
        insertInto(table, values, true);
    }

    RADOTable &purchases = create(QStringLiteral("ZakupT"), shop::purchases);
    RADOTable &shops = create(QStringLiteral("SklepT"), shop::shops);
};
