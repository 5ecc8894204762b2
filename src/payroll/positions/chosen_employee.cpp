#include "payroll/positions/chosen_employee.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"
#include "tables/host_rows.h"

#include <optional>

namespace {

struct Chosen {
    QByteArray employee;
    RowPositions details;
};

std::optional<Chosen> chosen; // while pay is at work, and until they have returned

void returnToChosen() {
    const std::optional<Chosen> back = std::exchange(chosen, {});
    if (!back)
        return;
    try {
        PDM->PracownikT->returnWithoutReading(back->employee);
    } catch (const Exception &) { // a row that is gone hides no error of the work
    }
    back->details.restore();
}

// The employee's scroll moves tables of other modules, and a row that is being entered must not wait for its
// master.
bool mayReturnLater(const RADOTable &employees) {
    return !anyWindowExists() && !MainVar::mainExDzial && !MainVar::mainPracAsFirm && !employees.Editing() &&
           !employees.MasterDetailEdited();
}

} // namespace

ChosenEmployee::ChosenEmployee() {
    if (atWork++ > 0 || !PDM || !PDM->PracownikT->Active())
        return;
    isOutermost = true;
    PDM->PracDaneT
        ->Reopen(); // a host may have closed it, and without a birth date others pay the tax of the young
    RADOTable &employees = *PDM->PracownikT;
    if (!employees.CallOff() || !chosen)
        chosen = Chosen{employees.positionWithoutReading(), RowPositions(employees)};
}

ChosenEmployee::~ChosenEmployee() {
    --atWork;
    if (!isOutermost || !PDM || !PDM->PracownikT->Active())
        return;
    if (mayReturnLater(*PDM->PracownikT))
        PDM->PracownikT->PutOff(returnToChosen);
    else
        returnToChosen();
}
