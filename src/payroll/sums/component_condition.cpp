#include "payroll/sums/component_condition.h"

#include "foundation/lib_general.h"
#include "payroll/components/component_definition.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct KnownPair {
    kodOps kod;
    warOps warunek;
};
constexpr KnownPair knownPairs[] = {
    {kodPOB, warEqual}, {kodPOB, warGreater}, {kodPOB, warLower},   {kodWRW, warEqual}, {kodWPN, warAnd},
    {kodWPU, warEqual}, {kodWPC, warEqual},   {kodWPC, warGreater}, {kodWPC, warLower}, {kodWPC, warCustom},
    {kodWPE, warEqual}, {kodRSK, warEqual},   {kodZ3, warEqual},
};

// The codes of the sick-pay base: pay by the half-year, quarter or year counts apart from that by the month.
bool isPaidEvery(int group, int code) {
    enum { month = 1, longerPeriod = 2 };
    const bool longer =
        (code >= 11 && code <= 19) || (code >= 21 && code <= 29) || (code >= 31 && code <= 35);
    return code >= 1 && group == (longer ? longerPeriod : month);
}

} // namespace

bool ComponentCondition::isMetBy(const ComponentDefinition &component) const {
    if (kod == kodNone)
        return true;
    if (std::ranges::none_of(knownPairs,
                             [&](KnownPair known) { return known.kod == kod && known.warunek == warunek; })) {
        const bool codeIsKnown = std::ranges::find(knownPairs, kod, &KnownPair::kod) != std::end(knownPairs);
        const QString condition = codeIsKnown ? u" i warunku %1"_s.arg(int(warunek)) : QString();
        Lib::RaiseException(u"LDM: Obsługa kodu %1%2 niezaimplementowana"_s.arg(int(kod)).arg(condition));
    }
    const int code = component.code(kod);
    if (kod == kodWPC && warunek == warCustom)
        return isPaidEvery(value, code);
    if (kod == kodWPC && warunek == warLower && code < 1) // in no base at all
        return false;
    return meetsCondition(code, warunek, value);
}
