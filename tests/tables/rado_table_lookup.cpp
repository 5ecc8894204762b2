/*
 * Checks how lookup fields get their values. Where the server can answer, opening a table turns
 * them into sub-selects of its own statement; otherwise they stay with the dataset they look into.
 * The tests compare the values shown row by row, the field's Origin and FieldKind, and the
 * statements sent. The fixture can also fake the server's answer about permissions, to show what
 * becomes of columns and tables that may not be read.
 */
#include "support/fake_session.h"
#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

constexpr tables::Table countries = {
    .name = u"KRAJ",
    .database = tables::Database::common,
    .columns = {{.name = u"X_I", .type = tables::Type::identity}, {.name = u"Nazwa"}},
    .firstRows = {{{u"Nazwa", u"'Polska'"}}, {{u"Nazwa", u"'Czechy'"}}},
};

class Lookups : public Staff {
protected:
    // Number 0 stands for the whole table.
    void deny(const QString &table, int number, const QString &name) {
        mainDaneXDenySelect = true;
        // Only the question about permissions on the given table gets the made-up row; an empty
        // list means there is no own answer to give.
        ownAnswer = [=](const QString &sql, std::span<ado::Parameter> values) -> std::vector<ado::Result> {
            if (!sql.contains(u"sys.database_permissions") || values[0].value != table)
                return {};
            return {rowsOf({column(u"minor_id", ado::Type::Int), column(u"name", ado::Type::NVarChar)},
                           {{number, name}})};
        };
    }
};

} // namespace

TEST_F(Lookups, AreReadByTheTablesOwnStatement) {
    int prepared = 0;
    // The flag adds 1 when the handler runs for a lookup being prepared. That must happen once,
    // without the departments staying open.
    departments.BeforeOpen = [&](TDataSet &) { prepared += departments.ParsingLookups; };
    statements.clear();
    EXPECT_EQ(shown(people, u"Dzial"), u"Kadry,Płace,Kadry,Płace"_s);
    EXPECT_EQ(people.FieldByName(u"Dzial").Origin,
              u"select top 1 [Nazwa] from DZIAL with (nolock) where [X_I]=OSOBA.[X_IDzial]"_s);
    // One statement brings the names for all rows, instead of one for each person.
    EXPECT_EQ(statements.filter(u"[Nazwa]"_s).size(), 1);
    EXPECT_EQ(prepared, 1);
    EXPECT_FALSE(departments.Active());
}

TEST_F(Lookups, ReachThroughOtherLookupsDatabasesAndTheSameTable) {
    create(u"KrajT"_s, countries);
    // The fields build on one another: Kraj needs IKraj, and T looks into itself. For row 3 the
    // superior is Kowalski, whose superior is Nowak, so SzefSzefa shows Nowak there and nowhere
    // else.
    RADOTable &table =
        declare(u"T"_s, staff::people,
                {{.name = u"IKraj", .type = Type::integer, .lookup = u"X_IDzial -> DzialT.X_IKraj"},
                 {.name = u"Kraj", .lookup = u"IKraj -> KrajT.Nazwa"},
                 {.name = u"Opis", .size = 5, .lookup = u"X_IDzial -> DzialT.Opis"},
                 {.name = u"Szef", .lookup = u"X_ISzef -> T.Nazwisko"},
                 {.name = u"KrajSzefa", .lookup = u"X_ISzef -> T.Kraj"},
                 {.name = u"SzefSzefa", .lookup = u"X_ISzef -> T.Szef"},
                 {.name = u"IDzialSzefa", .type = Type::integer, .lookup = u"X_ISzef -> T.X_IDzial"},
                 {.name = u"DzialSzefa", .lookup = u"IDzialSzefa -> DzialT.Nazwa"}});
    const std::pair<QStringView, QString> expected[] = {
        {u"Kraj", u"Polska,Czechy,Polska,Czechy"_s},
        {u"Opis", u"na pi,,na pi,"_s},
        {u"Szef", u",Nowak,Kowalski,Nowak"_s},
        {u"KrajSzefa", u",Polska,Czechy,Polska"_s},
        {u"SzefSzefa", u",,Nowak,"_s},
        {u"DzialSzefa", u",Kadry,Płace,Kadry"_s},
    };
    // The first open changes the fields from Lookup to Data, so the second one starts from another
    // state and must give the same values.
    for (int open = 1; open <= 2; ++open, table.Close())
        for (const auto &[field, values] : expected) {
            EXPECT_EQ(shown(table, field), values) << field.toString().toStdString() << ", open " << open;
            EXPECT_EQ(table.FieldByName(field).FieldKind, TFieldKind::Data);
        }
}

