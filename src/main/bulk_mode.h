#pragma once

#include "main/main_components.h"

class BulkMode : public virtual MainComponents {
public:
    // Around work on many rows: no window hears of it, no scroll event runs, and each table stands in its
    // declared order without the user's filter.
    void AllDisableLFormBM();
    void AllEnableLFormBM();
};
