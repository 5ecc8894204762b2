#include "personnel/contracts/pay_rights.h"

#include "foundation/main_var.h"
#include "main/r_data.h"

using namespace Qt::StringLiterals;

namespace {

bool hasUserRight(const QString &right) {
    return RDM->RightsT->Lookup(u"X_I"_s, MainVar::mainUserRights, right).toBool();
}

} // namespace

bool maySeePay() { return hasUserRight(u"RP_UPW"_s); }
bool maySeeManagersPay() { return hasUserRight(u"RP_UPM"_s); }

bool maySeePayOf(const TDataSet &contract) {
    return maySeePay() && (!contract[u"Manager"].AsBoolean() || maySeeManagersPay());
}
