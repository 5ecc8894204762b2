#include "interface/table_handles.h"

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "hr/trips_module.h"
#include "main/data.h"
#include "main/user_definitions/user_table_names.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <array>

namespace RApi {

namespace {

constexpr int queryHandlesAbove = 1'000'000;

std::array<const TComponent *, 7> businessModules() { return {PDM, LDM, MmDM, ZDM, dtmTabele, BDM, JDM}; }

bool isBusinessModule(const TComponent *module) { return std::ranges::count(businessModules(), module) > 0; }

bool needsBusinessModules(const RADOTable &table) {
    // Without its master it would show all rows.
    const bool isOfUsers = table.Name.startsWith(userTablePrefix);
    const bool opensPayLists = table.Name == u"NPrzelewT"; // the transfers
    return isOfUsers || opensPayLists || isBusinessModule(table.Owner());
}

} // namespace

RADOTable *GetTable(int Handle) {
    static size_t last = 0; // a host asks for one table many times in a row, and there are hundreds
    const std::vector<RADOTable *> &tables = RADOTable::all();
    if (last >= tables.size() || tables[last]->Tag != Handle)
        last = size_t(std::ranges::find(tables, Handle, &RADOTable::Tag) - tables.begin());
    return Handle <= 0 || last == tables.size() ? nullptr : tables[last];
}

// Places shift when queries or modules come and go, and a handle that was given stays.
void giveHandle(RADOTable &table, int place) {
    if (table.Tag != 0)
        return;
    while (GetTable(place))
        ++place;
    table.Tag = place;
}

void giveQueryHandle(RADOTable &query) {
    qint64 highest = queryHandlesAbove;
    for (const RADOTable *table : RADOTable::all())
        highest = std::max(highest, std::abs(table->Tag));
    query.Tag = highest + 1;
}

// Its number stays taken until the host closes it, or he would close somebody else's query. So it is kept
// under the negative one, which no handle has.
void endQuery(RADOTable &query) {
    query.Close();
    query.Tag = -query.Tag;
}

std::unique_ptr<RADOTable> takeQuery(int Handle) {
    if (!isQueryHandle(Handle))
        return nullptr;
    const std::vector<RADOTable *> &tables = RADOTable::all();
    const auto found =
        std::ranges::find(tables, Handle, [](const RADOTable *table) { return std::abs(table->Tag); });
    return std::unique_ptr<RADOTable>(found == tables.end() ? nullptr : *found);
}

void requireModulesOf(const RADOTable &table) {
    if (needsBusinessModules(table))
        requireBusinessModules();
}

bool isRefusedWithout(const TComponent *module, const RADOTable &table) {
    return isBusinessModule(module) && needsBusinessModules(table);
}

void requireBusinessModules() {
    if (!DM || std::ranges::count(businessModules(), nullptr) > 0)
        throwMissingModule();
}

bool isQueryHandle(int Handle) { return Handle > queryHandlesAbove; }

} // namespace RApi
