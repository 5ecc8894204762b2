#pragma once

#include "personnel/personnel_components.h"

// What windows need of the employee's registers: their caption, the texts of fields, and word of each edit
// that begins or ends.
class EmployeeWindows : public virtual PersonnelComponents {
public:
    EmployeeWindows();

    // The caption with the current employee in place of the one that it names; with Zatr, and where he has
    // several, also the employment.
    QString SetFCaption(const QString &ACaption, bool Zatr) const;

    void OdliczSStateChange() const; // for a window's own data source of the employment's tax deductions
    // An edit has begun or ended in a register of that page of the employee's window.
    void tellOfState(int group) const;
};
