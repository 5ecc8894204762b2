/*
 * Exercises the tables of the background job server: the busy or ready state of each server, the
 * removal of a job with its dependent rows, the age limit on results, and the repair of outdated
 * table layouts. Rows are mostly written by plain SQL, so a dataset has to be reopened before it
 * shows them. The speed figures are tested apart from the database, as arithmetic on three
 * measured times.
 */
#include "hr/general_module.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class Jobs : public Staff {
protected:
    static void onCommon(const QString &sql) { ExecQuery(sql, true, 60); }

    static int rowsOf(const QString &table) {
        return ParseSQL(u"SELECT COUNT(*) FROM "_s + table, true, 60)->Fields().front()->AsInteger();
    }

    // Reads the states as a user sees them, by walking the whole table. Both a reopening and a
    // requery come first, because the tests change the rows by SQL.
    static QStringList states() {
        RADOTable &servers = *GDM->_tblServer;
        servers.Reopen();
        servers.Requery();
        QStringList texts;
        for (servers.First(); !servers.Eof(); servers.Next())
            texts += servers[u"STAN"].DisplayText();
        return texts;
    }
};

} // namespace

TEST_F(Jobs, AServerIsReadyWhenItHasWrittenANewHeartbeat) {
    // With no earlier heartbeat to compare with, all three servers count as busy, the one without
    // a heartbeat included.
    onCommon(
        u"INSERT INTO SRV_LIST (KOMP, HTB) VALUES ('A', '2024-01-01'), ('B', '2024-01-01'), ('C', NULL)"_s);
    EXPECT_THAT(states(), ElementsAre(u"Zajęty"_s, u"Zajęty"_s, u"Zajęty"_s));
    ASSERT_FALSE(GDM->tblServer->Active());
    // Takes note of the present heartbeats, with which later ones are compared. The table is
    // closed at this point, so the method has to manage without a caller opening it.
    GDM->UpdateHTB();

    onCommon(u"UPDATE SRV_LIST SET HTB='2024-01-02' WHERE KOMP<>'A' "
             u"INSERT INTO SRV_LIST (KOMP, HTB) VALUES ('D', '2024-01-02')"_s);
    // A has not moved since the note was taken. B has, and C went from none to one, so both are
    // ready. D has a heartbeat but wasn't there to be noted, so it is still busy.
    EXPECT_THAT(states(), ElementsAre(u"Zajęty"_s, u"Gotowy"_s, u"Gotowy"_s, u"Zajęty"_s));
    GDM->tblServer->SetFilter(u"[KOMP]='A'"_s); // a host's
    GDM->tblServer->SetFiltered(true);
    GDM->UpdateHTB();
    // B and C would still be ready here if the update had gone only through the one row that the
    // filter lets through.
    EXPECT_THAT(states(), ElementsAre(u"Zajęty"_s, u"Zajęty"_s, u"Zajęty"_s, u"Zajęty"_s));
    // The update must leave the table as its host had it: events on and the filter still showing
    // one row.
    EXPECT_TRUE(!GDM->tblServer->DisableEvents() && GDM->tblServer->RecordCount() == 1);
}

TEST_F(Jobs, AJobGoesWithItsPrintoutsAndMessages) {
    // Job 1 gets one printout, job 2 two printouts and a message, job 3 one of each. Deleting job
    // 2 therefore leaves 2 of the 4 printouts.
    onCommon(u"INSERT INTO SERVER (STAN) VALUES (5), (6), (0) "
             u"INSERT INTO SRV_PRINT (X_ITRANS) VALUES (1), (2), (2), (3) "
             u"INSERT INTO SRV_MSG (X_ITRANS) VALUES (2), (3)"_s);
    GDM->tblTrans->Reopen();
    EXPECT_EQ(GDM->tblTrans[u"STAN"].DisplayText(), u"Błąd");
    EXPECT_EQ(GDM->tblPrint->RecordCount(), 4);

    GDM->_tblTrans->Reopen();
    ASSERT_TRUE(GDM->_tblTrans->Locate(u"X_I"_s, 2));
    EXPECT_EQ(GDM->_tblTrans[u"STAN"].DisplayText(), u"");
    GDM->_tblTrans->Delete();
    EXPECT_EQ(GDM->tblPrint->RecordCount(), 2);
    EXPECT_EQ(rowsOf(u"SRV_MSG WHERE X_ITRANS=2"_s), 0);

    // The server program is at work on it.
    lockByAnotherUser(u"SERVER", 1);
    onCommon(u"UPDATE LOCKS SET X_FIRMIDE=0"_s); // the jobs of all firms
    // The refusal has to come before dependent rows are removed, or job 1 would stay without its
    // printout.
    EXPECT_NE(refusalOf([] { GDM->tblTrans->Delete(); }), u"");
    EXPECT_EQ(rowsOf(u"SRV_PRINT WHERE X_ITRANS=1"_s), 1);
}

