#include "payroll/reports/employee_alerts.h"

#include "foundation/main_var.h"
#include "main/r_data.h"
#include "payroll/definition_tables.h"
#include "tables/new_row.h"
#include "tables/row_rights.h"

using namespace Qt::StringLiterals;

EmployeeAlerts::EmployeeAlerts() {
    PracAlertsT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        for (const QStringView name : {u"TYPE", u"HOWALERT", u"WHENALERT", u"ALERTDAYMONTH", u"ALERTDAYWEEK"})
            PracAlertsT->FieldByName(name).SetAsInteger(0);
        PracAlertsT[u"AKTYWNY"].SetAsBoolean(true);
    }});
    PracAlertsT[u"WHENCHECK"].OnSetText = nullptr; // shown in words, entered as a number
    // SQL, which whoever checks the alert runs. Dates can be watched by everybody.
    PracAlertsT[u"QUERY"].OnValidate = [](TField &) { requireRightToEdit(*RDM->RightsT); };

    AlertResultsT->BeforeOpen = [this](TDataSet &) {
        AlertResultsT->PFilter = u"[X_IUser]=%1"_s.arg(MainVar::mainUserIde);
    };
    AlertResultsT->BeforeEdit = AlertResultsT->BeforeDelete = refuseSilently;
    AlertResultsT->BeforeInsert = [this](TDataSet &) {
        if (FromAlertResults)
            throw AbortException();
    };
    AlertResultsT->OnNewRecord = [this](TDataSet &) {
        AlertResultsT[u"X_IUser"].SetAsInteger(MainVar::mainUserIde);
    };
}
