#pragma once

#include "payroll/pay_list_components.h"

// How the tables of the pay-list module open and follow each other.
class ListTables : public virtual PayListComponents {
public:
    // PozListExT shows the explanation of the current position from now on.
    // Not built yet: it shows none.
    void PozListExRequery() {}
};
