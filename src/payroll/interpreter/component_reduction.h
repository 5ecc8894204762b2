#pragma once

#include "payroll/interpreter/absence_parts.h"

class TCompiler;
struct ComponentDefinition;

// What the absences of a position leave of one of its monthly components.
struct ComponentReduction {
    ReductionCodes codes;
    AbsenceParts parts;
    double left = 1;

    static ComponentReduction of(const TCompiler &compiler, const ComponentSlot &slot,
                                 const ComponentDefinition &definition);
    void explain(const TCompiler &compiler, TInfoSkl &info) const;
};
