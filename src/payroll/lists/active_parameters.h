#pragma once

#include "payroll/pay_list_components.h"

// The system fields compute with the amounts of one set of PARAM_PS, which must be that of the day of
// payment.
class ActiveParameters : public virtual PayListComponents {
public:
    // For the current list, once until LastListaId is 0 again.
    // Not built yet: the set in force stays.
    void CheckActiveParameters(bool /*Silent*/) {}
    void SetActiveParameters(TDateTime /*ADate*/) {}

    int LastListaId = 0;
};
