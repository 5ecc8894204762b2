#include "hr/plans/leave_plan_grid.h"

#include "hr/plans/employment_tour.h"
#include "hr/plans/leave_plan_balance.h"
#include "hr/plans/leave_plan_days.h"
#include "hr/plans/plan_days.h"
#include "hr/plans/schedule_records.h"
#include "hr/plans/statutory_days.h"
#include "hr/registers/approval_stamp.h"
#include "main/firms/current_firm.h"
#include "platform/system/finally.h"
#include "tables/transaction.h"
#include "worktime/calendars/durations.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

using PlannedKinds = std::map<PlanDayKey, int>;

// Where a day has two, the later holds.
PlannedKinds readPlannedKinds(int plan) {
    const auto rows = worktime::selectRows(
        u"SELECT [X_I_Pracownik], [X_I_Zatr], [Dzien], [Rodzaj] FROM GRAFIKUDZIEN WITH (NOLOCK) "
        u"WHERE [X_I_GrafikP]=:Plan ORDER BY [X_I]"_s,
        {{u"Plan"_s, plan}});
    PlannedKinds kinds;
    for (const TDataSet &row = *rows; !rows->Eof(); rows->Next())
        kinds[PlanDayKey::of(row[u"X_I_Pracownik"].AsInteger(), row[u"X_I_Zatr"].AsInteger(),
                             row[u"Dzien"].AsInteger())] = row[u"Rodzaj"].AsInteger();
    return kinds;
}

// The employment on which the tables stand.
void showLeaveOfEmployment(TPracownik &row, CardMonth month, int minutesOfDay) {
    const int employment = worktime::employment();
    const std::vector<CardLeave> leaves = readCardLeaves(employment, month.year);
    row.DostepnePoprzOkres[annualLeavePool] = annualLeaveLeftBefore(employment, month.year);
    showBalance(row, leaves, month);
    showLeaves(row, leaves, month);
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        const int own = row.arrDniNominalne[day].NGP, code = row.arrKartaPracy[day].code();
        row.Godziny[day] = own != 0 ? own : minutesOfDay;
        if (code == kpUrlopWyp || code == kpUrlopChor || code == kpUrlopDod)
            row.Urlop[day] = code;
    }
}

// --- Approval

// What of a leave lies in the month; without days none of it.
LeavePeriod periodInMonth(const CardLeave &leave, CardMonth month) {
    const WholeDays days = WholeDays{leave.from, leave.to}.within(WholeDays::ofMonths(month, month));
    return days.isEmpty() ? LeavePeriod{1, 0}
                          : LeavePeriod{decodeDate(days.from).day, decodeDate(days.to).day,
                                        TranslateUrlToKp(leave.kind)};
}

void deleteLeave(RADOTable &leaves, int key) {
    if (!leaves.Locate(u"X_I"_s, key, {}, true)) // the user may not see it
        throw AbortException();
    leaves.Delete();
}

void insertLeave(RADOTable &leaves, const LeavePeriod &period, CardMonth month) {
    leaves.Insert();
    const Finally leaveNothingHalfDone([&] { leaves.Cancel(); });
    if (period.kind == kpUrlopWyp || period.kind == kpUrlopDod)
        leaves[u"R_DNIA"].SetAsInteger(period.kind == kpUrlopWyp ? rdUrlopWypoczynkowy : rdUrlopDodatkowy);
    leaves[u"OD"].SetAsDateTime(month.day(period.first));
    leaves[u"DO"].SetAsDateTime(month.day(period.last));
    leaves[u"STATUS"].SetAsInteger(statusPlanned);
    leaves.Post();
}

// What is planned already stays the same row, with all that people have noted there. A leave that another
// month shares shows its days in the grid, but isn't changed from here.
void storeLeaves(RADOTable &leaves, const TPracownik &row, CardMonth month) {
    std::vector<LeavePeriod> periods = leavePeriods(row, month.days());
    for (const CardLeave &leave : readCardLeaves(worktime::employment(), month.year)) {
        const LeavePeriod stored = periodInMonth(leave, month);
        const bool isShared = !leave.liesIn(month);
        if (!leave.takesWholeDays() || stored.last < stored.first ||
            (!isShared && (!leave.isOnlyPlanned() || row.UrlopBlokada[stored.first])))
            continue;
        const auto kept = std::ranges::find_if(
            periods, [&](const LeavePeriod &period) { return takeSameDays(row, period, stored); });
        if (kept != periods.end())
            periods.erase(kept);
        else if (!isShared)
            deleteLeave(leaves, leave.key);
    }
    for (const LeavePeriod &period : periods)
        insertLeave(leaves, period, month);
}

