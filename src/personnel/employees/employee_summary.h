#pragma once

#include "personnel/personnel_components.h"

// The row of an employee repeats what his current employments say, so that lists need no join. An edit of the
// row that is under way takes the new values, and its post is left to whoever began it.
class EmployeeSummary : public virtual PersonnelComponents {
public:
    // The spans of all his contracts. Nothing unless umChangedDates or zatrudnienieHasChanged is set.
    void UpdatePracownikDates();
    // The place, calendar, card and superior of the main employment; how many he has, and whether all ended.
    void UpdatePracownikDzial();
    // Both in one post, as the first might take the row out of a host's filter.
    void updateEmployeeSummary();

private:
    enum SummaryPart { datesPart = 1, placePart = 2 };
    void storeSummary(int parts);
};
