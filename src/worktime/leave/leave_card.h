#pragma once

#include "worktime/worktime_components.h"

// The rows of the leave card and their rules.
class LeaveCard : public virtual WorktimeComponents {
public:
    static bool IsTeacher();    // the current employment is a teacher's, at a school
    static bool IsTymczasowy(); // it is an agency worker's

    bool CheckWyplUrl = true;
    bool InternalKartaUrlAfterPost1 = false;
};
