#include "payroll/positions/former_claims.h"

#include "payroll/formulas/formula.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"

#include <algorithm>

namespace claims {

// A formula behind a typed value may not run, and that value still pays what it had claimed.
void FormerClaims::begin() {
    released.clear();
    typedKinds.clear();
    for (const ComponentSlot &slot : Compiler.componentSlots())
        if (const auto component = slot.SkladnikKorekta != 0 ? MmDM->component(slot.Skladnik) : nullptr)
            for (const QString *formula :
                 {&component->Definicja, &component->Definicja1, &component->Definicja2})
                noteTypedKinds(*formula);
}

void FormerClaims::noteTypedKinds(const QString &formula) {
    for (qsizetype at = formula.indexOf(call.name); at >= 0; at = formula.indexOf(call.name, at + 1)) {
        const qsizetype opening = at + call.name.size() - 1;
        const QStringView arguments =
            QStringView(formula).sliced(opening + 1, closingBracket(formula, opening) - opening - 1);
        const QList<QStringView> each = arguments.split(u',');
        const qsizetype place = each.size() - call.kindFromEnd;
        bool isNumber = false;
        const int kind = place >= 0 && place < each.size() ? each[place].toInt(&isNumber) : 0;
        const bool takesAll = !isNumber || (kind == 0 && call.zeroTakesAll);
        typedKinds.push_back(takesAll ? std::nullopt : std::optional(kind));
    }
}

bool FormerClaims::isBehindTypedValue(int kind) const {
    return std::ranges::any_of(typedKinds,
                               [kind](const std::optional<int> &typed) { return !typed || *typed == kind; });
}

// A correction claims for the position that it corrects, and only the list tells what it has claimed itself.
// Old claims name none.
void FormerClaims::release(int entry, int kind, int &position, int &list) {
    const TSourceData &source = Compiler.Source;
    const bool isOwn = list == source.ILista || (list == 0 && source.IPozListy == source.IPozListy2);
    if (position == 0 || position != source.IPozListy2 || !isOwn || isBehindTypedValue(kind))
        return;
    released.emplace(entry, position);
    position = list = 0;
}

void FormerClaims::giveUp(PaidEntry &entry) {
    released.emplace(entry.I, entry.I_POZLISTY);
    entry.I_POZLISTY = entry.I_LISTY = 0;
}

} // namespace claims
