// Formulas over the loaded position.

#include "payroll/built_ins/built_in.h"
#include "payroll/formulas/formula.h"
#include "payroll/interpreter/formula_reads.h"
#include "platform/system/exception.h"

#include <algorithm>
#include <unordered_map>

namespace {

struct Translated {
    Formula formula;
    FormulaReads reads;
};

FormulaReads readsOf(const Formula &formula) {
    constexpr QStringView valuesOfComponents[] = {{}, u"ww", u"wz", u"nom", u"wsp"};
    FormulaReads reads;
    formula.eachMention([&](QStringView function, int number, size_t place) {
        if (std::ranges::count(valuesOfComponents, function) > 0)
            reads.components.push_back(number);
        else if (function == u"sys")
            reads.fields.push_back(number);
        else if ((function == u"staz" && place == 0) || function == u"stla")
            reads.seniorityRates.push_back(number);
        else if ((function == u"godz" || function == u"godzw") && place == 0)
            reads.cardRows.push_back(number);
    });
    return reads;
}

// Every position, lap and interpreter meets the same few texts. None is dropped: an outer one may be running.
const Translated &translated(const QString &text, bool onPayList) {
    static std::unordered_map<QString, Translated> known[2];
    const auto found = known[onPayList].find(text);
    if (found != known[onPayList].end())
        return found->second;
    const Formula formula(text, onPayList, findBuiltIn);
    return known[onPayList].emplace(text, Translated{formula, readsOf(formula)}).first->second;
}

class PositionScope final : public Formula::Scope {
public:
    PositionScope(TCompiler &compiler, int ISkl) : compiler(compiler), ISkl(ISkl) {}

    double component(int id) override { return compiler.Pobierz_Skladnik(ISkl, id); }

    double call(const BuiltIn &function, const QString &name, std::span<const double> arguments) override {
        if (function.offList && !compiler.CompilingLista)
            return *function.offList;
        return function.compute({compiler, compiler.Source, ISkl, name, arguments});
    }

private:
    TCompiler &compiler;
    int ISkl;
};

} // namespace

const FormulaReads &FormulaReads::of(const QString &formula, bool onPayList) {
    static const FormulaReads nothing;
    try {
        return formula.isEmpty() ? nothing : translated(formula, onPayList).reads;
    } catch (const Exception &) {
        return nothing; // whoever computes it reports the mistake
    }
}

double TCompiler::Tlumacz(int ISkl, const QString &defin) {
    PositionScope scope(*this, ISkl);
    return translated(defin, CompilingLista).formula.value(scope);
}
