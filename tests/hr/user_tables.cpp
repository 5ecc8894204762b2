#include "hr/general_module.h"
#include "main/data.h"
#include "main/r_data.h"
#include "personnel/staff.h"
#include "tables/record_masters.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

enum Kind { dictionary, basicData, employmentData, workSettlement, detailOfTable, mainWindow };

// A table appears at the next connection to a firm.
class UsersTables : public Staff {
protected:
    static void define(const QString &name, const QString &databaseName, Kind kind, Values more = {}) {
        RADOTable &definitions = *DM->UserTablesT;
        definitions.Reopen();
        definitions.Insert();
        definitions[u"NAME"].SetAsString(name);
        definitions[u"TABLENAME"].SetAsString(databaseName);
        definitions[u"KIND"].SetAsInteger(kind);
        for (const auto &[column, value] : more)
            definitions.FieldByName(column).SetValue(value);
        definitions.Post();
    }
    static void connectAgain() {
        ASSERT_TRUE(RApi::ConnectDaneX(1)) << mainLastError.toStdString();
        ASSERT_NE(RApi::OpenTable(u"PRACOWNICY"_s, false), 0) << mainLastError.toStdString();
    }
    static RADOTable &opened(const QString &outwardName) {
        EXPECT_NE(RApi::OpenTable(outwardName, false), 0) << mainLastError.toStdString();
        return *RADOTable::FindTableByName(outwardName);
    }
    static QString columnsOf(const QString &databaseName) {
        return stored(
                   u"SELECT name FROM syscolumns WHERE id=OBJECT_ID('%1') AND name NOT LIKE 'X\\_F%' ESCAPE "
                   u"'\\' ORDER BY colid"_s.arg(databaseName))
            .join(u' ');
    }
};

TEST_F(UsersTables, KindsDecideOnWhatATableHangs) {
    define(u"Oprawki"_s, u"OPRAWKI"_s, dictionary, {{u"ORDER", u"[X_P];[X_I] DESC"}});
    define(u"Okulary"_s, u"OKULARY"_s, basicData, {{u"ORDER", u"[X_P]"}});
    define(u"Szafki"_s, u"SZAFKI"_s, employmentData);
    define(u"Nadgodziny"_s, u"NADGODZ"_s, workSettlement, {{u"AUTO", true}});
    connectAgain();
    EXPECT_EQ(columnsOf(u"OPRAWKI"_s), u"X_I X_P"_s);
    EXPECT_EQ(columnsOf(u"OKULARY"_s), u"X_I X_P X_IPracownik"_s);
    EXPECT_EQ(columnsOf(u"SZAFKI"_s), u"X_I X_P X_IPracownik"_s);
    EXPECT_EQ(columnsOf(u"NADGODZ"_s), u"X_I X_P X_IZatrudnienie"_s);
    EXPECT_EQ(opened(u"OPRAWKI"_s).Sort(), u"X_P, X_I DESC"_s);
    EXPECT_EQ(opened(u"Okulary"_s).Sort(), u"X_IPracownik, X_P"_s);

    const int nowak = hire();
    const int glasses = add(opened(u"OKULARY"_s), {}), overtime = add(opened(u"NADGODZINY"_s), {});
    EXPECT_GT(overtime, 0);
    hire(u"Kot");
    EXPECT_EQ(opened(u"OKULARY"_s).RecordCount() + opened(u"NADGODZINY"_s).RecordCount(), 0);
    PDM->PracownikT->Locate(u"X_I"_s, nowak);
    EXPECT_EQ(opened(u"OKULARY"_s)[u"X_I"].AsInteger(), glasses);
    EXPECT_EQ(opened(u"NADGODZINY"_s)[u"X_I"].AsInteger(), overtime);
}

TEST_F(UsersTables, ADetailFindsItsMasterWhereverThatIsDefined) {
    define(u"Badania okularów"_s, u"BADOKUL"_s, detailOfTable, {{u"MASTERTABLE", u"okulary"}});
    define(u"Okulary"_s, u"OKULARY"_s, basicData);
    define(u"Zabawki"_s, u"ZABAWKI"_s, detailOfTable, {{u"MASTERTABLE", u"Członkowie rodziny"}});
    define(u"Sieroty"_s, u"SIEROTY"_s, detailOfTable, {{u"MASTERTABLE", u"Nieznana"}});
    define(u"Koło"_s, u"KOLO"_s, detailOfTable, {{u"MASTERTABLE", u"Koło"}});
    connectAgain();
    hire();
    const Values child = {{u"Imie", u"Ola"}, {u"Nazwisko", u"Nowak"}};
    for (const auto &[master, values, detail] : {std::tuple{u"OKULARY"_s, Values(), u"BADANIA OKULARÓW"_s},
                                                 {u"CZŁONKOWIE RODZINY"_s, child, u"ZABAWKI"_s}}) {
        SCOPED_TRACE(detail.toStdString());
        const int first = add(opened(master), values);
        const int row = add(opened(detail), {});
        EXPECT_EQ(opened(detail)[u"X_IMaster"].AsInteger(), first);
        add(opened(master), values);
        EXPECT_EQ(opened(detail).RecordCount(), 0);
        opened(master).Locate(u"X_I"_s, first);
        EXPECT_EQ(opened(detail)[u"X_I"].AsInteger(), row);
    }
    EXPECT_EQ(opened(u"SIEROTY"_s).RecordCount() + opened(u"KOŁO"_s).RecordCount(), 0);
}

