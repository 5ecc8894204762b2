#pragma once

#include "hr/administration_components.h"

// Earlier and current employments side by side, with their absences and contracts.
class HistoryViews : public virtual AdministrationComponents {
public:
    HistoryViews();
};
