#include "payroll/kept_rows.h"

#include "foundation/main_var.h"
#include "main/kept_for_company.h"
#include "tables/rado_table.h"
#include "tables/select/lookup_queries.h"
#include "tables/select/rado_statements.h"
#include "tables/stored_counters.h"

const StoredCounters &storedCounters() {
    static KeptForCompany<StoredCounters> counters;
    static int readIn = 0;
    if (OneLook::mustAskAgain(readIn))
        counters->read();
    return *counters;
}

TableWatch::Marks TableWatch::marks() const {
    return {MainVar::mainFirmaIde, table.TimesRead(), table.GetLastRef(), table.Active()};
}

// Not by the component's CheckRef, which tells of each change only once: the component would miss it.
int TableWatch::storedCounter() const {
    TADOQuery *counters = MainVar::mainLQR;
    if (!counters || !askLookupQuery(*counters, {table.TableName, rado::firmOf(table._Bin)}))
        return 0;
    return counters->Fields().front()->AsInteger();
}

bool TableWatch::wasWritten() {
    TADOConnection *connection = sqlConnection(table._Bin);
    // What was read inside a transaction may have been rolled back with it.
    if (!connection || (uncommitted && !connection->InTransaction()))
        return true;
    const ado::WriteLog &log = connection->Writes();
    const quint64 since = std::exchange(logMark, log.mark());
    return since != logMark && log.tablesSince(since).contains(table.TableName, Qt::CaseInsensitive);
}

bool TableWatch::isCurrent() {
    known = known && marks() == seen && !wasWritten();
    return known;
}

void TableWatch::lookAtCounter() {
    if (isCurrent() && storedCounters().isPast(table, counter))
        forget();
}

void TableWatch::reading(const std::function<void()> &read) {
    table.Reopen();
    counter = storedCounter(); // first: a change between the two then costs a reading and is not missed
    read();
    TADOConnection *connection = sqlConnection(table._Bin);
    if (!connection)
        return;
    uncommitted = connection->InTransaction();
    logMark = connection->Writes().mark();
    seen = marks();
    known = true;
}
