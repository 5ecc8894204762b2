#include "main/firms/current_firm.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/format_number.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

Variant currentFirmValue(QStringView column) {
    const RADOTable &firms = *DM->FirmT;
    if (firms.Active() && firms[u"X_I"].AsInteger() == MainVar::mainFirmaIde)
        return firms.FieldByName(column).Value();
    if (!MainVar::mainDaneXConnection || !MainVar::mainDaneXConnection->Connected())
        return {};
    return rado::firstValue(
               u"SELECT %1 FROM FIRM WITH (NOLOCK) WHERE [X_I]=:Firm"_s.arg(bracketed(column.toString())),
               {{u"Firm"_s, MainVar::mainFirmaIde}}, true)
        .value_or(Variant());
}

Money firmAmountOn(const QString &column, TDateTime day) {
    const Money present = currentFirmValue(column).toMoney();
    QString earlier;
    if (MainVar::mainFirmaIde > 0 &&
        DM->CommonPeriodsFromHistVal(DM->FirmT->TableName, column, MainVar::mainFirmaIde, day, day, earlier))
        return readCurrency(earlier).value_or(present);
    return present;
}
