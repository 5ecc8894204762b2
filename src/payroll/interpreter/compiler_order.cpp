// What reads what: people put the columns of a list into any order, and that must not change the pay.

#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/computing_order.h"
#include "payroll/interpreter/correction_groups.h"
#include "payroll/interpreter/formula_reads.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_lists.h"
#include "payroll/system_fields/system_field.h"

#include <cmath>
#include <numeric>

void TCompiler::arrange() {
    componentsReadTotals = needsWholeLaps = isUnsettled = false;
    arrangeComponents();
    if (Mode != compOnlySkladnik)
        arrangeFields();
}

void TCompiler::arrangeComponents() {
    const auto eachRead = [this](int place, const auto &read) {
        const int id = components[size_t(place)].Skladnik;
        const auto definition = MmDM->component(id);
        if (!definition)
            return;
        for (const QString *formula :
             {&definition->Definicja, &definition->Definicja1, &definition->Definicja2}) {
            const FormulaReads &reads = FormulaReads::of(*formula, CompilingLista);
            if (std::ranges::any_of(reads.fields, isMadeOfPay))
                (definition->Kod_GPL == lastOfAll ? needsWholeLaps : componentsReadTotals) = true;
            for (const int other : reads.components)
                if (const int slot = NrSklad(other); slot > 0 && other != id) // itself means its given value
                    read(slot - 1);
        }
    };
    const ComputingOrder order = ComputingOrder::of(SkladnikCount(), eachRead);
    componentsReadEachOther = order.goesInCircles;
    componentOrder.clear();
    for (const int place : order.places)
        componentOrder.push_back(place + 1);
}

// The catalogue has them as their rules read each other, but for what is taken off the pay. Only users'
// formulas may read later ones.
void TCompiler::arrangeFields() {
    const auto placeOf = [](int id) -> std::pair<int, int> {
        const auto &inTurn = fieldLists::savingsAndDebts;
        const auto turn = std::ranges::find(inTurn, id);
        return turn == inTurn.end()
                   ? std::pair(systemField(id).nr_pola, 0)
                   : std::pair(systemField(*inTurn.begin()).nr_pola, int(turn - inTurn.begin()));
    };
    std::vector<std::pair<int, int>> places(1);
    for (const FieldSlot &slot : fields)
        places.push_back(slot.Systemowe > 0 ? placeOf(slot.Systemowe) : std::pair(0, 0));
    const auto place = [&](int slot) { return places[size_t(slot)]; };
    fieldOrder.resize(fields.size());
    std::iota(fieldOrder.begin(), fieldOrder.end(), 1);
    std::ranges::stable_sort(fieldOrder, {}, place);
    for (const int slot : fieldOrder)
        if (const int id = fieldAt(slot).Systemowe; id > 0 && !systemField(id).definicja.isEmpty())
            needsWholeLaps |= std::ranges::any_of(
                FormulaReads::of(systemField(id).definicja, CompilingLista).fields,
                [&](int other) { return IstniejePole(other) && place(NrSys(other)) > place(slot); });
}

// --- Until nothing changes

// Beyond the laps, for formulas that read what is computed behind them.
void TCompiler::settle() {
    if (CG.isUsed() || !(componentsReadTotals || needsWholeLaps) || Mode == compOnlySkladnik)
        return;
    LastLoop = false; // the laps have given their warnings
    repeatUntilSettled([this] {
        const std::vector<double> before = currentValues();
        computeComponents();
        if (!needsWholeLaps && currentValues() == before)
            return; // the fields, which take longer, would not change either
        if (Mode == compStandard)
            LDM->recountPaidNotes();
        computeFields();
        CompileMode2022();
        passesAfterTheFields(false);
    });
}

void TCompiler::repeatUntilSettled(const std::function<void()> &round) {
    constexpr int mostRounds = 50;
    constexpr double endless = 1e9; // what grows further could not even be stored
    isUnsettled = false;
    std::vector<double> last = currentValues(), beforeLast;
    for (int rounds = 0; rounds < mostRounds; ++rounds) {
        round();
        std::vector<double> now = currentValues();
        if (now == last)
            return;
        // An addition that rounds the net pay has nothing left to round once it is paid: such values swing
        // between two states. Wherever they began, they end in the one that pays it.
        if (now == beforeLast) {
            if (last > now)
                round();
            return;
        }
        if (std::ranges::any_of(now, [](double value) { return std::abs(value) > endless; }))
            break;
        beforeLast = std::exchange(last, std::move(now));
    }
    isUnsettled = true;
}

// All that formulas read, behind the sum of the components.
std::vector<double> TCompiler::currentValues() const {
    std::vector<double> values = {0};
    for (const ComponentSlot &slot : components) {
        values.front() += slot.SkladnikWw;
        values.insert(values.end(), {slot.SkladnikWz, slot.SkladnikWw, slot.SkladnikNom, slot.SkladnikWsp,
                                     slot.wholeMonth});
    }
    for (const FieldSlot &slot : fields)
        values.push_back(slot.SystemoweWw);
    return values;
}
