/*
 * Narrows what is counted over the buffered days: to one engagement, or to months from the
 * employment's first.
 */
#include "worktime/months/buffered_days.h"

#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"

int countedEngagement(bool Url) { return Url && LDM ? LDM->IAngazForUrl : 0; }

TDateTime notBeforeEmployment(TDateTime from) {
    const TDateTime start = PDM->ZatrT[u"Od"].AsDateTime();
    return start > from ? CardMonth::of(start).first() : from;
}
