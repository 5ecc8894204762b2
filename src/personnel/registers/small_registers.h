#pragma once

#include "personnel/personnel_components.h"

// Registers of an employee that need only defaults and upkeep: military service, private cars, medical
// examinations.
class SmallRegisters : public virtual PersonnelComponents {
public:
    SmallRegisters();

private:
    void SamochodTBeforeOpen();
    void BadaniaTBeforeOpen();
    void BadaniaTNewRecord();
};
