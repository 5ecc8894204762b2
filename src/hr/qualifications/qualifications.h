#pragma once

#include "hr/administration_components.h"

// The library of qualifications, sets of them, and those that a position requires.
class Qualifications : public virtual AdministrationComponents {
public:
    Qualifications();
};
