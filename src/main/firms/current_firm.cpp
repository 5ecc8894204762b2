/*
 * Settles which firm counts for an employer and reads columns of its row. Values come from FirmT
 * when it stands on that firm, else from the database, so the cursor of FirmT is never moved.
 */
#include "main/firms/current_firm.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/format_number.h"
#include "tables/lookup_by_key.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

bool isConnected() { return mainDaneXConnection && mainDaneXConnection->Connected(); }

// The column and the table become part of the SQL text, so they must be plain names; only the key
// is a parameter. A missing row gives null.
Variant stored(const QString &column, const QString &table, int key, bool common) {
    return rado::shownByLookup(u"select [%1] from %2 where [X_I]="_s.arg(column, table), key, common)
        .value_or(Variant());
}

// Falls back on the connected firm when employers aren't firms, none is given, nothing is
// connected or the employer has no firm of his own.
int firmOfEmployer(int employer) {
    if (!mainPracAsFirm || employer <= 0 || !isConnected())
        return mainFirmaIde;
    const int firm = stored(u"X_IFirma"_s, u"PRACODAWCY"_s, employer, false).toInt();
    return firm > 0 ? firm : mainFirmaIde;
}

} // namespace

Variant firmValue(int firm, QStringView column) {
    const RADOTable &firms = *DM->FirmT;
    // What somebody is typing in there doesn't count yet.
    if (firms.State() == TDataSetState::Browse && firms[u"X_I"].AsInteger() == firm)
        return firms.FieldByName(column).Value();
    return isConnected() ? stored(column.toString(), u"FIRM"_s, firm, true) : Variant();
}

int chosenFirm() { return firmOfEmployer(mainPcdIde); }

int payingFirm() {
    const int employer = mainPracAsFirm && employerOfEmployee ? employerOfEmployee() : 0;
    return firmOfEmployer(employer > 0 ? employer : mainPcdIde);
}

// The history is asked for a period of one day. An entry that can't be read as an amount counts as
// 0, not as the present value.
Money firmAmountOn(const QString &column, TDateTime day) {
    const int firm = payingFirm();
    const Money present = firmValue(firm, column).toMoney();
    QString earlier;
    if (firm > 0 && DM->CommonPeriodsFromHistVal(DM->FirmT->TableName, column, firm, day, day, earlier))
        return readCurrency(earlier).value_or(Money()); // then it had none of its own
    return present;
}
