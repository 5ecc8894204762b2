#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the synchronisation module by name. Every topic of the module inherits it virtually.
class SynchronisationComponents : public TableModule {
public:
    const ModuleTable tblZASync = table(u"tblZASync");

protected:
    SynchronisationComponents();
};