TEST_F(Lookups, TwoClosedTablesMayLookAtEachOther) {
    TField &first = departments.AddField(TFieldType::String, u"Osoba"_s, 20);
    first.FieldKind = TFieldKind::Lookup;
    first.LookupDataSet = &people;
    first.KeyFields = first.LookupKeyFields = u"X_I"_s;
    first.LookupResultField = u"Nazwisko"_s;
    // Both ways of reading are tried, and both tables are closed after each round, so that neither
    // can rely on the other being open.
    for (const bool bySubSelect : {false, true}) {
        mainFastLookup = bySubSelect;
        EXPECT_EQ(shown(people, u"Dzial"), u"Kadry,Płace,Kadry,Płace"_s);
        EXPECT_EQ(shown(departments, u"Osoba"), u"Nowak,Kowalski"_s);
        people.Close();
        departments.Close();
    }
}

TEST_F(Lookups, StayWithTheDatasetWhereTheServerCannotAnswer) {
    // A calculated field exists only in the dataset, so the server has no column to select and the
    // lookup cannot become a sub-select.
    departments.AddField(TFieldType::String, u"Skrot"_s, 5).FieldKind = TFieldKind::Calculated;
    departments.OnCalcFields = [](TDataSet &row) {
        row.FieldByName(u"Skrot").SetAsString(row.FieldByName(u"Nazwa").AsString().left(2));
    };
    people.FieldByName(u"Dzial").LookupResultField = u"Skrot"_s;
    EXPECT_EQ(shown(people, u"Dzial"), u"Ka,Pł,Ka,Pł"_s);

    // KRAJ lies in the common database and DZIAL does not, so this lookup keeps its kind.
    RADOTable &commonTable =
        create(u"KrajT"_s, countries, {{.name = u"Dzial", .lookup = u"X_I -> DzialT.Nazwa"}});
    EXPECT_EQ(shown(commonTable, u"Dzial"), u"Kadry,Płace"_s);
    EXPECT_EQ(commonTable.FieldByName(u"Dzial").FieldKind, TFieldKind::Lookup);

    run(u"UPDATE DZIAL SET Nazwa='Zbyt'"_s);
    run(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s, true);
    // The looked-up names must be read anew too, or the old ones would still be shown.
    commonTable._Requery(true, false, false);
    EXPECT_EQ(shown(commonTable, u"Dzial"), u"Zbyt,Zbyt"_s);
}

TEST_F(Lookups, AModulesOwnSubSelectStays) {
    TField &field = people.FieldByName(u"Dzial");
    field.FieldKind = TFieldKind::Data;
    // The condition names a fixed row, so Płace everywhere proves that the statement was used as
    // given.
    field.Origin = u"select top 1 A.[Nazwa] from DZIAL A where A.[X_I]=2"_s;
    EXPECT_EQ(shown(people, u"Dzial"), u"Płace,Płace,Płace,Płace"_s);
}

TEST_F(Lookups, ADeniedColumnAndWhatDependsOnItReadAsNull) {
    // The column is written in lower case here, and its dependence on X_IDzial must be noticed all
    // the same.
    people.AddField(TFieldType::Integer, u"Dalej"_s).Origin = u"[x_idzial]+1"_s;
    deny(u"OSOBA"_s, 3, u"X_IDzial"_s);
    for (const QString &field : {u"X_IDzial"_s, u"Dzial"_s, u"Dalej"_s})
        EXPECT_EQ(shown(people, field), u",,,"_s);
    EXPECT_EQ(name(), u"kowal"_s);

    // Without the made-up answer a reopen finds the column readable again, and Dalej is the
    // department plus one.
    ownAnswer = {};
    people.ForceReopen();
    EXPECT_EQ(shown(people, u"Dalej"), u"2,3,2,3"_s);
}

TEST_F(Lookups, ADeniedTableOpensEmptyAndIsNeverAsked) {
    // Number 0 denies the whole table, so opening, requerying, counting and looking up must manage
    // without a statement that reads it.
    deny(u"DZIAL"_s, 0, {});
    statements.clear();
    departments.Open();
    departments.Requery();
    EXPECT_TRUE(departments.PermissionDeny() && departments.NoRecords());
    EXPECT_EQ(departments.P_RecordCount(), 0);
    departments.Close();
    EXPECT_EQ(shown(people, u"Dzial"), u",,,"_s);
    EXPECT_THAT(statements.filter(u"from DZIAL"_s, Qt::CaseInsensitive), testing::IsEmpty());
}
