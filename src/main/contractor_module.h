#pragma once

#include "tables/table_module.h"

inline class TKDM *KDM = nullptr;

// Those who receive transfers, and standard remarks.
class TKDM final : public TableModule {
public:
    TKDM() : TableModule(u"KDM") {}

private:
    GlobalInstance<TKDM> instance{KDM, this};
};
