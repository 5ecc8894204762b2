#pragma once

#include "tables/table_module.h"

inline class TZDM *ZDM = nullptr;

// Sickness benefits, deductions, garnishments, piecework and lump sums.
class TZDM final : public TableModule {
public:
    TZDM() : TableModule(u"ZDM") {}

private:
    GlobalInstance<TZDM> instance{ZDM, this};
};
