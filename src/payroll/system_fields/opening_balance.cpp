#include "payroll/system_fields/opening_balance.h"

#include "personnel/pay_answers/kept_for_position.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"

#include <utility>

using namespace Qt::StringLiterals;

std::shared_ptr<const OpeningBalance> OpeningBalance::of(int employee, int year) {
    static KeptForPosition<std::pair<int, int>, OpeningBalance> kept;
    return kept.get({employee, year}, [employee, year] {
        OpeningBalance balance;
        // Few have one, and its row is long.
        const std::vector<int> keys = selectNumbers(
            u"SELECT MIN(B.[X_I]) FROM Bo B WITH (NOLOCK) JOIN HISTORIA Z WITH (NOLOCK) "
            u"ON Z.[X_I]=B.[X_I_HISTORII] WHERE Z.[X_IPracownik]=:Employee AND B.[BZ]=0 GROUP BY Z.[X_I]"_s,
            {{u"Employee"_s, employee}});
        for (const int key : keys) {
            const auto row = rowByKey(u"SELECT * FROM Bo WITH (NOLOCK)"_s, key);
            if ((*row)[u"DOCHODY_DO"].AsDateTime() <= encodeDate(year, 1, 1))
                continue;
            for (const TField *field : row->Fields())
                if (field->DataType() == TFieldType::Currency)
                    balance.amounts[field->FieldName] += field->AsCurrency();
        }
        return balance;
    });
}
