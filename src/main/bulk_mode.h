#pragma once

#include "main/main_components.h"

// Switches that act on every table of every data module.
class BulkMode : public virtual MainComponents {
public:
    // Around work on many rows: no window hears of it, no scroll event runs, and each table stands in its
    // declared order without the user's filter.
    void AllDisableLFormBM();
    void AllEnableLFormBM();

    void SetLocalCreateToFalse(); // every table may create and alter its structure again
};
