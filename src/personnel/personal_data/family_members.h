#pragma once

#include "personnel/personnel_components.h"

// The employee's spouse, children and other relatives, with what each of them entitles the employee to.
class FamilyMembers : public virtual PersonnelComponents {
public:
    FamilyMembers();

    // From the first to the last day on which some member gives the current employee the two days of
    // child-care leave. Without such a member the span is empty: 99999 to 0.
    void GetMinMaxDzieciDates(TDateTime &PDate, TDateTime &KDate) const;

    void dzieciSetZasRodz(); // the family allowance has to be confirmed again

private:
    void DzieciTBeforeOpen();
    void DzieciTNewRecord();
    void DzieciTBeforePost();
    void DzieciTRodzajChange();
    void DzieciTDataurodzeniaChange();
    void endChildCareAtFourteen();
};
