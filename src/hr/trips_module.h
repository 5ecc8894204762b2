#pragma once

#include "tables/table_module.h"

inline class TJDM *JDM = nullptr;

// Business trips and exchange rates.
class TJDM final : public TableModule {
public:
    TJDM() : TableModule(u"JDM") {}

private:
    GlobalInstance<TJDM> instance{JDM, this};
};
