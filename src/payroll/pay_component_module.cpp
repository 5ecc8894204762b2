#include "payroll/pay_component_module.h"

#include "worktime/worktime_module.h"

void TMmDM::lookForChangedDefinitions() {
    lookForChangedBonuses();
    lookForChangedComponents();
    lookForChangedGroups();
    lookForChangedParameters();
    if (dtmTabele)
        dtmTabele->lookForChangedDefinitions();
}
