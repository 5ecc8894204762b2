#include "payroll/calculator/middle_class_relief.h"

#include <algorithm>

namespace {

constexpr double middlePay = 8549;
constexpr MiddleClassRange ranges[] = {
    {5701, middlePay, 0.0668, -380.50, u" * 6.68% - 380,50 zł) / 0,17 = "},
    {middlePay, highestMiddleClassPay, -0.0735, 819.08, u" * (-7.35%) + 819,08 zł) / 0,17 = "},
};

} // namespace

const MiddleClassRange *middleClassRange(double gross) {
    const auto range = std::ranges::find_if(
        ranges, [&](const MiddleClassRange &each) { return gross >= each.from && gross <= each.until; });
    return range != std::end(ranges) ? range : nullptr;
}

Money middleClassRelief(double gross) {
    const MiddleClassRange *range = middleClassRange(gross);
    return range ? Money::fromDouble((gross * range->rate + range->addition) / 0.17) : Money();
}
