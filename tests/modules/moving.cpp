#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

void listRead(const RADOTable &master, QStringList &names) {
    for (const TMasterDetail &entry : master.MasterDetail) {
        if (entry.DTable->Active() && !entry.DTable->Waits())
            names += entry.DTable->Name;
        if (const RADOTable &detail = *entry.DTable;
            (detail.BeforeScroll || detail.AfterScroll) && !detail.HandlersWait)
            names += detail.Name + u" (by its handler)"_s;
        listRead(*entry.DTable, names);
    }
}

} // namespace

// When this fails, a handler of PracownikT looks at a detail, or a detail has a scroll or data-change handler
// and lacks `handlersWait` (table_data.h).
TEST_F(Session, AMoveOverTheEmployeesReadsNoDetail) {
    ExecQuery(
        u"INSERT INTO PRACOWNK (Nazwisko, Skasowany) VALUES ('A', 0), ('B', 0), ('C', 0), ('D', 0), ('E', 0)"_s,
        false, 60);
    RADOTable &employees = *PDM->PracownikT;
    employees.Reopen();
    employees.Next();
    employees.Next();
    QStringList read;
    listRead(employees, read);
    EXPECT_EQ(read.join(u", "), QString());
}
