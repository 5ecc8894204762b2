#include "documents/bailiff_certificate/pay_rate.h"

#include "documents/engine/tag_modifiers.h"
#include "payroll/tables/component_codes.h"

#include <ranges>

QString payRate(std::span<const RatedPay> pay) {
    static constexpr struct {
        int kind;
        QStringView text;
    } rates[] = {
        {ComponentKind::basicPay, u"zasadniczej %1 miesięcznie "},
        {ComponentKind::hourlyPay, u"godzinowej %1 za godzinę "},
        {ComponentKind::piecework, u"akordowej %1 "},
    };
    for (const auto &rate : rates)
        for (const RatedPay &each : pay | std::views::reverse)
            if (each.kind == rate.kind)
                return rate.text.toString().arg(currencyText(each.amount));
    return {};
}
