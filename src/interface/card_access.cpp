#include "interface/card_access.h"

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "main/rights/right_tables.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace RApi {

TdtmTabele &workTime() {
    if (!DM || !PDM || !LDM || !ZDM || !BDM || !dtmTabele)
        throwMissingModule();
    PDM->PracownikT->Reopen();
    PDM->ZatrT->Reopen(true);
    dtmTabele->openCards();
    return *dtmTabele;
}

TdtmTabele &workTimeOfEmployment() {
    TdtmTabele &module = workTime();
    if (worktime::employment() == 0)
        throw Exception(u"Brak aktualnego zatrudnienia"_s);
    return module;
}

void requireShown(const RADOTable &table) {
    if (table.RFilter == rights::noRowsCondition)
        throw Exception(u"Nie masz praw do przeglądania (%1)"_s.arg(table._OutTableName));
}

qint32 *elementOf(NominalDay &day, int number) {
    const NumberedFromOne<qint32 *, 3> elements = {{&day.NDP, &day.NGPK, &day.NGP}};
    return elements.has(number) ? elements[number] : nullptr;
}

qint32 *elementOf(DayRecord &day, int number) {
    return number >= 0 && number < day.count ? &day[number] : nullptr;
}

} // namespace RApi
