// Databases of older versions, whose tables are brought up to date at their first opening.

#include "hr/administration_module.h"
#include "legacy/earlier.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "personnel/staff.h"
#include "tables/description/create_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class OlderDatabase : public Earlier<Staff> {
protected:
    static void run(const QString &statement, bool common = false) { ExecQuery(statement, common, 60); }
    // As a program of a newer version does.
    static QString openAnew(RADOTable &table) {
        // The table has to be closed for its upkeep to run again at Open, and with its recorded
        // version deleted it no longer passes for up to date. The result is the text of the
        // refusal, empty when the table opened.
        table.Close();
        table.DeleteVer();
        return refusalOf([&] { table.Open(); });
    }
    // Leaves the table closed. It returns void because ASSERT_TRUE needs that; a failed drop ends
    // only this function, and the calling test goes on.
    static void takeAway(RADOTable &table, std::initializer_list<QStringView> columns) {
        table.Close();
        for (const QStringView column : columns)
            ASSERT_TRUE(table.DropField(column.toString(), true)) << column.toString().toStdString();
    }
};

} // namespace

TEST_F(OlderDatabase, IsBroughtUpToDateWithoutAnError) {
    for (RADOTable *table : tablesOfAllModules()) {
        // A component without a table name has nothing in the database to bring up to date.
        if (table->TableName.isEmpty())
            continue;
        EXPECT_EQ(openAnew(*table), QString()) << table->Name.toStdString();
    }
}

TEST_F(OlderDatabase, GetsColumnsFilledFromOlderOnes) {
    hire();
    run(u"INSERT INTO UMDZIELO (X_I, Pracownik_wlasny) VALUES (1, 1)"_s);
    // One row points to the hired employee and the next to number 0, which is nobody. The
    // employee's X_JDzial becomes 7 below, so the opening has to fill the rows with 7 and 0.
    run(u"INSERT INTO KARTSZK (X_IPracownika) SELECT X_I FROM PRACOWNK"_s);
    run(u"INSERT INTO KARTSZK (X_IPracownika) VALUES (0)"_s);
    run(u"UPDATE PRACOWNK SET X_JDzial=7"_s);
    // These two make the table differ in other ways than a missing column: X_UC is a column too
    // many and has to go, and Numer, cut to 10 characters, has to grow back to 30.
    run(u"ALTER TABLE UMDZIELO ADD X_UC int"_s);
    run(u"ALTER TABLE UMDZIELO ALTER COLUMN Numer varchar(10)"_s);
    takeAway(*PDM->UmDzieloT, {u"Do_podst_chor", u"FEP"});
    takeAway(*BDM->DoNaliczT, {u"X_ISkl41", u"Skl50"});
    takeAway(*DM->BankT, {u"Swift"});
    for (RADOTable *table : {&*PDM->UmDzieloT, &*BDM->KartSzkolenLockT, &*BDM->DoNaliczT, &*DM->BankT})
        EXPECT_EQ(openAnew(*table), QString());
    // The only row was stored with Pracownik_wlasny at 1 and without the two columns, so both
    // values come from the upkeep.
    EXPECT_THAT(stored(u"SELECT Do_podst_chor, FEP FROM UMDZIELO"_s), ElementsAre(u"1|0"_s));
    EXPECT_THAT(stored(u"SELECT X_JDzial, X_JZespol FROM KARTSZK"_s), ElementsAre(u"7|0"_s, u"0|0"_s));
    EXPECT_FALSE(PDM->UmDzieloT->FieldExists(u"X_UC"_s, false));
    EXPECT_EQ(PDM->UmDzieloT->FieldLength(u"Numer"_s), 30);
}

TEST_F(OlderDatabase, IsCompletedByWhicheverComponentOpensFirst) {
    run(u"INSERT INTO UMPRACA (X_IPracownik) VALUES (1)"_s);
    run(u"INSERT INTO HISTORIA (X_IPracownik, PodPor) VALUES (1, 1)"_s);
    // The columns are dropped through one component and the table is then opened through another
    // one on the same table. If only the first component knew how to complete it, the SELECTs
    // below would fail on missing columns.
    takeAway(*PDM->UmPracaT, {u"Signed", u"Telepraca"});
    takeAway(*PDM->ZatrT, {u"PodPorZ", u"KwotaWolna"});
    for (RADOTable *table : {&*PDM->UmPracaHisT, &*PDM->HistoriaT})
        EXPECT_EQ(openAnew(*table), QString()) << table->Name.toStdString();
    EXPECT_THAT(stored(u"SELECT Signed, Telepraca FROM UMPRACA"_s), ElementsAre(u"1|0"_s));
    EXPECT_THAT(stored(u"SELECT PodPorZ FROM HISTORIA"_s), ElementsAre(u"1"_s));
}

