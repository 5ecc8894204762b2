#pragma once

#include "payroll/interpreter/absence_parts.h"

#include <functional>

class TCompiler;
struct ComponentDefinition;

// What the absences of a month leave of one of its monthly components.
struct ComponentReduction {
    ReductionCodes codes;
    AbsenceParts parts;
    double left = 1;

    static ComponentReduction of(const TCompiler &compiler, const ComponentSlot &slot,
                                 const ComponentDefinition &definition);
    // Of a month that was paid before, by the absences that are known now. A list counts only those for which
    // it has a field.
    static ComponentReduction of(const TSourceData &month, const ComponentDefinition &definition,
                                 const std::function<bool(int field)> &isOnList);
    void explain(const TCompiler &compiler, TInfoSkl &info) const;
};

bool isPaidByTheHour(const ComponentDefinition &component);
bool isLoweredByAbsence(const ComponentDefinition &component);
