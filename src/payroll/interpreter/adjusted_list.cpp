#include "payroll/interpreter/adjusted_list.h"

#include "payroll/pay_component_module.h"

bool isComputedForAdjusted(const TSourceData &position, int component) {
    const auto definition = position.Korekta ? MmDM->component(component) : nullptr;
    return definition &&
           (definition->Kod_KOR == AdjustedPay::difference || definition->Kod_KOR == AdjustedPay::nothing);
}

PositionIdentity positionSummedFor(const TSourceData &position, int component) {
    PositionIdentity identity = position;
    if (!isComputedForAdjusted(position, component))
        identity.adjustedLists.clear();
    return identity;
}
