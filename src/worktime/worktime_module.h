#pragma once

#include "tables/table_module.h"

inline class TdtmTabele *dtmTabele = nullptr;

// Calendars, work cards, leave, time registration and costs.
class TdtmTabele final : public TableModule {
public:
    TdtmTabele() : TableModule(u"dtmTabele") {}

private:
    GlobalInstance<TdtmTabele> instance{dtmTabele, this};
};
