#pragma once

#include "main/kept_for_company.h"
#include "payroll/pay_list_components.h"
#include "payroll/system_fields/parameter_set.h"

// The system fields compute with the amounts of one set of PARAM_PS, which must be that of the day of
// payment.
class ActiveParameters : public virtual PayListComponents {
public:
    // For the current list, once until LastListaId is 0 again or the sets have changed.
    void CheckActiveParameters(bool Silent);
    // Makes the set that is in force on that day the user's, and passes it to the fields.
    void SetActiveParameters(TDateTime ADate);

    int LastListaId = 0;

private:
    struct Check {
        int list = 0;
        std::shared_ptr<const std::vector<ParameterSet>> sets;
        int setInFields = 0;
        friend bool operator==(const Check &, const Check &) = default;
    };
    KeptForCompany<Check> last;
};
