/*
 * Base fixture for tests that enter rows on the leave card. Granting and taking leave share one
 * way in: the table is reopened, a row is inserted, its fields are set one by one and posted, and
 * its key is handed back for finding it again. Reading the stored rows and adding an earlier job
 * depend on the employment and employee on which the shared tables stand, so these must be in
 * place first.
 */
#pragma once

#include "tables/rows_by_sql.h"
#include "worktime/at_work.h"

inline constexpr LeaveKind annual = rdUrlopWypoczynkowy;

// Rows of the leave card, written through its rules. Both give the row's X_I.
class OnLeave : public AtWork {
protected:
    static RADOTable &leaveCard() { return *dtmTabele->tblKartUrl; }

    static int grant(LeaveKind kind, TDateTime from, int days, Values more = {}) {
        return enter({{u"L", true}, {u"R_DNIA", int(kind)}, {u"OD", from}, {u"LIMIT", days}}, more);
    }
    static int take(LeaveKind kind, TDateTime from, TDateTime to, Values more = {}) {
        return enter({{u"R_DNIA", int(kind)}, {u"OD", from}, {u"DO", to}}, more);
    }

    static RADOTable &leaveRow(int key) {
        // A miss only records a failure; the table is handed back all the same, though not on the
        // wanted row.
        EXPECT_TRUE(leaveCard().Locate(QStringLiteral("X_I"), key));
        return leaveCard();
    }

    // Those columns of the current employment's rows, in the order of the balance.
    static QStringList onCard(QStringView columns) {
        return stored(QStringLiteral("SELECT %1 FROM KART_URL WHERE X_I_HISTORII=%2 ORDER BY OD, X_L, X_I")
                          .arg(columns)
                          .arg(employment()));
    }

    static int putEarlierJob(TDateTime from, TDateTime to, Values more = {}) {
        const int job = put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                                          {u"Od", from},
                                          {u"Do", to},
                                          {u"Rodzaj_zatrudnienia", int(Activity::privateSector)},
                                          {u"Zaliczyc_do_stazu", true},
                                          {u"Zaliczyc_do_urlopu", true},
                                          {u"Etat", 1}});
        // Applied after the insert, so a column given here replaces the default above.
        for (const auto &[name, value] : more)
            updateRow(*PDM->HistoriaT, job, {{name.toString(), value}});
        return job;
    }

    static void setKindOfFirm(int kind) {
        // No WHERE: each row of FIRM changes. The requery brings the change into the open table.
        ExecQuery(QStringLiteral("UPDATE FIRM SET Rodzaj_jednostki=%1").arg(kind), true, 60);
        DM->FirmT->Requery();
    }

private:
    static int enter(Values values, Values more) {
        leaveCard().Reopen(true);
        leaveCard().Insert();
        // Runs on every way out, also when a field or Post throws. On success the key has been
        // read before it runs.
        const Finally leaveNothingHalfDone([] { leaveCard().Cancel(); });
        // The extras come second, so a column in both lists ends with the caller's value.
        for (const Values part : {values, more})
            for (const auto &[name, value] : part)
                leaveCard().FieldByName(name).SetValue(value);
        leaveCard().Post();
        return leaveCard()[u"X_I"].AsInteger();
    }
};
