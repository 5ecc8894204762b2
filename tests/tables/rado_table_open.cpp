/*
 * Checks what opening an RADOTable does: which SELECT it writes from fields, filters, grouping and
 * order, which rows come back, and what follows, such as window messages, renumbered order values
 * and column rights. The tests take a table of the Staff fixture or declare their own, set filters
 * or globals, open it and compare the text or the rows. The text grows in stages, from LPQuery
 * over LRQuery to SQL(). A changed setting takes part in the next open, hence the Close calls
 * between the checks.
 */
#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// The order of the fields is kept and repeats aren't merged, so one comparison shows a misplaced
// field as well as one that was added twice.
QString fieldNames(const RADOTable &table) {
    QStringList names;
    for (const TField *field : table.Fields())
        names += field->FieldName;
    return names.join(u' ');
}

// Section -1 is what follows the last WITH (NOLOCK), leading space included, so earlier hints in
// the text don't matter. A text without the hint comes back whole.
QString conditionOf(const QString &select) { return select.section(u"WITH (NOLOCK)"_s, -1); }

constexpr tables::Table ordered = {
    .name = u"ETAP",
    .columns = {{.name = u"X_I", .type = tables::Type::identity},
                {.name = u"X_J", .type = tables::Type::integer}},
};

} // namespace

using Opening = Staff;

TEST_F(Opening, WritesTheSelectFromFieldsAndFilters) {
    RADOTable &table = declare(u"T"_s, staff::contracts,
                               {{.name = u"C", .type = Type::integer, .origin = u"[X_IOsoba]+<USERIDE>"},
                                {.name = u"D", .calculated = true}});
    // The expected text holds the condition set here, so the SELECT has to be written after this
    // handler has run.
    table.BeforeOpen = [&](TDataSet &) { table.PFilter = u"[X_IOsoba]=2"_s; };
    table.RFilter = u"@I>0"_s;
    table.CFilter = u"Numer<>'a@b'"_s;
    table.Open();
    // <USERIDE> becomes 3, and the calculated D gets no column because the server can't supply it.
    // Both rows left by the filter belong to person 2, so C is 2+3=5 in each.
    EXPECT_EQ(table.LPQuery, u"SELECT [X_I], [X_IOsoba], [Numer], ([X_IOsoba]+3) AS [C], [X_F6], [X_F7], "
                             u"[X_F6DataCzas], [X_F7DataCzas], ((0)) AS [Lp] FROM UMOWA WITH (NOLOCK) "
                             u"WHERE ([X_IOsoba]=2)"_s);
    EXPECT_EQ(table.LRQuery, table.LPQuery + u" AND (X_I>0)"_s);
    EXPECT_EQ(table.SQL(), table.LRQuery + u" AND (Numer<>'a@b')"_s);
    EXPECT_EQ(shown(table, u"C"), u"5,5"_s);
    EXPECT_EQ(table.FieldByName(u"X_I").DisplayLabel(), u"Ide"_s);
    EXPECT_EQ(table.FieldByName(u"X_IOsoba").DisplayLabel(), u"@IOsoba"_s);
}

TEST_F(Opening, AddsItsOwnFieldsOnceAndNotToLookupTables) {
    contracts.Open();
    const TField *stamp = contracts.FindField(u"X_F7");
    contracts.Close();
    contracts.Open();
    EXPECT_EQ(fieldNames(contracts), u"X_I X_IOsoba Numer Lp X_F6 X_F7 X_F6DataCzas X_F7DataCzas"_s);
    // The same pointer means that the field outlived Close and was found again, not made a second
    // time.
    EXPECT_EQ(contracts.FindField(u"X_F7"), stamp);

    RADOTable &lookup = declare(u"LkUmowaT"_s, staff::contracts);
    lookup.Open();
    EXPECT_EQ(fieldNames(lookup), u"X_I X_IOsoba Numer"_s);
    lookup.Close();
    // With no fields left there are no columns to list, so the text falls back to an asterisk.
    lookup.ClearFields();
    lookup.Open();
    EXPECT_EQ(lookup.SQL(), u"SELECT * FROM UMOWA WITH (NOLOCK)"_s);
}

