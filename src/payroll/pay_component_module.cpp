#include "payroll/pay_component_module.h"

#include "benefits/benefits_module.h"
#include "worktime/worktime_module.h"

void TMmDM::lookForChangedDefinitions() {
    const OneLook one;
    lookForChangedBonuses();
    lookForChangedComponents();
    lookForChangedFormulas();
    lookForChangedGroups();
    lookForChangedOptions();
    lookForChangedParameters();
    if (ZDM)
        ZDM->lookForChangedPieceworkKinds();
    if (dtmTabele)
        dtmTabele->lookForChangedDefinitions();
}
