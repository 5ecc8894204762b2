// Formulas over the loaded position.

#include "payroll/built_ins/built_in.h"
#include "payroll/formulas/formula.h"

#include <unordered_map>

namespace {

// Every position, lap and interpreter meets the same few texts. None is dropped: an outer one may be running.
const Formula &translated(const QString &text, bool onPayList) {
    static std::unordered_map<QString, Formula> known[2];
    return known[onPayList].try_emplace(text, text, onPayList, findBuiltIn).first->second;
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

double TCompiler::Tlumacz(int ISkl, const QString &defin) {
    PositionScope scope(*this, ISkl);
    return translated(defin, CompilingLista).value(scope);
}
