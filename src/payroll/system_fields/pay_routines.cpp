#include "payroll/system_fields/pay_routines.h"

#include "personnel/personnel_module.h"

TDataSet &taxSettings() { return PDM->POdliczT[u"GLOBAL"].AsBoolean() ? *PDM->POdliczT : *PDM->ZatrT; }
