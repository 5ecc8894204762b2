#include "worktime/leave/leave_card.h"

#include "main/firms/current_firm.h"
#include "personnel/personnel_module.h"

bool LeaveCard::IsTeacher() {
    constexpr int school = 1, teachers = 1;
    return PDM->ZatrT[u"Grupa_zawodowa"].AsInteger() == teachers &&
           currentFirmValue(u"Rodzaj_jednostki").toInt() == school;
}

bool LeaveCard::IsTymczasowy() { return PDM->isAgencyWorker(); }
