#pragma once

#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

// For a rule that goes from one employment to another: while it lives, the tables of personnel stand where it
// goes. The host's rows and filters come back with its end.
class [[nodiscard]] EmploymentTour {
public:
    // To that employment of the employee; 0 stands for his main one. False when the user may not see it: the
    // tables then stand elsewhere.
    bool goTo(int employee, int employment) {
        return PDM->PracownikT->Locate(QStringLiteral("X_I"), employee) &&
               (employment == 0 ? PDM->ZatrT->Locate(QStringLiteral("X_Default"), true)
                                : PDM->ZatrT->Locate(QStringLiteral("X_I"), employment));
    }

private:
    // The employments go back after the employee, as their row is one of his.
    const TableWalk employments{*PDM->ZatrT, {.detailsFollow = true}};
    const TableWalk employees{*PDM->PracownikT, {.detailsFollow = true}};
};
