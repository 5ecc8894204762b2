#pragma once

#include "tables/table_module.h"

inline class TPrzDM *PrzDM = nullptr;

// Bank transfers, their packages and the transfers to ZUS.
class TPrzDM final : public TableModule {
public:
    TPrzDM() : TableModule(u"PrzDM") {}

private:
    GlobalInstance<TPrzDM> instance{PrzDM, this};
};
