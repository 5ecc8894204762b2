#pragma once

#include "benefits/benefit_components.h"

// Courses and schools of an employee, and their kinds, which share two tables.
class Courses : public virtual BenefitsComponents {
public:
    Courses();
};
