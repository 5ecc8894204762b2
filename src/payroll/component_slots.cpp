#include "payroll/component_slots.h"

#include "main/data.h"

using namespace Qt::StringLiterals;

void ComponentSlots::CheckMaxPola() {
    MaxSkladnik = DM->ReadProgramIniInt(u"LDM"_s, u"MaxSkladnik"_s, usualSlots);
    MaxPola = MaxSystemowe + MaxSkladnik;
}
