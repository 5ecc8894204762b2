/*
 * Goes through the contracts of each employment by their first day and keeps the last pay of each
 * component. Where the computed pay is the agreed one less that former pay, it is replaced by the
 * agreed one.
 */
#include "personnel/contracts/stored_differences.h"

#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "platform/system/money.h"
#include "tables/rows_by_sql.h"

#include <map>

using namespace Qt::StringLiterals;

int completePayStoredAsDifference() {
    const auto contracts =
        selectRows(u"SELECT * FROM UMPRACA ORDER BY [X_IAktZatrudnienie], [OkresOd], [X_I]"_s);
    int employment = 0, completed = 0;
    std::map<int, Money> before; // of each component
    for (const TDataSet &contract : contracts) {
        // std::exchange gives the employment of the contract before. The map is emptied for a new
        // one, so that its pay isn't compared with another employment's.
        if (std::exchange(employment, contract[u"X_IAktZatrudnienie"].AsInteger()) !=
            contract[u"X_IAktZatrudnienie"].AsInteger())
            before.clear();
        bool isDifference = false;
        for (int number = 1; number <= payItemCount(contract); ++number) {
            const PayItem item = payItem(contract, number);
            const auto component = MmDM->component(item.component.AsInteger());
            const Money given = item.given.AsCurrency(), computed = item.computed.AsCurrency();
            Money &former = before[item.component.AsInteger()];
            // What a formula makes of it may differ for other reasons.
            if (component && component->Definicja.isEmpty() && former != Money() && computed != given &&
                computed == given - former) {
                // Former 3000, agreed 3200, computed 200: the 200 becomes 3200.
                changeRows(u"UPDATE UMPRACA SET [%1]=[%2] WHERE [X_I]=:Contract"_s.arg(
                               item.computed.FieldName, item.given.FieldName),
                           {{u"Contract"_s, contract[u"X_I"].AsInteger()}});
                isDifference = true;
                // The row in memory still has the difference, so the next contract is compared
                // with the agreed pay.
                former = given;
            } else {
                former = computed;
            }
        }
        completed += isDifference;
    }
    return completed;
}
