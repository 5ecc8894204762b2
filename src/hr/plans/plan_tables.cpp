/*
 * Sets the handlers of the plan tables once, at construction. They start a new plan in the working
 * month, add missing columns before a table opens, reopen dependent tables after the plans, and
 * delete a plan's details before the plan itself. Employees are checked when entered, and their
 * work plan days go when they are taken out of a work plan.
 */
#include "hr/plans/plan_tables.h"

#include "foundation/main_var.h"
#include "personnel/employees/shown_employee.h"
#include "platform/system/format_date.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Only a year or month of 0 is filled in, so a value that is already set stays.
void startInWorkingMonth(TDataSet &plan) {
    const auto setWhenEmpty = [&](QStringView column, int value) {
        if (TField &field = plan.FieldByName(column); field.AsInteger() == 0)
            field.SetAsInteger(value);
    };
    setWhenEmpty(u"Rok", MainVar::mainActYear);
    setWhenEmpty(u"Mc", MainVar::mainActMonth);
}

// The days stay: work cards are filled from them.
void deleteWithPlan(RADOTable &plans, std::initializer_list<RADOTable *> details) {
    // The list is copied into a vector, since the array behind an initializer_list does not
    // outlive the call, while the handler runs later.
    plans.BeforeDelete = [&plans, all = std::vector(details)](TDataSet &) {
        for (RADOTable *detail : all)
            changeRows(u"DELETE FROM %1 WHERE [X_I_GrafikP]=:Plan"_s.arg(detail->TableName),
                       {{u"Plan"_s, plans[u"X_I"].AsInteger()}});
    };
}

void bindEmployees(RADOTable &employees) {
    employees.FieldByName(u"X_I_Pracownik").OnValidate = requireShownEmployee; // plans become hours, and pay
    employees.BeforeOpen = [&employees](TDataSet &) {
        // A column just added is filled from the employee, with 0 where he has none. addColumns
        // comes afterwards so that these four pass through addColumn, whose result starts the
        // filling.
        for (const QStringView unit : {u"X_IOddzial", u"X_IDzial", u"X_IZespol", u"X_IJednostka"})
            if (upkeep::addColumn(employees, unit))
                changeRows(
                    u"UPDATE %1 SET [%2]=ISNULL((SELECT A.[%2] FROM PRACOWNK A WHERE A.[X_I]=[X_I_Pracownik]), 0)"_s
                        .arg(employees.TableName, unit));
        upkeep::addColumns(employees);
    };
    employees.AfterOpen = [&employees](TDataSet &) {
        // The number shown is the place of the record in the open table, not the stored value.
        if (TField *number = employees.FindField(u"Lp"))
            number->OnGetText = [&employees](TField &, QString &text, bool) {
                text = employees.RecNo() > 0 ? QString::number(employees.RecNo()) : QString();
            };
    };
}

void showAsTimeOfDay(TField &time) {
    time.OnGetText = [](TField &sender, QString &text, bool) {
        // A value of 0 means no time and is shown blank, not as 00:00.
        text = sender.AsDateTime() != 0 ? formatDateTime(u"hh:nn", sender.AsDateTime()) : QString();
    };
}

// Those of people without an employment in the plan are kept by the employee.
void deleteDaysOfEmployee(const TDataSet &employee) {
    // A null employment counts as 0; only then does the employee narrow the deletion, as
    // employment 0 is shared.
    changeRows(u"DELETE FROM GRAFIKPDZIEN WHERE ISNULL([X_I_Zatr], 0)=:Employment AND [X_I_GrafikP]=:Plan "
               u"AND (:Employment<>0 OR [X_I_Pracownik]=:Employee)"_s,
               {{u"Employment"_s, employee[u"X_I_Zatr"].AsInteger()},
                {u"Plan"_s, employee[u"X_I_GrafikP"].AsInteger()},
                {u"Employee"_s, employee[u"X_I_Pracownik"].AsInteger()}});
}

} // namespace

PlanTables::PlanTables() {
    GrafikPPlanyT->OnNewRecord = startInWorkingMonth;
    GrafikPPlanyT->AfterOpen = [this](TDataSet &) {
        GrafikPPracT->Reopen();
        GrafikPHCPT->Reopen();
    };
    deleteWithPlan(*GrafikPPlanyT, {GrafikPPracT, GrafikPHCPT});
    bindEmployees(*GrafikPPracT);
    GrafikPPracT->BeforeDelete = [this](TDataSet &employee) { deleteDaysOfEmployee(employee); };
    for (RADOTable *times : {GrafikPHCPT, GrafikPDzienT})
        times->BeforeOpen = [times](TDataSet &) { upkeep::addColumns(*times); };
    GrafikPDzienT[u"X_I_Pracownik"].OnValidate = requireShownEmployee;
    for (const QStringView time : {u"NGP", u"GWe", u"GWy"})
        showAsTimeOfDay(GrafikPHCPT->FieldByName(time));

    GrafikUrlPlanyT->OnNewRecord =
        newRow({.usually = [](TDataSet &plan) { plan[u"Prac"].SetAsBoolean(false); },
                .always = startInWorkingMonth});
    GrafikUrlPlanyT->BeforeOpen = [this](TDataSet &) {
        // Plans stored before the column existed have no value in it; they get 0, which matches
        // the false of new plans.
        if (upkeep::addColumn(*GrafikUrlPlanyT, u"Prac"))
            changeRows(u"UPDATE GRAFIKURLPLANY SET [Prac]=0"_s);
    };
    GrafikUrlPlanyT->AfterOpen = [this](TDataSet &) { GrafikUDzienT->Reopen(); };
    deleteWithPlan(*GrafikUrlPlanyT, {GrafikUrlPracT});
    bindEmployees(*GrafikUrlPracT);
    // Opening the days makes their table first, on which the fill of the leave grid relies.
    GrafikUDzienT->BeforeOpen = [this](TDataSet &) { GrafikUDzienT->CreateTable(false); };
}
