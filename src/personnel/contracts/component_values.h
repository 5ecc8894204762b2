#pragma once

#include "payroll/interpreter/code_conditions.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/personnel_components.h"

// What a contract says besides its pay is asked for like a pay component, by a negative number.
namespace ContractItem {
constexpr int fraction = -1, fractionNumerator = -2, fractionDenominator = -3, gradeCategory = -9;
}

// What the contracts of an employment give in a period.
class ComponentValues : public virtual PersonnelComponents {
public:
    // Not built yet: the value of one component, or with ISkladnik 0 of those whose code meets the condition.
    // So far only the given value in the contract being edited.
    double SkladnikZAktZatrWOkresieWgKodu(int ISkladnik, int /*IZatrudnienie*/, TDateTime /*lOdDaty*/,
                                          TDateTime /*lDoDaty*/, kodOps, warOps, int /*value*/, ssklOps,
                                          wwwzOps, bool /*Search*/, bool /*Ave*/, int /*_Mode*/) {
        for (int number = 1; UmPracaT->Editing() && number <= payItemCount(*UmPracaT); ++number)
            if (const PayItem item = payItem(*UmPracaT, number); item.component.AsInteger() == ISkladnik)
                return item.given.AsFloat();
        return 0;
    }
};
