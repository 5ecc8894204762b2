#include "payroll/positions/paid_employee.h"

#include "hr/administration_module.h"
#include "main/data.h"
#include "main/kept_for_company.h"
#include "payroll/kept_rows.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "tables/hidden_rows.h"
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
    const int timesRead = table.TimesRead();
    table._Requery(false, false, true);
    if (table.AfterScroll && table.TimesRead() != timesRead)
        table.AfterScroll(table); // it moves other tables
    return true;
}

struct Seen {
    int counters = 0; // the latest reading
    OwnWrites unread;
};

// Also by this program, as a host may have changed an employment among those of all employees, or a calendar
// in its register, while pay reads them elsewhere.
void readWhatWasChanged(const StoredCounters &counters) {
    static KeptForCompany<Seen> seen;
    static int lookedIn = 0;
    if (OneLook::mustAskAgain(lookedIn))
        seen->unread.look();
    const bool othersWrote = seen->counters != counters.timesRead();
    if (!othersWrote && seen->unread.isEmpty())
        return;
    bool isDone = true;
    for (RADOTable *table : std::vector(RADOTable::all()))
        if (table->Active() && !table->OwesRows() &&
            (seen->unread.concern(*table) || (othersWrote && counters.isPast(*table, table->GetLastRef()))) &&
            isReadByPay(*table))
            isDone &= bringUpToDate(*table);
    if (isDone) {
        seen->counters = counters.timesRead();
        seen->unread.forget();
    }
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
    readWhatWasChanged(counters);
    readWhatOthersChangedOf(employee, employees, counters);
    return employees.Locate(u"X_I"_s, employee);
}

void countingHiddenRows(const std::function<void()> &work) {
    std::vector<RADOTable *> registers;
    std::ranges::copy_if(RADOTable::all(), std::back_inserter(registers), isRegisterOfEmployee);
    registers.push_back(PDM->ZatrAllT); // opened meanwhile, it would go on showing all employments
    const HiddenRowsShown allRows(registers);
    work();
}
