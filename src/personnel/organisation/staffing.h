#pragma once

#include "personnel/personnel_components.h"

// The posts that a department plans to fill, and how much of full time an employee fills.
class Staffing : public virtual PersonnelComponents {
public:
    Staffing();

    // Sums the posts and their funds into the current department. One that the caller is editing stays in
    // edit.
    void LiczEtatyWDziale();
    static bool GetVacat(const TDataSet &T); // its current row, a post, is vacant
    // Fills the HR module's VacatT with the vacant posts of the current employment's unit.
    void GetVacats(int IUmowy, TDateTime ADate);
    // Of all current employments of the current employee together: "3/4".
    QString GetEtaty(TDateTime OdDaty, TDateTime DoDaty);

    bool ST_DzialTAbortEditOrDelete = true; // posts that are taken, or belong to a team, stay as they are
};
