#include "payroll/sums/chosen_components.h"

#include "payroll/pay_component_module.h"

ChosenComponents::ChosenComponents(const ComponentSets &sets, const ComponentCondition &condition,
                                   ssklOps mode)
    : sets(sets), condition(condition), definitions(MmDM->components()) {
    if (mode == ssklZAktualnejListy)
        sets.pzlstPrepareCurrentListaSkl(limited.emplace());
    else if (mode == ssklZAngazu)
        sets.pzlstPrepareCurrentListaSklAngaz(limited.emplace());
}

bool ChosenComponents::has(const StoredValues::Component &component) const {
    const ComponentDefinition *definition = component.isColumn ? definitions.find(component.id) : nullptr;
    return definition && (!limited || ComponentSets::pzlstIsInCurrentListaSkl(*limited, component.id)) &&
           sets.pzlstSkladnikSpelniaWarunek(*definition, condition);
}

bool ChosenComponents::hasAny(std::span<const StoredValues::Component> components) const {
    return std::ranges::any_of(components, [this](const auto &component) { return has(component); });
}

Money ChosenComponents::sum(std::span<const StoredValues::Component> components) const {
    Money sum;
    for (const StoredValues::Component &component : components)
        if (has(component))
            sum += component.WW;
    return sum;
}
