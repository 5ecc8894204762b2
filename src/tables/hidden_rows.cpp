#include "tables/hidden_rows.h"

#include "tables/rado_table.h"

#include <QScopedValueRollback>

#include <utility>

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

HiddenRowsShown::HiddenRowsShown(const std::vector<RADOTable *> &tables) : hideThemAgain([this] { hide(); }) {
    std::vector<RADOTable *> changing;
    for (RADOTable *table : tables)
        if (table->RFilter.isEmpty()) {
            if (!table->Active()) // some take the filter of another one when they open
                closed.push_back(table);
        } else if (!table->Editing() && !table->MasterDetailEdited()) {
            narrowed.push_back({table, std::exchange(table->RFilter, {})});
            changing.push_back(table);
        }
    reopenUnderNewFilters(changing);
}

void HiddenRowsShown::hide() {
    if (narrowed.empty())
        return;
    std::vector<RADOTable *> readAgain;
    for (const auto &[table, filter] : narrowed) {
        table->RFilter = filter;
        readAgain.push_back(table);
    }
    readAgain.insert(readAgain.end(), closed.begin(), closed.end());
    reopenUnderNewFilters(readAgain);
}
