#pragma once

#include "tables/table_module.h"

inline class TRmlDM *RmlDM = nullptr;

// Templates of documents.
class TRmlDM final : public TableModule {
public:
    TRmlDM() : TableModule(u"RmlDM") {}

private:
    GlobalInstance<TRmlDM> instance{RmlDM, this};
};
