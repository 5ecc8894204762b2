#pragma once

#include "personnel/personnel_module.h"
#include "platform/system/exception.h"
#include "tables/row_rights.h"

// For a register that hangs on no employee, as it shows the rows of all: who may see only some of them gives
// none of the others a row there. What a rule enters is free.
inline void requireShownEmployee(const TField &employee) {
    using namespace Qt::StringLiterals;
    const auto &row = static_cast<const RADOTable &>(*employee.DataSet());
    const int key = employee.AsInteger(); // 0: nobody's
    if (key > 0 && !row.ChangedByRule && !isShown(*PDM->PracownikT, key))
        throw Exception(u"Nie znaleziono pracownika"_s);
}
