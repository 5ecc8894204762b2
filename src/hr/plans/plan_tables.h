#pragma once

#include "hr/administration_components.h"

// The work plans and leave plans, with their employees, templates and days.
class PlanTables : public virtual AdministrationComponents {
public:
    PlanTables();
};