TEST_F(OlderDatabase, KeepsTheKeysOfAssessmentsThatTheServerNumbered) {
    run(u"DROP TABLE OCENA"_s);
    std::vector<tables::Field> columns = tables::columnsOf(*tables::findTable(u"OCENA"));
    // Starts from the present description of the table and changes only its first column, so that
    // the server hands out the keys.
    columns.front().type = tables::Type::identity;
    run(SqlDialect().createTable(u"OCENA"_s, tables::definitions(columns)).front());
    run(u"INSERT INTO OCENA (X_IPracownika) VALUES (1), (1), (1)"_s);
    // The server gave the keys 1, 2 and 3. The gap at 2 tells kept keys from renumbered ones,
    // which would read 1 and 2.
    run(u"DELETE FROM OCENA WHERE X_I=2"_s);
    EXPECT_EQ(openAnew(*BDM->OcenaT), QString());
    // SQL Server refuses an explicit value for an identity column, so this succeeds only if the
    // upkeep has turned X_I into a plain one.
    run(u"INSERT INTO OCENA (X_I, X_IPracownika) VALUES (8, 2)"_s);
    EXPECT_THROW(run(u"INSERT INTO OCENA (X_I) VALUES (3)"_s), DatabaseError) << "it is the key";
    EXPECT_THAT(stored(u"SELECT X_I, X_IPracownika FROM OCENA ORDER BY X_I"_s),
                ElementsAre(u"1|1"_s, u"3|1"_s, u"8|2"_s));
    // No helper column may stay behind in the rebuilt table.
    EXPECT_FALSE(BDM->OcenaT->FieldExists(u"TmpX_I"_s, false));
}

TEST_F(OlderDatabase, TakesOverTheAlertsOfTheCommonOne) {
    // Closed before its table is dropped. From here the alerts exist only in the common database,
    // and the opening has to create the firm's table and bring them over.
    MmDM->PracAlertsT->Close();
    run(u"DROP TABLE PRACALERTS"_s);
    run(u"CREATE TABLE PRACALERTS (X_I int IDENTITY(1,1) PRIMARY KEY, KOMUNIKAT varchar(255))"_s, true);
    run(u"INSERT INTO PRACALERTS (KOMUNIKAT) VALUES ('Badania'), ('Urlop')"_s, true);
    // Leaves 'Urlop' with key 2, so a copy that numbered the rows afresh would show 1. AKTYWNY is
    // missing from the old table and has to arrive as 1.
    run(u"DELETE FROM PRACALERTS WHERE X_I=1"_s, true);
    EXPECT_EQ(openAnew(*MmDM->PracAlertsT), QString());
    EXPECT_THAT(stored(u"SELECT X_I, KOMUNIKAT, AKTYWNY FROM PRACALERTS"_s), ElementsAre(u"2|Urlop|1"_s));
}

TEST_F(OlderDatabase, GetsTheRowsOfEveryWorkCardWhereTheFirmReadsThem) {
    RADOTable &table = *dtmTabele->tblParKartyPracy;
    // The flag picks the database: true reads the common table, false the one of the connected
    // firm.
    const auto rowsIn = [](bool common) {
        QStringList rows;
        const auto found = ParseSQL(u"SELECT NAZWA, GPU, Skrot FROM PARAM_KA ORDER BY X_I"_s, common, 60);
        for (; !found->Eof(); found->Next())
            rows += u"%1 %2 %3"_s.arg(found->Fields()[0]->AsString(), found->Fields()[1]->AsString(),
                                      found->Fields()[2]->AsString());
        return rows;
    };
    const QStringList complete = {u"Godz.pracy True Gp"_s, u"Godz.nadl.50% False G50"_s,
                                  u"Godz.nadl.100% False G100"_s};
    run(u"DELETE FROM PARAM_KA"_s, true);
    EXPECT_EQ(openAnew(table), QString());
    EXPECT_EQ(rowsIn(true), complete);
    run(u"UPDATE PARAM_KA SET GPU=0"_s, true);
    // The rows are still there this time, but with GPU at 0 and without Skrot. Completing the
    // missing column has to set GPU right as well, True for the first row.
    takeAway(table, {u"Skrot"});
    EXPECT_EQ(openAnew(table), QString());
    EXPECT_EQ(rowsIn(true), complete);

    run(u"UPDATE FIRM SET LocalDef=1"_s, true);
    // FirmT still holds the row as read before the UPDATE; connecting without this could miss the
    // new LocalDef.
    DM->FirmT->Requery();
    ASSERT_TRUE(RApi::ConnectDaneX(1)) << MainVar::mainLastError.toStdString();
    EXPECT_EQ(openAnew(table), QString());
    run(u"DELETE FROM PARAM_KA"_s, true);
    // Both tables are now empty, so the next opening shows which one is filled: the firm's gets
    // the three rows and the common one stays empty.
    run(u"DELETE FROM PARAM_KA"_s);
    EXPECT_EQ(openAnew(table), QString());
    EXPECT_EQ(rowsIn(false), complete);
    EXPECT_EQ(rowsIn(true), QStringList());
}

// The other edition has recorded the table as up to date, and knows nothing of these columns.
TEST_F(OlderDatabase, GetsTheColumnsOfThisEditionInAnyCase) {
    takeAway(*PDM->POdliczT, {u"X_I_POZ_L1", u"ODL36"});
    // A plain Open without DeleteVer, unlike openAnew: the recorded version still stands, and the
    // columns have to come back in spite of it.
    PDM->POdliczT->Open();
    EXPECT_TRUE(PDM->POdliczT[u"KWOTA"].IsNull());
    EXPECT_TRUE(PDM->POdliczT->FieldExists(u"X_I_POZ_L1"_s, false));
}
