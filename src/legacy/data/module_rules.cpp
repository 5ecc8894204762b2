#include "legacy/data/module_rules.h"

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "legacy/data/card_tables.h"
#include "legacy/data/employee_relief.h"
#include "legacy/data/fixed_filters.h"
#include "legacy/data/remembered_rows.h"
#include "legacy/data/shown_values.h"
#include "legacy/data/table_upkeep.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

void addEarlierRules(TDataModule &module) {
    addEarlierUpkeep(module);
    if (&module == DM) {
        forgetRememberedRows();
    } else if (&module == PDM) {
        keepReliefOfEmployees(PDM->POdliczT);
        showEffectiveDates(*PDM->PracownikT, u"Data_zatrudnienia", u"Data_zwolnienia");
        showEffectiveDates(*PDM->ZatrT, u"Od", u"Do");
        for (RADOTable *employments : {PDM->ZatrT, PDM->ZatrAllT})
            findCurrentOnEveryServer(*employments);
    } else if (&module == ZDM) {
        describeSickNotes(ZDM->TmpKartZasT);
        for (RADOTable *months : {ZDM->PozBoT1, ZDM->PozBoT2})
            filterMonthsByServer(*months);
    } else if (&module == BDM) {
        for (const ModuleTable &employees : {BDM->GrafikPPracT, BDM->GrafikUrlPracT})
            nameMissingDepartment(employees);
    } else if (&module == dtmTabele) {
        keepCardParameters(*dtmTabele->tblParKartyPracy);
        roundToMinutes(dtmTabele->tblKPInfo);
    }
}
