#include "main/rights/hidden_rows.h"

#include "platform/system/finally.h"
#include "tables/rado_table.h"

#include <QScopedValueRollback>

namespace {

void reopenUnderNewFilter(RADOTable &table) {
    const QByteArray position = table.GetBookmark();
    const QScopedValueRollback handler(table.DisableAfterOpenEvent, true);
    const Finally events([&, off = table.DisableEvents()] {
        if (off)
            table.SetDisableEvents(true);
    });
    if (table.DisableEvents()) // it would open on its old SELECT
        table.SetDisableEvents(false);
    table.ForceReopen();
    table.SetBookmark(position);
    if (table.NoRecords()) // no scroll has told the details
        table.DoMasterDetail(false, true);
}

struct Narrowed {
    RADOTable *table;
    QString filter;
};

} // namespace

// A filter that the server refuses leaves its own table closed, but no other one under its old filter.
void reopenUnderNewFilters(const std::vector<RADOTable *> &tables) {
    std::exception_ptr firstError;
    for (RADOTable *table : tables)
        try {
            if (table->Active())
                reopenUnderNewFilter(*table);
        } catch (const Exception &) {
            firstError = firstError ? firstError : std::current_exception();
        }
    if (firstError)
        std::rethrow_exception(firstError);
}

void withHiddenRows(const std::vector<RADOTable *> &tables, const std::function<void()> &work) {
    std::vector<Narrowed> narrowed;
    std::vector<RADOTable *> changing;
    for (RADOTable *table : tables)
        if (!table->RFilter.isEmpty() && !table->Editing() && !table->MasterDetailEdited()) {
            narrowed.push_back({table, table->RFilter});
            changing.push_back(table);
        }
    if (narrowed.empty())
        return work();
    std::vector<RADOTable *> readAgain = changing;
    for (RADOTable *table : tables) // some take the filter of another one when they open
        if (!table->Active() && table->RFilter.isEmpty())
            readAgain.push_back(table);
    const Finally hideThemAgain([&] {
        for (const auto &[table, filter] : narrowed)
            table->RFilter = filter;
        reopenUnderNewFilters(readAgain);
    });
    for (RADOTable *table : changing)
        table->RFilter.clear();
    reopenUnderNewFilters(changing);
    work();
}
