#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the rights module by name. Every topic of the module inherits it virtually.
class RightsComponents : public TableModule {
public:
    const ModuleTable RightsT = table(u"RightsT");
    const ModuleTable TbRightsT = table(u"TbRightsT");
    const ModuleTable FdRightsT = table(u"FdRightsT");
    const ModuleTable _TbRightsT = table(u"_TbRightsT");
    TDataSource *const RightsS = source(u"RightsS");
    TDataSource *const TbRightsS = source(u"TbRightsS");

protected:
    RightsComponents();

    // Of the group on which RightsT stands.
    int groupIde() const { return RightsT[u"X_I"].AsInteger(); }
    QString groupName() const { return RightsT[u"NAZWA"].AsString(); }

    static void tellHost(int message);
};
