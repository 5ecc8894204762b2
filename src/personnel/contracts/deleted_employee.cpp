/*
 * Throws when the current employment is marked as deleted on the server, or when the current
 * employee is no longer among those shown to the user.
 */
#include "personnel/contracts/deleted_employee.h"

#include "personnel/personnel_module.h"
#include "tables/row_rights.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void refuseForDeletedEmployee() {
    // Asks the server, because the row loaded in ZatrT may be older than the other program's
    // change.
    if (findValue(u"SELECT [X_I] FROM HISTORIA WHERE [X_I]=:Employment AND [Skasowany]=1"_s,
                  {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}}))
        throw Exception(u"Ten rekord został usunięty przez innego użytkownika"_s);
    // One whom the user has moved himself stays his until he leaves the row.
    const RADOTable &employees = *PDM->PracownikT;
    const ado::Recordset *rows = employees.Recordset();
    if (rows && !rows->isBeside() && !isShown(employees, employees[u"X_I"].AsInteger()))
        throw Exception(u"Nie znaleziono pracownika"_s);
}
