#include "payroll/interpreter/adjusted_list.h"

#include "payroll/pay_component_module.h"

bool isComputedForAdjusted(const TSourceData &position, int component) {
    enum { difference = 1, nothing = 2 }; // Kod_KOR: what the adjustment pays
    const auto definition = position.Korekta ? MmDM->component(component) : nullptr;
    return definition && (definition->Kod_KOR == difference || definition->Kod_KOR == nothing);
}

PositionIdentity positionSummedFor(const TSourceData &position, int component) {
    PositionIdentity identity = position;
    if (!isComputedForAdjusted(position, component))
        identity.adjustedLists.clear();
    return identity;
}
