#pragma once

#include "tables/description/component_data.h"

#include <map>

// A table as hosts open it.
struct Register {
    const tables::Module *module;
    const tables::Component *component;
};

// By the names under which hosts open them, in the modules that a session makes; without the second views for
// looking up.
std::map<QStringView, Register> allRegisters();
