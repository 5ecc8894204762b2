// Sums of the position's components by their codes.

#include "payroll/interpreter/compiler.h"
#include "payroll/tables/component_codes.h"
#include "platform/system/exception.h"

#include <bit>

using namespace Qt::StringLiterals;

namespace {

struct CodeTest {
    kodOps kod;
    warOps warunek;
    friend bool operator==(CodeTest, CodeTest) = default;
};

constexpr CodeTest testsOfSums[] = {
    {kodWRW, warEqual},
    {kodWPN, warAnd},
    {kodWPN, warAnd2},
    {kodWPU, warEqual},
    {kodWPC, warEqual},
    {kodWPO, warEqual},
    {kodWPO, warGreater},
    {kodWPZ, warEqual},
    {kodWRP, warEqual},
    {kodWRD, warEqual},
    {kodWPE, warEqual},
    // Not for nominal values:
    {kodRSK, warEqual},
    {kodPR, warEqual},
    {kodP8C, warEqual},
    {kodWDW, warEqual},
    {kodRW, warEqual},
    {kod26, warEqual},
};
constexpr auto testsOfNominalSums = std::span(testsOfSums).first<11>();

constexpr CodeTest testsOfPresence[] = {
    {kodPOB, warNotEqual}, {kodPOB, warGreater}, {kodWPN, warAnd}, {kodWPO, warEqual}, {kodRSK, warEqual},
};

constexpr std::pair<CodeTest, CodeTest> pairedTests[] = {
    {{kodWPO, warEqual}, {kodWPN, warAnd}},
    {{kodWPO, warGreater}, {kodWPZ, warEqual}},
    {{kodWPO, warEqual}, {kodWPZ, warEqual}},
    {{kod26, warEqual}, {kodWPZ, warEqual}},
};

// By kodOps; a slot doesn't keep the two that are missing.
constexpr int SlotCodes::*slotCodeOf[] = {
    nullptr,         &SlotCodes::POB, &SlotCodes::WRW, &SlotCodes::WPN, &SlotCodes::WPU, &SlotCodes::WPC,
    &SlotCodes::WPO, &SlotCodes::WPZ, &SlotCodes::WRP, &SlotCodes::WRD, &SlotCodes::WPE, &SlotCodes::RSK,
    &SlotCodes::PR,  &SlotCodes::P8C, nullptr,         &SlotCodes::WDW, &SlotCodes::RW,  &SlotCodes::_26,
};

bool passes(const ComponentSlot &slot, CodeTest test, int value) {
    return meetsCondition(slot.codes.*slotCodeOf[test.kod], test.warunek, value);
}

void checkKnown(CodeTest test, std::span<const CodeTest> known) {
    if (std::ranges::find(known, test) == known.end())
        refuseCondition(test.kod, test.warunek,
                        std::ranges::find(known, test.kod, &CodeTest::kod) != known.end());
}

void checkKnown(CodeTest first, CodeTest second) {
    if (std::ranges::count(pairedTests, std::pair(first, second)) > 0)
        return;
    const bool codesAreKnown = std::ranges::any_of(pairedTests, [&](const auto &pair) {
        return pair.first.kod == first.kod && pair.second.kod == second.kod;
    });
    const QString conditions =
        codesAreKnown ? u" i warunków %1, %2"_s.arg(first.warunek).arg(second.warunek) : QString();
    throw Exception(
        u"Obsługa kodów %1, %2%3 niezaimplementowana"_s.arg(first.kod).arg(second.kod).arg(conditions));
}

} // namespace

double TCompiler::sumByCode(kodOps kod, warOps warunek, int value, double ComponentSlot::*summed) const {
    double sum = 0;
    for (const ComponentSlot &slot : components)
        if (passes(slot, {kod, warunek}, value))
            sum += slot.*summed;
    return sum;
}

double TCompiler::SumaSkladnikowWgKodu(kodOps kod, warOps warunek, int value) const {
    if (!components.empty())
        checkKnown({kod, warunek}, testsOfSums);
    return sumByCode(kod, warunek, value, &ComponentSlot::SkladnikWw);
}

double TCompiler::SumaSkladnikowWgKoduNom(kodOps kod, warOps warunek, int value) const {
    if (!components.empty())
        checkKnown({kod, warunek}, testsOfNominalSums);
    return sumByCode(kod, warunek, value, &ComponentSlot::SkladnikNom);
}

double TCompiler::SumaSkladnikowWgKoduAnd(kodOps kod1, kodOps kod2, warOps warunek1, warOps warunek2,
                                          int value1, int value2) const {
    const CodeTest first = {kod1, warunek1}, second = {kod2, warunek2};
    if (!components.empty())
        checkKnown(first, second);
    double sum = 0;
    for (const ComponentSlot &slot : components)
        if (passes(slot, first, value1) && passes(slot, second, value2))
            sum += slot.SkladnikWw;
    return sum;
}

bool TCompiler::IstniejaSkladnikiWgKodu(kodOps kod, warOps warunek, int value) const {
    if (!components.empty())
        checkKnown({kod, warunek}, testsOfPresence);
    const CodeTest test = {kod, warunek == warAnd ? warAnd2 : warunek};
    return std::ranges::any_of(components,
                               [&](const ComponentSlot &slot) { return passes(slot, test, value); });
}

int TCompiler::GetFirstPOB() const {
    for (const ComponentSlot &slot : components)
        if (slot.codes.POB >= 1 && slot.codes.POB <= ValueSource::anyEngagement)
            return std::countr_zero(unsigned(slot.codes.POB)) + 1;
    return 0;
}
