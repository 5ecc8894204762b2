#include "hr/plans/grid_rows.h"

#include "foundation/main_var.h"
#include "hr/plans/employment_tour.h"
#include "hr/plans/grid_employees.h"
#include "hr/plans/progress_stripe.h"
#include "hr/plans/schedule_records.h"
#include "tables/row_by_key.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// Of the employment on which the tables stand; of one that the user may not see, days outside employment.
void takeCardMonth(TPracownik &row, CardMonth month, bool isReached) {
    if (isReached) {
        dtmTabele->CzytajTmpMiesiac(month.year, month.month, false, true);
        row.arrDniNominalne = arrDniNominalne;
        row.arrEtat = arrEtat;
        row.arrPlanUrl = arrPlanUrl;
    }
    for (DayRecord &day : row.arrKartaPracy.items)
        day.count = KartaRows + 1;
    for (int day = 1; day <= month.days(); ++day)
        if (isReached)
            row.arrKartaPracy[day] = arrKartaPracy[day];
        else
            row.arrKartaPracy[day].code() = kpDniNieobjUm;
}

} // namespace

GridRows::GridRows() = default;
GridRows::~GridRows() = default;

int GridRows::currentPlan(const RADOTable &plans) {
    const int plan = plans.Active() ? plans[u"X_I"].AsInteger() : 0;
    if (plan == 0)
        throw AbortException();
    return plan;
}

void GridRows::storeEditedCard() {
    if (dtmTabele->tblKartaPracy->Editing())
        dtmTabele->tblKartaPracy->CheckBrowseMode();
}

void GridRows::goBackToGrid(FilledGrid::Kind kind) {
    const QString plans =
        kind == FilledGrid::workSchedule ? GrafikPPlanyT->TableName : GrafikUrlPlanyT->TableName;
    if (filledGrid.kind != kind || filledGrid.firm != MainVar::mainFirmaIde ||
        valueByKey(u"SELECT [X_I] FROM %1 WITH (NOLOCK)"_s.arg(plans), filledGrid.plan).isNull())
        throw AbortException();
    setCardMonth(filledGrid.month);
}

void GridRows::fillRows(FilledGrid::Kind kind, CardMonth month, const GridUnits &units,
                        const std::function<void(TPracownik &, const CalendarRules *)> &complete) {
    storeEditedCard();
    const bool isSchedule = kind == FilledGrid::workSchedule;
    const int plan = currentPlan(isSchedule ? *GrafikPPlanyT : *GrafikUrlPlanyT);
    RADOTable &planned = isSchedule ? *GrafikPPracT : *GrafikUrlPracT;
    std::vector<TPracownik> rows = readGridEmployees(planned, plan, units);
    setCardMonth(month);

    const ProgressStripe stripe(planned, rows.size(), u"Wczytywanie"_s, u"Wczytywanie danych"_s);
    dtmTabele->besideCardMonth([&] {
        EmploymentTour tour;
        for (TPracownik &row : rows) {
            const bool isReached = tour.goTo(row.ID, row.IZatr);
            takeCardMonth(row, month, isReached);
            const auto calendar =
                isReached ? Calendars::calendarRules(dtmTabele->calendarOfMonth(month)) : std::nullopt;
            complete(row, calendar ? &*calendar : nullptr);
            stripe.advance();
        }
    });
    Pracownik = std::move(rows);
    filledGrid = {.kind = kind, .firm = MainVar::mainFirmaIde, .plan = plan, .month = month};
}
