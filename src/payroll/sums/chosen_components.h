#pragma once

#include "payroll/sums/component_sets.h"
#include "payroll/sums/stored_positions.h"

// The components that a sum by code takes.
class ChosenComponents {
public:
    ChosenComponents(const ComponentSets &sets, const ComponentCondition &condition, ssklOps mode);

    bool has(const StoredValues::Component &component) const;
    bool hasAny(std::span<const StoredValues::Component> components) const;
    Money sum(std::span<const StoredValues::Component> components) const; // of the computed values

private:
    const ComponentSets &sets;
    const ComponentCondition condition;
    const ComponentDefinitions definitions;
    std::optional<std::vector<int>> limited; // to these
};
