#include "payroll/built_ins/contract_dates.h"

#include "personnel/personnel_module.h"

namespace formulaPeriods {

TDateTime contractPeriodStart() { return PDM->UmPracaT[u"OkresOd"].AsDateTime(); }

Days contractWork() {
    constexpr TDateTime openEnd = 99999;
    const TField &end = PDM->UmPracaT[u"Data_zakonczenia_pracy"];
    return {PDM->UmPracaT[u"Data_rozpoczecia_pracy"].AsDateTime(), end.IsNull() ? openEnd : end.AsDateTime()};
}

} // namespace formulaPeriods
