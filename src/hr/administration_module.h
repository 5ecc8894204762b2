#pragma once

#include "tables/table_module.h"

inline class TBDM *BDM = nullptr;

// Positions, equipment, training, plans, recruitment and the other registers of HR.
class TBDM final : public TableModule {
public:
    TBDM() : TableModule(u"BDM") {}

private:
    GlobalInstance<TBDM> instance{BDM, this};
};
