#pragma once

#include "tables/table_module.h"

inline class TMmDM *MmDM = nullptr;

// Pay components, system fields, and the definitions of summaries and postings.
class TMmDM final : public TableModule {
public:
    TMmDM() : TableModule(u"MmDM") {}

private:
    GlobalInstance<TMmDM> instance{MmDM, this};
};
