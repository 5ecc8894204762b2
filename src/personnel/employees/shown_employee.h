#pragma once

#include "foundation/main_var.h"
#include "main/users/users.h"
#include "personnel/personnel_module.h"
#include "platform/system/exception.h"
#include "tables/row_rights.h"

// For a register that hangs on no employee, as it shows the rows of all: who may see only some of them gives
// none of the others a row there, but for the one whom he has just hired. What a rule enters is free.
inline void requireShownEmployee(const TField &employee) {
    using namespace Qt::StringLiterals;
    const auto &row = static_cast<const RADOTable &>(*employee.DataSet());
    const int key = employee.AsInteger(); // 0: nobody's
    const bool seesAll = MainVar::mainUserIde <= Users::adminIde;
    if (key <= 0 || row.ChangedByRule || seesAll)
        return;
    if (!PDM) // a program has freed it, and only its tables tell whom the user may see
        throw Exception(u"Brak modułu danych PData"_s);
    const RADOTable &employees = *PDM->PracownikT;
    const ado::Recordset *shown = employees.Recordset();
    const bool isOwnEntry = shown && shown->isBeside() && employees[u"X_I"].AsInteger() == key;
    if (!isOwnEntry && !isShown(employees, key))
        throw Exception(u"Nie znaleziono pracownika"_s);
}
