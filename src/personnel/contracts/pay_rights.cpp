/*
 * Tells whether the user may see pay, from a row of rights and, for a single contract, also from
 * the rights on its columns.
 */
#include "personnel/contracts/pay_rights.h"

#include "foundation/main_var.h"
#include "main/r_data.h"
#include "personnel/contracts/pay_item_fields.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

bool hasUserRight(const QString &right) {
    return RDM->RightsT->Lookup(u"X_I"_s, MainVar::mainUserRights, right).toBool();
}

// By the rights on columns.
bool hidesPay(const TDataSet &contract) {
    // One hidden value among the items in use is enough to hide the pay of the whole contract.
    for (int number = 1; number <= payItemCount(contract); ++number)
        if (const PayItem item = payItem(contract, number);
            isHiddenFromUser(item.given) || isHiddenFromUser(item.computed))
            return true;
    return false;
}

} // namespace

bool maySeePay() { return hasUserRight(u"RP_UPW"_s); }
bool maySeeManagersPay() { return hasUserRight(u"RP_UPM"_s); }

// The right to managers' pay adds to the general one and doesn't replace it.
bool maySeePayOf(const TDataSet &contract) {
    return maySeePay() && (!contract[u"Manager"].AsBoolean() || maySeeManagersPay()) && !hidesPay(contract);
}
