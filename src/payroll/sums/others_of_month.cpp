#include "payroll/sums/others_of_month.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/pay_routines.h"
#include "platform/system/joined_numbers.h"

using namespace Qt::StringLiterals;

OthersOfMonth othersOfMonth(const TSourceData &computed) {
    std::vector<int> left = {computed.IPozListy};
    for (const CorrectedPosition &position : LDM->correctedBy(computed))
        left.push_back(position.X_I);
    const DayRange month = monthOfPayment(computed);
    return {.condition =
                u"P.[X_IPracownik]=:Employee AND P.[X_I] NOT IN (%1) AND CASE WHEN L.[X_IKorLista2]<>0 "
                u"THEN L.[Data_wyplaty_ZUS] ELSE L.[Data_wyplaty] END BETWEEN :From AND :To"_s.arg(
                    joinedNumbers(left)),
            .values = {{u"Employee"_s, computed.IPracownik},
                       {u"From"_s, Variant::dateTime(month.from)},
                       {u"To"_s, Variant::dateTime(month.to)}}};
}
