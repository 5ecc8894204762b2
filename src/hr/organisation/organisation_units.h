#pragma once

#include "hr/administration_components.h"

// Branches, teams and units, and the posts that branches and teams plan to fill. Departments belong to the
// personnel module.
class OrganisationUnits : public virtual AdministrationComponents {
public:
    OrganisationUnits();

    // Sum the posts and their funds into the current branch or team. One that the caller is editing stays in
    // edit.
    void LiczEtatyWOddziale();
    void LiczEtatyWZespole();

    void CheckHRStanow(); // repairs, once for each firm, what earlier versions left in the staffing plan

private:
    void bindStaffing();
};
