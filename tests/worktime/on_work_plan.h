#pragma once

#include "hr/administration_module.h"
#include "hr/plans/schedule_records.h"
#include "interface/r_api_schedules.h"
#include "worktime/on_leave.h"

// A plan of Anna Nowak's month, as a host has it: he reads and changes its grid by the exports.
class OnPlan : public OnLeave {
protected:
    // With its row of the plan's employees. The table then stands on the plan. Gives its X_I.
    static int planMonth(RADOTable &plans, RADOTable &employees, int year, int month) {
        const int plan = add(plans, {{u"Rok", year}, {u"Mc", month}, {u"Nazwa", QStringLiteral("Plan")}});
        addToPlan(employees);
        return plan;
    }
    static int addToPlan(RADOTable &employees) { // the employment on which the tables stand
        return add(employees,
                   {{u"X_I_Pracownik", PDM->PracownikT[u"X_I"].Value()}, {u"X_I_Zatr", employment()}});
    }

    double cell(int code, int day, int element = 0, int row = 0) {
        text.clear();
        return RApi::GetGrafikPrac(code, row, day, element, text);
    }
    double leave(int code, int day, int row = 0) {
        return RApi::GetGrafikPracPlanUrlopowy(code, row, day, 0, text);
    }

    QString text;
};
