#include "payroll/interpreter/adjusted_list.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "personnel/personnel_module.h"

#include <algorithm>

bool isComputedForAdjusted(const TSourceData &position, int component) {
    const auto definition = position.paysDifference() ? MmDM->component(component) : nullptr;
    return definition &&
           (definition->Kod_KOR == AdjustedPay::difference || definition->Kod_KOR == AdjustedPay::nothing);
}

PositionIdentity positionSummedFor(const TSourceData &position, int component) {
    PositionIdentity identity = position;
    if (!isComputedForAdjusted(position, component))
        identity.adjusted.clear();
    return identity;
}

bool takesEntry(int payer, int position) {
    const TSourceData &s = Compiler.Source;
    if (payer == position || !s.paysDifference())
        return payer == 0 || payer == position;
    const int component = PDM->CurrentISkladnik, slot = Compiler.NrSklad(component);
    if (payer != 0)
        return position == s.IPozListy2 && isComputedForAdjusted(s, component) &&
               std::ranges::count(s.adjusted, payer, &EarlierPosition::X_I) > 0;
    const auto definition = MmDM->component(component);
    return !s.Korekta || !definition || definition->Kod_KOR != AdjustedPay::nothing ||
           (slot > 0 && Compiler.componentAt(slot).SkladnikKorekta & computedValueFixed);
}

QString furtherPayers(int position) {
    QString payers;
    if (const TSourceData &s = Compiler.Source; position == s.IPozListy2)
        for (const EarlierPosition &each : s.adjusted)
            payers += u',' + QString::number(each.X_I);
    return payers;
}
