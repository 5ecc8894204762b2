#pragma once

#include "payroll/built_ins/periods.h"
#include "payroll/interpreter/adjusted_list.h"
#include "payroll/interpreter/compiler.h"

#include <span>

// The functions that formulas may call. A new one: a function and a row in the file of its family.

int wholeNumber(double argument); // half to even; throws when no integer holds it

// One call, its arguments evaluated.
struct BuiltInCall {
    TCompiler &compiler;
    const TSourceData &Source;
    int ISkl; // the component whose formula calls
    const QString &name;
    std::span<const double> arguments;

    bool onList() const { return compiler.CompilingLista; }
    int count() const { return int(arguments.size()); }
    formulaPeriods::Days listPeriod() const { return {Source.DataOd, Source.DataDo}; }
    formulaPeriods::Days cardPeriod() const { return {Source.KpOd, Source.KpDo}; }
    formulaPeriods::Days componentPeriod() const { return {Source.SklDataOd, Source.SklDataDo}; }
    // Selectors are compared exactly: 0 is the list's period, 1 that of the cards.
    std::optional<formulaPeriods::Days> periodBy(double selector) const {
        return selector == 0 ? listPeriod() : selector == 1 ? std::optional(cardPeriod()) : std::nullopt;
    }
    TDateTime paymentDay() const {
        return isComputedForAdjusted(Source, ISkl) ? Source.KorDataW : Source.DataW;
    }
    // What the employment's contracts give a component, or one of their attributes, on average in those days.
    double ofContracts(int component, formulaPeriods::Days days, wwwzOps value) const;

    // The last so many arguments in their written order. It is the leading ones that may be left out: they
    // are 0.
    //     const auto [what, mode] = call.last<2>();
    template <size_t N>
    std::array<double, N> last() const {
        std::array<double, N> kept{};
        const size_t given = std::min(N, arguments.size());
        std::copy(arguments.end() - qsizetype(given), arguments.end(), kept.end() - qsizetype(given));
        return kept;
    }
    double lastOne() const { return last<1>()[0]; }
    int lastWhole() const { return wholeNumber(lastOne()); }

    // Works on every argument, from the last to the first. The result is the last answer that there was, else
    // 0.
    template <typename Work>
    double perArgument(Work work) const {
        double result = 0;
        for (auto argument = arguments.rbegin(); argument != arguments.rend(); ++argument)
            result = std::optional<double>(work(*argument)).value_or(result);
        return result;
    }
};

using Call = const BuiltInCall &;

struct BuiltIn {
    QStringView name;
    double (*compute)(Call call);
    std::optional<double> offList = {}; // the result outside pay lists, where it then computes nothing
};

// Names are in small letters. Every name that begins so calls a function that users keep on the server.
inline constexpr QStringView serverFunctionPrefix = u"sf_";
const BuiltIn *findBuiltIn(QStringView name);

// The families.
std::span<const BuiltIn> arithmeticBuiltIns(), positionBuiltIns(), parameterBuiltIns(), timeBuiltIns(),
    seniorityBuiltIns(), registerBuiltIns(), computationBuiltIns(), historyBuiltIns(), dateBuiltIns(),
    leaveBuiltIns();
