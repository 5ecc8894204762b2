#pragma once

#include "hr/administration_components.h"

// The series in which employees and civil contracts are numbered.
class NumberRegisters : public virtual AdministrationComponents {
public:
    NumberRegisters();
};
