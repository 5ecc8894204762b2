#pragma once

#include "foundation/rx_memory_data.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the templates module by name. Every topic of the module inherits it virtually.
class TemplateComponents : public TableModule {
public:
    const ModuleTable MakietyT = table(u"MakietyT"); // the documents, for the host's manager of templates
    const ModuleTable MakT = table(u"MakT");         // the templates
    const ModuleMemoryTable DMakietyT = memoryTable(u"DMakietyT"); // the templates of the current document

protected:
    TemplateComponents() : TableModule(u"RmlDM") {}
};
