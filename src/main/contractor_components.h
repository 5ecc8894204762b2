#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the contractors module by name. Every topic of the module inherits it virtually.
class ContractorComponents : public TableModule {
public:
    const ModuleTable KontrT = table(u"KontrT");
    const ModuleTable UwagaT = table(u"UwagaT");
    const ModuleTable LkKontrT = table(u"LkKontrT");

    TDataSource *const KontrTSource = source(u"KontrTSource");

    TADOQuery *const UniqueNipQ = query(u"UniqueNipQ");
    TADOQuery *const PrzeterminowaneQ = query(u"PrzeterminowaneQ");
    TADOQuery *const OdsetkiQ = query(u"OdsetkiQ");

protected:
    ContractorComponents();
};
