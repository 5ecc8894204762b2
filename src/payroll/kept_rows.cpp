#include "payroll/kept_rows.h"

#include "foundation/main_var.h"
#include "tables/lookup_queries.h"
#include "tables/rado_statements.h"
#include "tables/rado_table.h"

TableWatch::Marks TableWatch::marks() const {
    return {MainVar::mainFirmaIde, table.Bookmark().reading, table.GetLastRef(), table.Active()};
}

// Not by the component's CheckRef, which tells of each change only once: the component would miss it.
int TableWatch::storedCounter() const {
    TADOQuery *counters = MainVar::mainLQR;
    if (!counters || !askLookupQuery(*counters, {table.TableName, rado::firmOf(table._Bin)}))
        return 0;
    return counters->Fields().front()->AsInteger();
}

bool TableWatch::isInTransaction() const {
    const TADOConnection *connection = sqlConnection(table._Bin);
    return connection && connection->InTransaction();
}

bool TableWatch::isCurrent() const { return known && marks() == seen; }

void TableWatch::lookAtCounter() {
    // What was read inside a transaction may have been rolled back since, and no counter tells of that.
    if (isCurrent() && ((uncommitted && !isInTransaction()) || storedCounter() != counter))
        forget();
}

void TableWatch::reading(const std::function<void()> &read) {
    known = false;
    table.Reopen();
    counter = storedCounter(); // first: a change between the two then costs a reading and is not missed
    read();
    uncommitted = isInTransaction();
    seen = marks();
    known = true;
}
