#include "payroll/positions/paid_employee.h"

#include "hr/administration_module.h"
#include "main/data.h"
#include "main/kept_for_company.h"
#include "main/rights/hidden_rows.h"
#include "payroll/kept_rows.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "tables/record_masters.h"
#include "tables/stored_counters.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <iterator>

using namespace Qt::StringLiterals;

namespace {

bool isRegisterOfEmployee(const RADOTable *table) {
    return table != PDM->PracownikT && hangsOn(table, *PDM->PracownikT);
}

// Loans, orders and the like are read from the server anyway.
bool isReadByPay(const RADOTable &table) {
    const RADOTable *const common[] = {DM->FirmT, LDM->DefListT, BDM->LkStanowiskaT,
                                       dtmTabele->tblLkKalendarz};
    return isRegisterOfEmployee(&table) || std::ranges::count(common, &table) > 0;
}

// False when the user is entering something there: it must neither be stored nor lost.
bool bringUpToDate(RADOTable &table) {
    if (table.Editing() || table.MasterDetailEdited())
        return false;
    table._Requery(false, false, true);
    if (table.AfterScroll)
        table.AfterScroll(table); // it moves other tables
    return true;
}

void readWhatOthersChanged(const StoredCounters &counters) {
    static KeptForCompany<int> seen;
    if (*seen == counters.timesRead())
        return;
    bool isDone = true;
    for (RADOTable *table : std::vector(RADOTable::all()))
        if (table->Active() && !table->OwesRows() && counters.isPast(*table, table->GetLastRef()) &&
            isReadByPay(*table))
            isDone &= bringUpToDate(*table);
    if (isDone)
        *seen = counters.timesRead();
}

// Reading one row leaves the table's own counter behind, as the other rows may have changed too.
struct EmployeesRead {
    int reading = 0; // of the whole table, after which they count no more
    QHash<int, int> counters;
};

void readWhatOthersChangedOf(int employee, RADOTable &employees, const StoredCounters &counters) {
    static KeptForCompany<EmployeesRead> read;
    if (!employees.Active() || employees.Editing() || employees.OwesRows())
        return;
    if (read->reading != employees.TimesRead())
        *read = {employees.TimesRead(), {}};
    if (!counters.isPast(employees, std::max(employees.GetLastRef(), read->counters.value(employee))))
        return;
    employees.RequeryRow(employee);
    read->counters[employee] = counters.counterOf(employees);
}

} // namespace

bool goToPaidEmployee(int employee) {
    RADOTable &employees = *PDM->PracownikT;
    const StoredCounters &counters = storedCounters();
    readWhatOthersChanged(counters);
    readWhatOthersChangedOf(employee, employees, counters);
    return employees.Locate(u"X_I"_s, employee);
}

void countingHiddenRows(const std::function<void()> &work) {
    std::vector<RADOTable *> registers;
    std::ranges::copy_if(RADOTable::all(), std::back_inserter(registers), isRegisterOfEmployee);
    withHiddenRows(registers, work);
}
