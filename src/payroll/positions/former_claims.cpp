#include "payroll/positions/former_claims.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"

#include <algorithm>

namespace claims {

void FormerClaims::begin() {
    released.clear();
    claimant = isCalledBesideTypedValue() ? 0 : Compiler.Source.IPozListy2;
}

// A correction claims for the position that it corrects, and only the list tells what it has claimed itself.
// Old claims name none.
void FormerClaims::release(int entry, int &position, int &list) {
    const TSourceData &source = Compiler.Source;
    const bool isOwn = list == source.ILista || (list == 0 && source.IPozListy == source.IPozListy2);
    if (position == 0 || position != claimant || !isOwn)
        return;
    released.emplace(entry, position);
    position = list = 0;
}

void FormerClaims::giveUp(PaidEntry &entry) {
    released.emplace(entry.I, entry.I_POZLISTY);
    entry.I_POZLISTY = entry.I_LISTY = 0;
}

// Such a formula may not run, and the typed value still pays what it had claimed.
bool FormerClaims::isCalledBesideTypedValue() const {
    return std::ranges::any_of(Compiler.componentSlots(), [this](const ComponentSlot &slot) {
        if (slot.SkladnikKorekta == 0)
            return false;
        const auto component = MmDM->component(slot.Skladnik);
        return component && (component->Definicja.contains(call) || component->Definicja1.contains(call) ||
                             component->Definicja2.contains(call));
    });
}

} // namespace claims
