#pragma once

#include "personnel/personnel_components.h"

// Appointments to a management or supervisory board (UmOrgT), usually one row for each month. They have no
// instalments: the row itself names the position that paid it.
class Appointments : public virtual PersonnelComponents {
public:
    Appointments();

private:
    void bindFields();
    void UmOrgTNewRecord();
    void UmOrgTBeforeEdit() const;
    void UmOrgTDatazawarciaumowyChange();
    void UmOrgTZUSChange();
};

// The first four digits of the title of insurance; empty for somebody who bears none.
QString titleOfAppointment(bool appointed, bool socialInsurance, bool healthInsurance);
