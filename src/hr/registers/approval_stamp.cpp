/*
 * Puts the logged-in user's name and the present time into a row, or empties both, depending on
 * Status. Nothing is posted here, so the caller needs the row in edit or insert. The two rules for
 * use before a post leave the stamp alone when a web user is logged in.
 */
#include "hr/registers/approval_stamp.h"

#include "foundation/main_var.h"
#include "main/rights/right_tables.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

// Not from UserT: a host may have left it on another user.
QString nameOfApprover() {
    const auto user = rowByKey(commonDatabase, u"SELECT [Nazwa],[Nazwisko],[Imie] FROM USERS WITH (NOLOCK)"_s,
                               MainVar::mainUserIde);
    const QString surname = user->FieldByName(u"Nazwisko").AsString();
    return surname.isEmpty() ? user->FieldByName(u"Nazwa").AsString()
                             : surname + u' ' + user->FieldByName(u"Imie").AsString();
}

bool isWebUser() { return MainVar::mainUserRightsName == rights::webUsers; }

void stampApproval(TDataSet &row) {
    row[u"Zatwierdzil_wniosek"].SetAsString(nameOfApprover());
    row[u"Data_zatw"].SetAsDateTime(now());
}

void clearApproval(TDataSet &row) {
    row[u"Zatwierdzil_wniosek"].Clear();
    row[u"Data_zatw"].Clear();
}

void stampStatus(TDataSet &row) {
    row[u"Status"].AsInteger() == statusPlanned ? clearApproval(row) : stampApproval(row);
}

void stampChangedStatus(TDataSet &row, int oldStatus) {
    // The caller must keep the status from the start of the edit, as the row holds just the new
    // one. From 1 to 0 stamps, from 0 to 1 clears, and an unchanged status keeps the earlier
    // stamp.
    if (!isWebUser() && row[u"Status"].AsInteger() != oldStatus)
        stampStatus(row);
}

void stampFirstDecision(TDataSet &row) {
    // In these registers 0 isn't statusApproved.
    constexpr int appliedFor = 0;
    if (isWebUser())
        return;
    // Going back to an application clears the stamp, so the next decision counts as the first
    // again. From 1 to 2 the old stamp stays.
    if (row[u"Status"].AsInteger() == appliedFor)
        clearApproval(row);
    else if (row[u"Data_zatw"].IsNull())
        stampApproval(row);
}
