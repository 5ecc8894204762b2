/*
 * Provides three small related tables with fixed rows on which the numbers and names in the tests
 * rest. The member initialisers create each table and its component, and then the constructor's
 * body fills them by plain SQL. A test opens the components it needs and may link contracts to
 * people.
 */
#pragma once

#include "tables/scratch_company.h"

#include <gmock/gmock.h>

namespace staff {

using tables::Type;

inline constexpr tables::Table departments = {
    .name = u"DZIAL",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwa"},
                {.name = u"X_IKraj", .type = Type::integer},
                {.name = u"Opis", .type = Type::memo}},
};

inline constexpr tables::Table people = {
    .name = u"OSOBA",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwisko"},
                {.name = u"X_IDzial", .type = Type::integer},
                {.name = u"X_ISzef", .type = Type::integer},
                {.name = u"X_P", .type = Type::integer}},
};

inline constexpr tables::Table contracts = {
    .name = u"UMOWA",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"X_IOsoba", .type = Type::integer},
                {.name = u"Numer"}},
};

} // namespace staff

// Three closed tables: departments, people with the name of their department, and their contracts, which a
// test links to the people in the way it needs.
class Staff : public ScratchCompany {
protected:
    Staff() {
        // Identities count from 1 in the order written: Nowak 1, Kowalski 2, Żak 3, kowal 4.
        // Contracts A1 and A2 belong to Nowak, B1 and B2 to Kowalski, and the other two have none.
        // Plain SQL raises no counter in REFS, so tests start from 0.
        run(QStringLiteral(
            "INSERT INTO DZIAL (Nazwa, X_IKraj, Opis) VALUES ('Kadry', 1, 'na piętrze'), ('Płace', 2, NULL) "
            "INSERT INTO OSOBA (Nazwisko, X_IDzial, X_ISzef) "
            "VALUES ('Nowak', 1, NULL), ('Kowalski', 2, 1), ('Żak', 1, 2), ('kowal', 2, 1) "
            "INSERT INTO UMOWA (X_IOsoba, Numer) VALUES (1, 'A1'), (1, 'A2'), (2, 'B1'), (2, 'B2')"));
    }

    bool goTo(int person) { return people.Locate(QStringLiteral("X_I"), person); }
    QString name() const { return people.FieldByName(u"Nazwisko").AsString(); }
    QString number() const { return contracts.FieldByName(u"Numer").AsString(); }
    // How many statements since the last call read from the table.
    qsizetype readsOf(const QString &table) {
        // Also empties the list for the next call. The blank after the name keeps longer table
        // names out, and a statement counts once however often it names the table.
        return std::exchange(statements, {}).filter(QStringLiteral("FROM %1 ").arg(table)).size();
    }

    // Must stand before people, whose field Dzial looks for the component DzialT while it is being
    // declared.
    RADOTable &departments = create(QStringLiteral("DzialT"), staff::departments);
    // Dzial is no column of OSOBA: X_IDzial is looked up in DzialT, so Nowak with 1 shows Kadry.
    RADOTable &people = create(QStringLiteral("OsobaT"), staff::people,
                               {{.name = u"Dzial", .lookup = u"X_IDzial -> DzialT.Nazwa"}});
    RADOTable &contracts = create(QStringLiteral("UmowaT"), staff::contracts);
};
