#include "benefits/benefit_base/benefit_base.h"
#include "benefits/benefit_base/contribution_percent.h"
#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "foundation/dates/okres.h"
#include "foundation/rounding.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

#include <cmath>

namespace {

// The contract, or what the benefit is for, admits a lower base.
bool hasNoLeastBase(const TDataSet &card) {
    if (DetailRows(*LDM->TmpUmPracaT, byConclusion).empty())
        return false;
    const TDateTime from = card[u"OKRES_OD"].AsDateTime(), to = card[u"OKRES_DO"].AsDateTime();
    constexpr int firstWithout = 2, lastWithout = 5; // young workers: they have a wage of their own
    const long kind = std::lrint(contractTerm(ContractItem::employeeKind, from, to));
    return ZDM->ZeroMinKraj || isAbroad(card[u"R_NIEOB"].AsInteger()) ||
           (kind >= firstWithout && kind <= lastWithout) ||
           std::lrint(contractTerm(ContractItem::firstJob, from, to)) == 1;
}

// An agency worker who came or goes within the month has earned only a part of the minimum wage.
double shareOfMonth(CardMonth month) {
    const TDateTime hired = PDM->ZatrT[u"Od"].AsDateTime(), left = PDM->ZatrT[u"Do"].AsDateTime();
    const bool leaves = left != 0 && left - month.first() < _SredniaIloscDniWMiesiacu,
               came = month.last() - hired < _SredniaIloscDniWMiesiacu;
    if (!PDM->isAgencyWorker() || (!leaves && !came))
        return 1;
    constexpr int monthsBefore = 2;
    dtmTabele->CzytajLastRok(month.year, month.month, monthsBefore);
    const WholeDays all = WholeDays::ofMonths(month, month),
                    own = WholeDays::between(hired, left).within(all);
    const auto workingDaysOf = [](WholeDays days) {
        return days.isEmpty() ? 0 : dtmTabele->GetDaysOdDo(days.from, days.to, 0, workingDays, false, true);
    };
    const int days = workingDaysOf(all);
    return days > 0 ? double(workingDaysOf(own)) / days : 1;
}

} // namespace

void BenefitBase::NajnKrajowa() {
    if (!KartZasT->Editing())
        return;
    if (hasNoLeastBase(*KartZasT))
        return setWhenOther(KartZasT[u"NAJN_KRAJ"], Money());
    const CardMonth month = CardMonth::of(KartZasT[u"OKRES_DO"].AsDateTime());
    const auto parameter = [month](QStringView name) { return parameterOf(month, name).toDouble(); };
    double least = KartZasT[u"ETAT"].AsFloat() * parameter(u"min_kraj");
    if (Odbruttow)
        least *= (100 - MyRound(parameter(u"proc_skladki_e_prac") + parameter(u"proc_skladki_r_prac") +
                                    parameter(u"proc_skladki_ch"),
                                -2)) /
                 100;
    least = MyRound(MyRound(least, -2) * shareOfMonth(month), -2);
    setWhenOther(KartZasT[u"NAJN_KRAJ"], Money::fromDouble(least));
}