TEST_F(Jobs, PrintoutsAndMessagesOfThisYearAndTheLastStay) {
    for (RADOTable *results : {GDM->tblPrint, GDM->tblMsg}) {
        // X_ITRANS holds the age in years, so the rows that stay are 0 and 1, and those aged 2 and
        // 3 go.
        for (int age = 0; age < 4; ++age)
            onCommon(
                u"INSERT INTO %1 (X_ITRANS, X_F7DataCzas) VALUES (%2, '%3-06-30')"_s.arg(results->TableName)
                    .arg(age)
                    .arg(decodeDate(today()).year - age));
        results->Close();
        results->Reopen();
        EXPECT_EQ(results->RecordCount(), 2);
        EXPECT_TRUE(results->Locate(u"X_ITRANS"_s, 1));
    }
}

TEST_F(Jobs, OlderTablesGetWhatTheyLack) {
    onCommon(u"ALTER TABLE SERVER ALTER COLUMN PARAMS varchar(255) "
             u"ALTER TABLE SERVER DROP COLUMN MAIL_BODY "
             u"ALTER TABLE SRV_LIST DROP COLUMN HTB DROP TABLE SRV_JOBS"_s);
    ExecQuery(u"ALTER TABLE LOG ALTER COLUMN FILENAME varchar(12)"_s, false, 60);
    // The repairs hang on this switch and take place as each table is reopened.
    const QScopedValueRollback upkeepIsDue(MainVar::ForceCreate, true);
    for (RADOTable *table : {GDM->tblTrans, GDM->_tblServer, GDM->tblSrvJobs, GDM->LogT})
        table->Reopen();
    EXPECT_GE(GDM->tblTrans->FieldLength(u"PARAMS"_s), 4096);
    EXPECT_EQ(GDM->LogT->FieldLength(u"FILENAME"_s), 20);
    EXPECT_TRUE(GDM->tblTrans->FieldExists(u"MAIL_BODY"_s, true));
    EXPECT_TRUE(GDM->_tblServer->FieldExists(u"HTB"_s, true));
    // Adding a row shows that the dropped table exists again and can be written to.
    add(*GDM->tblSrvJobs, {{u"X_I", 1}, {u"KIND", 4}});
    EXPECT_EQ(GDM->tblSrvJobs[u"KIND"].DisplayText(), u"na bieżąco");
}

TEST(DatabaseSpeedTest, DelayAndFlowNeedOpeningsSlowerThanOneRead) {
    const auto speed = [](double writing, double reading, double openings) {
        const DatabaseSpeed of = DatabaseSpeed::of(writing, reading, openings);
        return std::array{of.read, of.write, of.delay, of.flow};
    };
    // 2 Mb in 10 ms and in 20 ms; (650 - 10) / 64 / 4; 300 / 2.5 / 256 * 100.
    EXPECT_THAT(speed(20, 10, 650), ElementsAre(200, 100, 2.5, 46.875));
    // The delay is (257 - 1) / 64 / 4 = 1. The flow would be 300 / 1 / 256 * 100, about 117, and
    // is capped at 100.
    EXPECT_THAT(speed(1, 1, 257), ElementsAre(2000, 2000, 1, 100));
    // Openings as slow as the read leave a difference of 0, which gives 0 for both instead of a
    // division by zero.
    EXPECT_THAT(speed(20, 10, 10), ElementsAre(200, 100, 0, 0));
    // Openings faster than the read make no sense as a measurement, and -1 marks that. A writing
    // time of 0 gives a speed of 0.
    EXPECT_THAT(speed(0, 10, 9), ElementsAre(200, 0, -1, -1));
    // The delay is still worked out, 64 / 64 / 4 = 0.25, but the flow is 0 and not the capped 100.
    EXPECT_THAT(speed(0, 0, 64), ElementsAre(0, 0, 0.25, 0));
}

TEST_F(Jobs, AFailedMeasurementChangesNothing) {
    // No file can be created in this folder, so the measurement fails at its start. The four
    // values passed in and the upkeep switch must then keep what they held.
    const QScopedValueRollback noFolder(MainVar::mainTempDirectory, u"/proc/none"_s);
    const QScopedValueRollback upkeep(MainVar::ForceCreate, true);
    double read = 1, write = 2, delay = 3, flow = 4;
    GDM->CheckSpeed(read, write, delay, flow);
    EXPECT_THAT((std::array{read, write, delay, flow}), ElementsAre(1, 2, 3, 4));
    EXPECT_TRUE(MainVar::ForceCreate);
}
