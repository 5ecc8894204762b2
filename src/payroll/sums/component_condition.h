#pragma once

#include "payroll/interpreter/code_conditions.h"

struct ComponentDefinition;

// What a sum asks of the components that it adds up.
struct ComponentCondition {
    kodOps kod = kodNone; // with kodNone all of them meet it
    warOps warunek = warNone;
    int value = 0;

    // Fails for a pair of code and condition that sums over pay lists don't know.
    bool isMetBy(const ComponentDefinition &component) const;
};
