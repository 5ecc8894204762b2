/*
 * Tries out rules that the data modules attach to their tables: calculated dates, described sick
 * notes, rounded times, a shown department name and filters that depend on the kind of server. The
 * fixture leaves one employed person behind. The tests then write rows through the tables or by
 * direct SQL, and read back what the fields or the database give. Direct SQL goes past an open
 * table, so those tests reopen it before they look. The test of prefixes uses no fixture.
 */
#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "legacy/data/sibling_prefixes.h"
#include "legacy/earlier.h"
#include "personnel/staff.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

class EarlierRules : public Earlier<Staff> {
protected:
    // The tests count on this single employment: the update of the dates has no WHERE, and the
    // sick note is selected from HISTORIA, one note for each of its rows.
    void SetUp() override {
        Staff::SetUp();
        hire();
        employ(day(2024, 2, 1));
    }
};

} // namespace

TEST_F(EarlierRules, ComputeTheDatesThatTheServerDoesNot) {
    const ModuleTable employments = PDM->ZatrT;
    employments->Close();
    // Without an origin and as calculated fields, both dates have to come from the module's rule
    // and not from the query. The table is closed while its fields change their kind.
    for (TField *date : {&employments[u"WOd"], &employments[u"WDo"]}) {
        date->Origin.clear();
        date->FieldKind = TFieldKind::Calculated;
    }
    employments->Open();
    // The expected period runs from the earlier start to the later end, and 0 stands for no date.
    // In the first case 15 January wins over 1 February, and the open end stays open although the
    // civil one is 31 March. Without dates of the employment, the civil ones hold.
    const struct {
        TDateTime from, to, civilFrom, civilTo, expectedFrom, expectedTo;
    } cases[] = {
        {day(2024, 2, 1), 0, day(2024, 1, 15), day(2024, 3, 31), day(2024, 1, 15), 0},
        {day(2024, 2, 1), day(2024, 6, 30), day(2024, 3, 1), day(2024, 3, 31), day(2024, 2, 1),
         day(2024, 6, 30)},
        {0, 0, day(2024, 3, 1), day(2024, 3, 31), day(2024, 3, 1), day(2024, 3, 31)},
        {day(2024, 2, 1), day(2024, 2, 9), 0, 0, day(2024, 2, 1), day(2024, 2, 9)},
        {0, 0, 0, 0, 0, 0},
    };
    const auto orNull = [](TDateTime date) { return date == 0 ? Variant() : Variant::dateTime(date); };
    for (const auto &row : cases) {
        ExecQuery(u"UPDATE HISTORIA SET Od=:Od, Do=:Do, ZOd=:ZOd, ZDo=:ZDo"_s,
                  {{u"Od"_s, orNull(row.from)},
                   {u"Do"_s, orNull(row.to)},
                   {u"ZOd"_s, orNull(row.civilFrom)},
                   {u"ZDo"_s, orNull(row.civilTo)}},
                  false, 60);
        // The open table would still show the dates of the case before.
        employments->ForceReopen();
        // The difference of the pointers is the index of the case that failed.
        EXPECT_EQ(employments[u"WOd"].Value(), orNull(row.expectedFrom)) << &row - cases;
        EXPECT_EQ(employments[u"WDo"].Value(), orNull(row.expectedTo)) << &row - cases;
    }
}

TEST_F(EarlierRules, DescribeSickNotes) {
    ExecQuery(u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, SERIA, NR, OKRES_OD, OKRES_DO) "
              u"SELECT 1, X_I, 'ZA', '123', '2024-03-01', '2024-03-01' FROM HISTORIA"_s,
              false, 60);
    ZDM->TmpKartZasT->Reopen();
    ZDM->TmpKartZasT->Requery();
    EXPECT_EQ(ZDM->TmpKartZasT[u"OPIS"].AsString(), u"ZA 123 od:01-03-2024 do:01-03-2024"_s);
    // Both ends count, so a note from 1 March to 1 March covers one day.
    EXPECT_EQ(ZDM->TmpKartZasT[u"IL_DNI_ZWOL"].AsInteger(), 1);
}

TEST_F(EarlierRules, RoundNotedTimesToMinutes) {
    const ModuleTable notes = dtmTabele->tblKPInfo;
    // Half a minute goes up, so 07:59:30 becomes 08:00, while 16:00:29.9 falls back to 16:00. GDWY
    // is not given and leaves nothing after the last bar.
    add(*notes, {{u"X_I_KARTY", 1},
                 {u"GWE", encodeTime(7, 59, 30)},
                 {u"GWY", encodeTime(16, 0, 29, 900)},
                 {u"GDWE", encodeTime(12, 15, 0)}});
    EXPECT_EQ(stored(u"SELECT CONVERT(varchar(8), GWE, 108), CONVERT(varchar(8), GWY, 108), "
                     u"CONVERT(varchar(8), GDWE, 108), GDWY FROM KPINFO"_s),
              QStringList(u"08:00:00|16:00:00|12:15:00|"_s));
}

TEST_F(EarlierRules, NameTheMissingDepartmentOfPlannedEmployees) {
    const ModuleTable employees = BDM->GrafikPPracT;
    add(*BDM->GrafikPPlanyT, {{u"Nazwa", u"Maj"_s}});
    employees->Reopen();
    // Without a row the text is empty; the placeholder appears only once there is a row that names
    // no department.
    EXPECT_EQ(employees[u"Dzial"].DisplayText(), QString());
    const int department = add(*PDM->DzialT, {{u"Nazwa", u"Kadry"_s}});
    add(*employees, {{u"X_I_Pracownik", PDM->PracownikT[u"X_I"].AsInteger()}});
    EXPECT_EQ(employees[u"Dzial"].DisplayText(), u"<Nieokreślony>"_s);
    change(*employees, {{u"X_IDzial", department}});
    EXPECT_EQ(employees[u"Dzial"].DisplayText(), u"Kadry"_s);
}

TEST_F(EarlierRules, FilterAsTheKindOfServerWantsIt) {
    // BeforeOpen is called directly, so the filter is composed for a kind of server that is not
    // connected. The kind returns to its old value as the lambda ends.
    const auto filterOn = [](int kind, RADOTable &table) {
        const QScopedValueRollback connected(MainVar::mainDatabaseKind, kind);
        table.BeforeOpen(table);
        return table.PFilter;
    };
    constexpr int sqlServer = 1, db2 = 2, oracle = 3;
    // Two of the kinds limit the rows by date; DB2 gets the filter without both date conditions.
    const QString withDates = u"([X_U_Z]=:UZ) AND ([DATA]<=:DataDo) AND ([DATA]>=:DataOd) AND ([BZ]=0)"_s;
    EXPECT_EQ(filterOn(db2, *ZDM->PozBoT1), u"([X_U_Z]=:UZ) AND ([BZ]=0)"_s);
    EXPECT_EQ(filterOn(oracle, *ZDM->PozBoT1), withDates);
    EXPECT_EQ(filterOn(sqlServer, *ZDM->PozBoT1), withDates);
    EXPECT_EQ(filterOn(db2, *PDM->ZatrT), u"[AktZatrudnienie]<>0"_s);
    EXPECT_EQ(filterOn(sqlServer, *PDM->ZatrT), u"[AktZatrudnienie]=1"_s);
}

TEST(SiblingPrefixes, BelongToProgramsByTheirExactNames) {
    EXPECT_EQ(GetSqlPrefix(u"FK"_s), u"ZIZ_"_s);
    EXPECT_EQ(GetSqlPrefix(u"fk"_s), QString());
}
