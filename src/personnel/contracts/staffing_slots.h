#pragma once

#include "foundation/sql_helpers.h"
#include "personnel/personnel_components.h"

// The post in the staffing plan (HR_STANOW) that the current employment holds. The plan is asked and changed
// on the server, as this runs at every post of an employment.
class StaffingSlots : public virtual PersonnelComponents {
public:
    void DeleteHRStanowiska();
    void releasePostsOf(int employee);
    void InsertHRStanowiska(int IStanowiska); // takes the first vacant one of that position in its unit

    // The totals of the units of a post that has changed, where the firm keeps vacancies.
    void recountVacancies(const TDataSet &post);

private:
    void passFirstPost(const QString &condition, const SqlParameters &parameters, int holder);
};
