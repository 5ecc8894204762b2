#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the transfers module by name. Every topic of the module inherits it virtually.
class TransfersComponents : public TableModule {
public:
    const ModuleTable TrescT = table(u"TrescT");
    const ModuleTable NPrzelewT = table(u"NPrzelewT");
    const ModuleTable PaczkaT = table(u"PaczkaT");
    const ModuleTable RodzPrzelT = table(u"RodzPrzelT");
    const ModuleTable RodzajeT = table(u"RodzajeT");
    const ModuleTable TmpRodzajeT = table(u"TmpRodzajeT");
    const ModuleTable TmpT = table(u"TmpT");
    const ModuleTable TmpBisT = table(u"TmpBisT");

    TDataSource *const PaczkaS = source(u"PaczkaS");

    TADOQuery *const NPrzelewQ = query(u"NPrzelewQ");

protected:
    TransfersComponents();
};
