#pragma once

#include "payroll/pay_list_components.h"

// Which components and system fields a pay list carries, and in which order.
class ListDefinitions : public virtual PayListComponents {
public:
    // Not built yet: no document keeps columns that would have to be prepared again.
    void ResetKolSkl() {}
};