TEST_F(Opening, ShowsTheRowsOfTheEmployerAndOfNone) {
    run(u"CREATE TABLE PRACODAWCY (X_I int, Pracodawca varchar(20)) ALTER TABLE UMOWA ADD X_IPCD int"_s);
    // The four contracts get the employers 0, 5, 10 and 15. With employer 5 chosen, the first two
    // remain: one without an employer, whose name is empty, and one of Huta.
    run(u"INSERT INTO PRACODAWCY VALUES (5, 'Huta') UPDATE UMOWA SET X_IPCD=(X_I-1)*5"_s);
    RADOTable &employers = declare(
        u"PcdT"_s, {.name = u"PRACODAWCY", .columns = {identity, {.name = u"Pracodawca"}}, .stamps = false});
    employers._OutTableName = u"PRACODAWCY"_s;
    mainPracAsFirm = true;
    mainPcdIde = 5;
    EXPECT_EQ(shown(contracts, u"Firma_pracodawca"), u",Huta"_s);
    EXPECT_EQ(conditionOf(contracts.LQuery), u" WHERE ([X_IPCD]=5 OR [X_IPCD]=0)"_s);
    // The count isn't narrowed by the employer: it is 4 although two rows are shown.
    EXPECT_EQ(contracts.R_RecordCount(), 4);

    // Without X_I the caller's filter stays out of the text, and so doesn't begin its condition.
    RADOTable &keyless =
        declare(u"NumeryT"_s, {.name = u"UMOWA", .hasKey = false, .columns = {{.name = u"Numer"}}});
    keyless.CFilter = u"1=0"_s;
    EXPECT_EQ(shown(keyless, u"Numer"), u"A1,A2"_s);
}

TEST_F(Opening, StandsOnTheFirstRowOfItsOrder) {
    RADOTable &steps = create(u"EtapT"_s, ordered);
    run(u"INSERT INTO ETAP (X_J) VALUES (3), (1), (2)"_s);
    steps.IndexFieldNames = u"X_J"_s;
    steps.Open();
    EXPECT_TRUE(steps.Bof());
    EXPECT_EQ(steps.FieldByName(u"X_J").AsInteger(), 1);
}

// Persons 1 and 2 have the contracts A1, A2 and B1, B2, so max(Numer) gives A2 and B2. Ordering by
// the alias Ost works because the server sorts after it has grouped.
TEST_F(Opening, LetsTheServerGroupAndOrderAServerSideTable) {
    RADOTable &sums = declare(u"TmpSumyT"_s, {.name = u"UMOWA",
                                              .hasKey = false,
                                              .columns = {{.name = u"X_IOsoba", .type = Type::integer},
                                                          {.name = u"Ost", .origin = u"max(Numer)"}}});
    sums.CursorLocation = TCursorLocation::Server;
    sums.GroupFieldNames = u"X_IOsoba"_s;
    EXPECT_EQ(shown(sums, u"Ost"), u"A2,B2"_s);
    sums.Close();
    sums.IndexFieldNames = u"Ost DESC;X_IOsoba"_s;
    EXPECT_EQ(shown(sums, u"Ost"), u"B2,A2"_s);
    EXPECT_EQ(conditionOf(sums._LQuery), u" GROUP BY X_IOsoba ORDER BY [Ost] DESC,[X_IOsoba]"_s);
}

TEST_F(Opening, KeepsTheOldTextWithEventsOffAndTheOwnersTextWithoutATable) {
    contracts.Open();
    contracts.Close();
    // This filter would leave no rows. With events off it isn't worked into the text, so the four
    // rows of the earlier open come back.
    contracts.PFilter = u"1=0"_s;
    contracts.SetDisableEvents(true);
    EXPECT_EQ(shown(contracts, u"Numer"), u"A1,A2,B1,B2"_s);

    contracts.PFilter.clear();
    // Events are still off, yet RFilter has to take effect in both rounds. The empty filter in the
    // second round proves that the rights of the previous user don't linger in the text.
    for (const auto &[rights, rows] : {std::pair{u"[X_IOsoba]=1"_s, u"A1,A2"_s}, {u""_s, u"A1,A2,B1,B2"_s}}) {
        contracts.Close();
        contracts.RFilter = rights; // of the next user
        EXPECT_EQ(shown(contracts, u"Numer"), rows);
    }

    RADOTable &own = declare(u"OwnT"_s, {.hasKey = false, .columns = {{.name = u"Numer"}}});
    own.SetSQL(u"SELECT Numer FROM UMOWA WHERE X_I=:Ide AND :D_Dzien>'2020-01-01' AND Numer=:Numer"_s);
    // The parameters are numbered by their place in the text: Ide, D_Dzien, Numer. Contract 3 is
    // B1 and January 2 is later than the date compared with, so one row passes.
    own.InitializeParameters = [&](TDataSet &) {
        own.Parameters[0].Value = 3;
        own.Parameters[1].Value = encodeDate(2020, 1, 2);
        own.Parameters[2].Value = u"B1";
    };
    EXPECT_EQ(shown(own, u"Numer"), u"B1"_s);
}

