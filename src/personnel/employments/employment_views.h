#pragma once

#include "personnel/personnel_components.h"

// Which employments ZatrT and ZatrAllT show, and what they need before they open.
class EmploymentViews : public virtual PersonnelComponents {
public:
    EmploymentViews();

    void ZatrHist();   // ZatrT also shows the employments in this firm that went to the history
    void ZatrNormal(); // the current ones only

private:
    void ZatrTBeforeOpen();
    void ZatrAllTBeforeOpen();
    void keepHistoryOfEmployments();
};
