#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the module of statements, jobs and documents by name. Every topic of the module inherits
// it virtually.
class GeneralComponents : public TableModule {
public:
    const ModuleTable tblZestawienia = table(u"tblZestawienia");
    const ModuleTable tblRightsZest = table(u"tblRightsZest");
    const ModuleTable tblZestGrp = table(u"tblZestGrp");
    const ModuleTable tblActZest = table(u"tblActZest");
    const ModuleTable tblLkMakiety = table(u"tblLkMakiety");
    const ModuleTable LogT = table(u"LogT");
    const ModuleTable tblServer = table(u"tblServer");
    const ModuleTable _tblServer = table(u"_tblServer");
    const ModuleTable tblTrans = table(u"tblTrans");
    const ModuleTable _tblTrans = table(u"_tblTrans");
    const ModuleTable tblPrint = table(u"tblPrint");
    const ModuleTable tblMsg = table(u"tblMsg");
    const ModuleTable tblSrvJobs = table(u"tblSrvJobs");
    const ModuleTable _tblSrvJobs = table(u"_tblSrvJobs");
    const ModuleTable DocT = table(u"DocT");
    const ModuleTable CheckT = table(u"CheckT");

    TDataSource *const dsZestawienia = source(u"dsZestawienia");
    TDataSource *const dsRightsZest = source(u"dsRightsZest");
    TDataSource *const dsActZest = source(u"dsActZest");

protected:
    GeneralComponents();
};