TEST_F(Opening, TellsHandlersAndTheWindowInOrder) {
    ListWindow window(people);
    people.BeforeOpen = [&](TDataSet &) { window.messages.push_back(1); };
    people.AfterOpen = [&](TDataSet &) { window.messages.push_back(2); };
    // Called alone, this writes LQuery but doesn't open the table. It also runs the handler, so
    // its 1 must be taken out of the window's list before the real open is recorded.
    people._DoBeforeOpen();
    EXPECT_FALSE(people.Active() || people.LQuery.isEmpty());
    window.take();
    people.Open();
    EXPECT_THAT(window.take(), ElementsAre(1, 1072, 2, 1040, 1037));
}

TEST_F(Opening, ATableInMemoryNeedsNoServer) {
    statements.clear();
    contracts.MemoryOpen();
    EXPECT_TRUE(contracts.NoRecords());
    contracts.Insert();
    contracts.FieldByName(u"Numer").SetAsString(u"M1"_s);
    // The qualified call runs the Post of the base class, not one that the table may override.
    contracts.TDataSet::Post();
    EXPECT_FALSE(contracts.Reopen());
    // A requery has no server to read from, so the row entered above must survive it, as Locate
    // then shows.
    contracts.Requery();
    EXPECT_TRUE(contracts.Locate(u"Numer"_s, u"M1", {}, true));
    EXPECT_EQ(readsOf(u"UMOWA"_s), 0);
}

TEST_F(Opening, NumbersRowsWithoutAnOrderValueAndWarnsOfEqualOnes) {
    RADOTable &steps = create(u"EtapT"_s, ordered);
    steps._OutTableName = u"ETAPY"_s;
    run(u"INSERT INTO ETAP (X_J) VALUES (0), (1), (0)"_s);
    steps.RFilter = u"1=1"_s; // the user may not see all rows
    EXPECT_EQ(shown(steps, u"X_J"), u"0,1,0"_s);
    steps.Close();
    steps.RFilter.clear();
    steps.Open();
    // The stored values 0, 1, 0 become 1, 2, 3 along X_I once no rights filter hides rows. The
    // warning names the table by _OutTableName, ETAPY, not by ETAP.
    EXPECT_EQ(select(u"SELECT X_J FROM ETAP ORDER BY X_I"_s), u"1; 2; 3"_s);
    EXPECT_EQ(mainLastError, u"Niepoprawny indeks [X_J] w tabeli ETAPY (Ostrzeżenie)"_s);
    EXPECT_FALSE(steps.DisableEvents() || steps.ControlsDisabled() || steps.Eof());

    // The values become 17, 14 and 11. CheckJIndex closes the gaps but keeps the order, so 11
    // turns into 1 and 17 into 3, which reads 3, 2, 1 along X_I.
    run(u"UPDATE ETAP SET X_J=20-X_I*3"_s);
    steps.Requery();
    steps.CheckJIndex(u"X_J"_s);
    EXPECT_EQ(shown(steps, u"X_J"), u"1,2,3"_s);
    EXPECT_EQ(select(u"SELECT X_J FROM ETAP ORDER BY X_I"_s), u"3; 2; 1"_s);
}

TEST_F(Opening, ReadsTheColumnRightsOfTheUsersGroup) {
    // In FDRIGHTS the X_I_TABLE names the TBRIGHTS row and so the group. Of group 1, kind 2 hides
    // a column, kind 1 makes it read-only and kind 0 gives no entry. Brak is left out as well,
    // since the table has no such field.
    run(u"INSERT INTO RIGHTS (X_I) VALUES (1), (2) "
        u"INSERT INTO TBRIGHTS (X_I_WZOR, TABLENAME) VALUES (1, 'UMOWY ŁÓDŹ'), (2, 'UMOWY ŁÓDŹ') "
        u"INSERT INTO FDRIGHTS (X_I_TABLE, FIELDNAME, KIND) "
        u"VALUES (1, 'Numer', 2), (1, 'X_IOsoba', 1), (1, 'X_I', 0), (1, 'Brak', 2), (2, 'X_I', 2)"_s,
        true);
    // The rights are stored under the upper-case name, so the match must also fold the Polish
    // letters.
    contracts._OutTableName = u"Umowy Łódź"_s;
    mainFdRightsTables = {u"UMOWY ŁÓDŹ"_s};
    contracts.Open();
    QStringList rights;
    for (const ColumnRight &right : contracts.ColumnRights)
        rights += right.FieldName + (right.Hidden ? u" hidden"_s : u" read"_s);
    EXPECT_THAT(rights, testing::UnorderedElementsAre(u"Numer hidden"_s, u"X_IOsoba read"_s));

    contracts.Close();
    mainUserRights = 2;
    // The rights of the new group must be read even with events off, and must replace the two
    // entries of the old one.
    contracts.SetDisableEvents(true);
    contracts.Open();
    ASSERT_EQ(contracts.ColumnRights.size(), 1U);
    EXPECT_EQ(contracts.ColumnRights[0].FieldName, u"X_I"_s);
}
