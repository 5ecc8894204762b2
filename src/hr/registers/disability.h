#pragma once

#include "hr/administration_components.h"

// NiepelnosprawnoscT: decisions about an employee's disability.
class Disability : public virtual AdministrationComponents {
public:
    Disability();
};
