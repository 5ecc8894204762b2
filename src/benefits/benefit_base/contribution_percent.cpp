#include "benefits/benefit_base/contribution_percent.h"

#include "benefits/benefit_base/month_pay.h"
#include "foundation/rounding.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"

#include <QScopedValueRollback>

const TIdeArray leavePayFields = {SysField::TWynagUrlWyp,        SysField::TWynagUrlOkol,
                                  SysField::TWynagUrlOpDziec,    SysField::TWynagUrlNieobPlat,
                                  SysField::TWynagUrlDod,        SysField::TWynagUrlSzkol,
                                  SysField::TWynagUrlNieobPPracy};

TIdeArray topUpFields() {
    TIdeArray fields = {SysField::TWynagrUczniow};
    if (currentFirmValue(u"DodWyrDoPodst").toBool())
        fields.push_back(SysField::TDodWyr);
    return fields;
}

DayRange daysOfBaseMonth(CardMonth month) { return {month.first(), month.last()}; }

Money parameterOf(CardMonth month, QStringView name) {
    return MmDM->PobierzWartParametruOd(name, month.year, month.month, true);
}

double orNothing(const std::function<Money()> &sum) {
    try {
        return sum().toDouble();
    } catch (const DatabaseError &) {
        throw;
    } catch (const Exception &) {
        return 0;
    }
}

namespace {

ContributionPercent statutoryPercent(CardMonth month) {
    const auto percent = [month](QStringView name) { return parameterOf(month, name).toDouble(); };
    return {.E = MyRound(percent(u"proc_skladki_e_prac") + percent(u"proc_skladki_r_prac"), -2),
            .S = MyRound(percent(u"proc_skladki_ch"), -2)};
}

double percentOn(CardMonth month, double pay, double contributions) {
    return statutoryPercent(month).of(pay, contributions, currentFirmValue(u"Zaokr_proc_skl").toBool());
}

} // namespace

double contributionPercent(std::span<const int> employments, CardMonth month,
                           const ComponentCondition &counted) {
    const QScopedValueRollback forBase(LDM->averaging.InPodstChorCount, true);
    const DayRange days = daysOfBaseMonth(month);
    const TIdeArray topUps = topUpFields();
    double pay = 0, contributions = 0;
    for (const int employment : employments) {
        pay += orNothing([&] {
            return LDM->pzlstSumaSklWgKoduIKartoteki(counted, 0, employment, days, ssklWszystkie) +
                   LDM->pzlstSumaPolaWgNumeruIKartotekiEx(leavePayFields, employment, days) +
                   LDM->pzlstSumaPolaWgNumeruIKartotekiEx(topUps, employment, days);
        });
        contributions += orNothing([&] {
            return LDM->pzlstSumaSklWgKoduIKartotekiZUSPrac(counted, 0, employment, days) +
                   LDM->pzlstSumaPolaWgNumeruIKartotekiZUSPracEx(leavePayFields, employment, days) +
                   LDM->pzlstSumaPolaWgNumeruIKartotekiZUSPracEx(topUps, employment, days);
        });
    }
    return percentOn(month, pay, contributions);
}

double contributionPercentOfPeriods(int employment, CardMonth month) {
    const QScopedValueRollback forBase(LDM->averaging.InPodstChorCount, true);
    const ComponentCondition paidForPeriods = {kodWPC, warCustom, 2};
    const DayRange days = daysOfBaseMonth(month);
    return percentOn(
        month,
        LDM->pzlstSumaSklWgKoduIKartoteki(paidForPeriods, 0, employment, days, ssklWszystkie).toDouble(),
        LDM->pzlstSumaSklWgKoduIKartotekiZUSPrac(paidForPeriods, 0, employment, days).toDouble());
}