void storePlannedKinds(const RADOTable &days, const TPracownik &row, int plan) {
    worktime::execute(u"DELETE FROM GRAFIKUDZIEN WHERE [X_I_GrafikP]=:Plan AND [X_I_Zatr]=:Employment "
                      u"AND (:Employment<>0 OR [X_I_Pracownik]=:Employee)"_s,
                      {{u"Plan"_s, plan}, {u"Employment"_s, row.IZatr}, {u"Employee"_s, row.ID}});
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        if (row.Plan[day] != 0)
            worktime::insertRow(days, {{u"X_I_GrafikP"_s, plan},
                                       {u"X_I_Pracownik"_s, row.ID},
                                       {u"X_I_Zatr"_s, row.IZatr},
                                       {u"Dzien"_s, day},
                                       {u"Rodzaj"_s, int(row.Plan[day])}});
}

} // namespace

int LeavePlanGrid::WpiszDanePracownikowPlanUrlopowy(int rok, int mc, int X_IOddzial, int X_IDzial,
                                                    int X_IZespol, int X_IJednostka) {
    const CardMonth month = CardMonth::checked(rok, mc);
    const int plan = currentPlan(*GrafikUrlPlanyT);
    GrafikUDzienT->Reopen(); // it makes the table
    const PlannedKinds planned = readPlannedKinds(plan);
    dtmTabele->tblKalendarz->Reopen();
    const int minutesOfDay = minutesOfHours(dtmTabele->tblKalendarz[u"DZIEN"].AsFloat());

    fillRows(FilledGrid::leavePlan, month, {X_IOddzial, X_IDzial, X_IZespol, X_IJednostka},
             [&](TPracownik &row, const CalendarRules *calendar) {
                 row.Urlop.items.fill(noLeave);
                 row.UrlopOdrzucony.items.fill(noRequest);
                 row.UrlopPlanowany.items.fill(noRequest);
                 if (calendar)
                     showLeaveOfEmployment(row, month, calendar->minutesOfDay);
                 for (int day = 1; day <= mostDaysOfMonth; ++day)
                     if (const auto found = planned.find(PlanDayKey::of(row.ID, row.IZatr, day));
                         found != planned.end())
                         row.Plan[day] = quint8(found->second);
             });
    arrOkrDniNom = statutoryDays(month, minutesOfDay, false);
    return int(Pracownik.size());
}

void LeavePlanGrid::OdswiezWykorzystaneHarmonogramyPlanUrlopowy() {
    countLeave(Pracownik, filledGrid.month.days(), SumaUrlopow, SumaUrlopowPlan);
}

bool LeavePlanGrid::UstawHarmonogramPlanUrlopowy(int prac, int dz, int rodzaj, bool test, bool plan) {
    constexpr std::array kinds = {int(kpUrlopWyp), int(kpUrlopDod), int(kpUrlopChor)};
    const bool isKind = rodzaj <= 0 || std::ranges::count(kinds, rodzaj) > 0;
    const bool isInGrid = filledGrid.kind == FilledGrid::leavePlan && prac >= 0 &&
                          size_t(prac) < Pracownik.size() && dz >= 1 && dz <= filledGrid.month.days();
    if (!isKind || !isInGrid)
        return false;
    TPracownik &row = Pracownik[size_t(prac)];
    const bool may = mayTakeLeave(row, dz, rodzaj, plan);
    if (test || !may)
        return may;
    if (plan)
        row.Plan[dz] = quint8(std::max(rodzaj, 0));
    else
        row.Urlop[dz] = rodzaj;
    row.arrKartaPracy[dz].code() = rodzaj;
    row.Zmiana = true;
    return true;
}

void LeavePlanGrid::ZatwierdzGrafikUrlopowy() {
    currentPlan(*GrafikUrlPlanyT); // for the fill at the end
    goBackToGrid(FilledGrid::leavePlan);
    const CardMonth month = filledGrid.month;
    const bool keepsPlans = currentFirmValue(u"PlanUrl").toBool();
    RADOTable &leaves = *dtmTabele->tblKartUrl;
    const QScopedValueRollback deletes(leaves._BeforeDeleteConfirmation, false),
        posts(leaves._BeforePostConfirmation, false);
    dtmTabele->besideCardMonth([&] {
        const TableWalk allLeaves(leaves);
        EmploymentTour tour;
        allOrNothing([&] {
            for (const TPracownik &row : Pracownik) {
                if (!row.Zmiana)
                    continue;
                if (!tour.goTo(row.ID, row.IZatr))
                    throw Exception(u"Nie znaleziono pracownika"_s);
                storeLeaves(leaves, row, month);
                if (keepsPlans)
                    storePlannedKinds(*GrafikUDzienT, row, filledGrid.plan);
            }
        });
    });
    if (keepsPlans)
        worktime::showChanges(*GrafikUDzienT);
    WpiszDanePracownikowPlanUrlopowy(month.year, month.month, 0, 0, 0, 0);
}