// Such a master has one row for each employee, known by his key.
TEST_F(UsersTables, ADetailFollowsAMasterWithAnotherKey) {
    define(u"Języki"_s, u"JEZYKI"_s, detailOfTable, {{u"MASTERTABLE", u"Dane personalne"}});
    connectAgain();
    const int nowak = hire();
    opened(u"DANE PERSONALNE"_s);
    const int language = add(opened(u"JĘZYKI"_s), {});
    EXPECT_EQ(opened(u"JĘZYKI"_s)[u"X_IMaster"].AsInteger(), nowak);
    hire(u"Kot");
    EXPECT_EQ(opened(u"JĘZYKI"_s).RecordCount(), 0);
    EXPECT_TRUE(atRecord(opened(u"JĘZYKI"_s), language, [] {}));
    EXPECT_EQ(PDM->PracownikT[u"X_I"].AsInteger(), nowak);
}

TEST_F(UsersTables, ADefinitionThatExistsRenewsItsFilterAndCompletesTheDatabase) {
    define(u"Okulary"_s, u"OKULARY"_s, dictionary, {{u"PFILTER", u"[X_P]=1"}});
    connectAgain();
    const auto components = [] {
        return std::ranges::count(tablesOfAllModules(), u"OKULARY"_s, &RADOTable::_OutTableName);
    };
    RADOTable &table = opened(u"OKULARY"_s);
    ExecQuery(u"INSERT INTO OKULARY (X_P) VALUES (1), (2), (2)"_s, false, 60);
    table.ForceReopen();
    EXPECT_EQ(table.RecordCount(), 1);

    change(*DM->UserTablesT, {{u"PFILTER", u"[X_P]={FIRMY.X_I}+1"}});
    connectAgain();
    EXPECT_EQ(opened(u"OKULARY"_s).RecordCount(), 2);
    ExecQuery(u"DROP TABLE OKULARY"_s, false, 60); // as in a firm that was added later
    connectAgain();
    EXPECT_EQ(opened(u"OKULARY"_s).RecordCount(), 0);
    EXPECT_EQ(components(), 1);

    change(*DM->UserTablesT, {{u"TABLENAME", u"OKULARY2"}});
    connectAgain();
    EXPECT_EQ(opened(u"OKULARY"_s).TableName, u"OKULARY2"_s);
    EXPECT_EQ(components(), 1);
}

// Also while its details stand before it in the list.
TEST_F(UsersTables, AMasterThatIsDefinedAnewKeepsItsDetails) {
    define(u"Przeglądy"_s, u"PRZEGLADY"_s, detailOfTable, {{u"MASTERTABLE", u"Szafki"}});
    define(u"Szafki"_s, u"SZAFKI"_s, dictionary);
    connectAgain();
    for (const Values &changed : {Values{{u"TABLENAME", u"SZAFKI2"}}, {{u"KIND", int(basicData)}}}) {
        opened(u"SZAFKI"_s).Empty(); // with rows it would have to stay as it is
        change(*DM->UserTablesT, changed);
        connectAgain();
        hire();
        const int locker = add(opened(u"SZAFKI"_s), {});
        add(opened(u"PRZEGLĄDY"_s), {});
        EXPECT_EQ(opened(u"PRZEGLĄDY"_s)[u"X_IMaster"].AsInteger(), locker);
    }
    EXPECT_EQ(opened(u"SZAFKI"_s)[u"X_IPracownik"].AsInteger(), PDM->PracownikT[u"X_I"].AsInteger());
}

TEST_F(UsersTables, AnyNameServesButThatOfARegister) {
    define(u"Plan"_s, u"PLAN"_s, dictionary, {{u"AUTO", true}});
    define(u"Bardzo długa nazwa tabeli"_s, u"BARDZO_DLUGA_NAZWA_TABELI_1234"_s, dictionary, {{u"BIN", true}});
    define(u"Kursy nasze"_s, u"KURSY_NASZE"_s, dictionary);
    EXPECT_EQ(refusalOf([&] {
                  change(*DM->UserTablesT, {{u"NAME", u"Kursy"}});
              }),
              u"Nazwa musi być unikalna (Kursy)"_s);
    ExecQuery(u"UPDATE USERTABLES SET NAME='Kursy' WHERE TABLENAME='KURSY_NASZE'"_s, true,
              60); // an older row
    connectAgain();
    for (const QString &name : {u"PLAN"_s, u"BARDZO DŁUGA NAZWA TABELI"_s}) {
        SCOPED_TRACE(name.toStdString());
        RADOTable &table = opened(name);
        const int first = add(table, {});
        add(table, {});
        change(table, {{u"X_P", 5}});
        table.SelectAllRecords();
        table.SetIntegerField(u"X_P"_s, 6);
        EXPECT_EQ(table.GetLookup(u"X_P"_s, 6, u"X_I"_s).toInt(), first + 1);
        table.Delete();
        table._Requery(true, true, true);
        EXPECT_EQ(table[u"X_I"].AsInteger(), first);
    }
    EXPECT_NE(RADOTable::FindTableByName(u"KURSY"_s)->TableName, u"KURSY_NASZE"_s);
}

TEST_F(UsersTables, AReadOnlyTableTakesNoRow) {
    define(u"Okulary"_s, u"OKULARY"_s, dictionary, {{u"READONLY", true}});
    connectAgain();
    ExecQuery(u"INSERT INTO OKULARY (X_P) VALUES (1)"_s, false, 60);
    RADOTable &table = opened(u"OKULARY"_s);
    EXPECT_NE(refusalOf([&] { add(table, {}); }), u""_s);
    EXPECT_NE(refusalOf([&] { change(table, {{u"X_P", 2}}); }), u""_s);
}

} // namespace
