#pragma once

#include "hr/administration_components.h"

// The library of tasks from which the descriptions of positions are made.
class JobTasks : public virtual AdministrationComponents {
public:
    JobTasks();

    // The current position has that task already, in another row of its description than this one.
    bool JestZadanie(int IZadania, int IOpisuStanowiska);
};
