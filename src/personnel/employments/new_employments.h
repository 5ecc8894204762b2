#pragma once

#include "personnel/personnel_components.h"
#include "platform/system/money.h"

// What a new current employment begins with. The employee's first is his main one and has the tax relief; a
// further one pays as the main one does.
class NewEmployments : public virtual PersonnelComponents {
public:
    NewEmployments();

    // Offers to make one for an employee who has none, and fails when he stays without.
    bool CheckZatrudnienie();

    void giveEmploymentCalculationData(); // right after its first post

private:
    void ZatrTBeforeInsert();
    void ZatrTNewRecord();
    void readOtherEmployments();
    void nameNewEmployment();
    void placeNewEmployment();

    // Read before the insert
    int employmentsSoFar = 0;
    Money _Rach1, _Rach2, _DoWyplaty;
    QString _Reszta;
};
