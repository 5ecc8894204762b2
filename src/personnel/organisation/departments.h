#pragma once

#include "personnel/personnel_components.h"

// The departments of the firm. Branches, teams and units are rows of the same table, kept by the HR module.
class Departments : public virtual PersonnelComponents {
public:
    Departments();
};
