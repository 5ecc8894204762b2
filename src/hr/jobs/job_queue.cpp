#include "hr/jobs/job_queue.h"

#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int lockWait = 1000; // milliseconds: the server program writes the same rows

void showState(RADOTable &jobs) {
    TField &state = jobs[u"STAN"];
    state.OnGetText = [&jobs, showWord = state.OnGetText](TField &sender, QString &text, bool display) {
        const TSI *words = jobs.CodeTexts(sender.FieldName);
        const int code = sender.AsInteger();
        if (jobs.HasRecords() && words && code >= 0 && code < words->Texts.size())
            showWord(sender, text, display);
        else
            text.clear();
    };
}

void bringQueueUpToDate(RADOTable &jobs) {
    upkeep::widen(jobs, u"PARAMS");
    upkeep::addColumns(jobs);
}

void bringScheduleUpToDate(RADOTable &jobs) {
    jobs.CreateTable(false);
    upkeep::addColumns(jobs);
}

// Those of this year and the last are kept.
void deleteOldRows(RADOTable &table) {
    if (table.FieldExists(u"X_F7DataCzas"_s, true))
        changeRows(commonDatabase, u"DELETE FROM %1 WHERE [X_F7DataCzas]<:First"_s.arg(table.TableName),
                   {{u"First"_s, Variant::dateTime(encodeDate(decodeDate(today()).year - 1, 1, 1))}});
}

} // namespace

JobQueue::JobQueue() {
    for (RADOTable *jobs : {tblTrans, _tblTrans}) {
        jobs->LockTimeOut = lockWait;
        jobs->BeforeOpen = [jobs](TDataSet &) { bringQueueUpToDate(*jobs); };
        jobs->BeforeDelete = [this](TDataSet &job) {
            for (RADOTable *results : {tblPrint, tblMsg})
                changeRows(*results, u"DELETE FROM %1 WHERE [X_ITRANS]=:Job"_s.arg(results->TableName),
                           {{u"Job"_s, job[u"X_I"].AsInteger()}});
        };
        showState(*jobs);
    }
    tblTrans->AfterOpen = [this](TDataSet &) {
        tblPrint->Reopen();
        tblMsg->Reopen();
    };
    for (RADOTable *jobs : {tblSrvJobs, _tblSrvJobs}) {
        jobs->LockTimeOut = lockWait;
        jobs->BeforeOpen = [jobs](TDataSet &) { bringScheduleUpToDate(*jobs); };
    }
    for (RADOTable *results : {tblPrint, tblMsg})
        results->BeforeOpen = [results](TDataSet &) { deleteOldRows(*results); };
}
