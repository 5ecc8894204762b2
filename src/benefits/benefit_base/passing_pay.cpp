#include "benefits/benefit_base/passing_pay.h"

#include "benefits/benefit_base/base_codes.h"
#include "benefits/benefit_base/counted_employments.h"
#include "hr/administration_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "worktime/work_context.h"

// A sum by a code tells which components it has found.
PassingPay PassingPay::in(DayRange days, const BaseCodes &codes) {
    days.to = std::min(days.to, CardMonth::of(days.from).last()); // a new note is still to be cut there
    PassingPay found{.allowances = {},
                     .mandates = countedContracts(*PDM->UmZlecT, days.from),
                     .works = countedContracts(*PDM->UmDzieloT, days.from)};
    const int employment = worktime::employment();
    const auto add = [&found] { // once, however often the terms change within these days
        std::ranges::copy_if(LDM->SklPrzyzn, std::back_inserter(found.allowances), [&](int component) {
            return std::ranges::count(found.allowances, component) == 0;
        });
    };
    for (const int code : {BaseShare::ofContractIfGranted, BaseShare::nominalIfGranted})
        if (codes.has(code)) {
            constexpr int monthly = 0;
            PDM->SkladnikZAktZatrWOkresieWgKodu(0, employment, days.from, days.to, kodWPC, warEqual, code,
                                                ssklWszystkie, wwwzWyliczony, true, true, monthly);
            add();
        }
    for (const int code : {BaseShare::ofDataIfGranted, BaseShare::nominalIfGrantedByData})
        if (codes.has(code)) {
            PDM->SkladnikZDanDoNaliczWgKodu(kodWPC, warEqual, code, employment, days.from, days.to, false);
            add();
        }
    std::ranges::copy_if(codes.SklOkr, std::back_inserter(found.allowances), [&](int component) {
        return BDM->SkladnikOkresowy(component, employment, days.from, days.to) > Money();
    });
    return found;
}

PassingPay PassingPay::without(const PassingPay &other) const {
    const auto rest = [](std::vector<int> all, const std::vector<int> &others) {
        std::erase_if(all, [&](int each) { return std::ranges::count(others, each) > 0; });
        return all;
    };
    return {rest(allowances, other.allowances), rest(mandates, other.mandates), rest(works, other.works)};
}
