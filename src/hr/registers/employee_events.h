#pragma once

#include "hr/administration_components.h"

// Events in an employee's life and the documents attached to his file; and those who were deleted, in their
// bin.
class EmployeeEvents : public virtual AdministrationComponents {
public:
    EmployeeEvents();
};
