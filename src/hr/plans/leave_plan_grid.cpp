/*
 * Shows a month of leave for a group of employees, lets a host change single days and writes the
 * changed rows back. The fill takes leave from the cards and planned kinds from GRAFIKUDZIEN, and
 * keeps a copy of the leave as filled. An accepted change goes to Urlop or Plan and marks the row;
 * approval stores only marked rows, comparing Urlop with that copy and with the cards read anew.
 * The setter refuses all days until this grid has been filled, and approval ends by filling it
 * again.
 */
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
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/calendars/durations.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

using PlannedKinds = std::map<PlanDayKey, int>;

// Where a day has two, the later holds.
PlannedKinds readPlannedKinds(int plan) {
    // The order by key lets the later row win, as each assignment below replaces the one before it
    // under the same key.
    const auto rows =
        selectRows(u"SELECT [X_I_Pracownik], [X_I_Zatr], [Dzien], [Rodzaj] FROM GRAFIKUDZIEN WITH (NOLOCK) "
                   u"WHERE [X_I_GrafikP]=:Plan ORDER BY [X_I]"_s,
                   {{u"Plan"_s, plan}});
    PlannedKinds kinds;
    for (const TDataSet &row : rows)
        kinds[PlanDayKey::of(row[u"X_I_Pracownik"].AsInteger(), row[u"X_I_Zatr"].AsInteger(),
                             row[u"Dzien"].AsInteger())] = row[u"Rodzaj"].AsInteger();
    return kinds;
}

// The year may be a new one that has no limits yet.
std::vector<LeaveRow> leaveRowsSince(int year) {
    std::vector<LeaveRow> rows = readLeaveRows({daysOfYear(year).from, MAX_DATE});
    for (const LeaveKind kind : {rdUrlopWypoczynkowy, rdUrlopDodatkowy})
        dtmTabele->provideLimits(rows, kind, year, LimitNeed::card);
    // A row can reach into the year by its dates and still count for an earlier one, so its own
    // year decides here.
    std::erase_if(rows, [year](const LeaveRow &row) { return row.year() < year; });
    return rows;
}

// The employment on which the tables stand.
void showLeaveOfEmployment(TPracownik &row, CardMonth month, int minutesOfDay) {
    // What follows reads the leave of the current employment, so the tables must already stand on
    // that of this row.
    const int employment = worktime::employment();
    const std::vector<LeaveRow> balance = leaveRowsSince(month.year);
    const std::vector<CardLeave> leaves = readCardLeaves(employment, month.year);
    row.DostepnePoprzOkres[annualLeavePool] = annualLeaveLeftBefore(employment, month.year);
    const LeaveRules rules = {.teacher = LeaveCard::IsTeacher(), .agencyWorker = LeaveCard::IsTymczasowy()};
    row.leftOnCard[annualLeavePool] =
        leaveLeftIn(month, balance, rdUrlopWypoczynkowy, row.DostepnePoprzOkres[annualLeavePool], rules);
    row.leftOnCard[additionalLeavePool] = leaveLeftIn(month, balance, rdUrlopDodatkowy, 0, rules);
    showBalance(row, leaves, month);
    showLeaves(row, leaves, month);
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        const int own = row.arrDniNominalne[day].NGP, code = row.arrKartaPracy[day].code();
        row.Godziny[day] = own != 0 ? own : minutesOfDay;
        if (code == kpUrlopWyp || code == kpUrlopChor || code == kpUrlopDod)
            row.Urlop[day] = code;
    }
    // Taken last, since withCardOfNow treats each day that differs from this copy as changed by
    // the host. Taken before the loop, it would make leave codes from the work card look like such
    // changes.
    row.leaveAsFilled = row.Urlop;
}

// --- Approval

// A request of leave on the card that the plan may take back.
struct PlannedLeave {
    int key = 0;
    LeavePeriod days;
};

// The row with the days that the host has changed, and the others as the card has them by now.
TPracownik withCardOfNow(TPracownik row, std::span<const CardLeave> leaves, CardMonth month) {
    // The row is a copy, so neither the locks rebuilt here nor the days set below reach the grid.
    row.UrlopBlokada = {};
    ByCardDay<int> onCard;
    onCard.items.fill(noLeave);
    for (const CardLeave &leave : leaves)
        if (leave.takesDays())
            forEachDay(leave.daysIn(month), [&](const DateParts &date) {
                onCard[date.day] = TranslateUrlToKp(leave.kind);
                row.UrlopBlokada[date.day] = !leave.mayChangeIn(month);
            });
    // Three states are merged: as filled, as the host left it, and as the card is now. A day that
    // he left alone takes the card's present kind, so leave that somebody else has entered
    // meanwhile is not removed. A day that he changed keeps his choice, unless the leave there may
    // no longer change; then the exception ends the whole approval.
    for (int day = 1; day <= month.days(); ++day)
        if (row.Urlop[day] == row.leaveAsFilled[day])
            row.Urlop[day] = isWorkingKind(row.arrDniNominalne[day].NDP) ? onCard[day] : noLeave;
        else if (row.UrlopBlokada[day])
            throw Exception(u"Urlop został zmieniony przez innego użytkownika"_s);
    return row;
}

void deleteLeave(RADOTable &leaves, int key) {
    // Going on without the row would leave the old leave beside the new one, so the whole approval
    // stops.
    if (!leaves.Locate(u"X_I"_s, key, {}, true)) // the user may not see it
        throw AbortException();
    leaves.Delete();
}

void insertLeave(RADOTable &leaves, const LeavePeriod &period, CardMonth month) {
    leaves.Insert();
    // Runs on each way out, so an exception before Post leaves no new row open.
    const Finally leaveNothingHalfDone([&] { leaves.Cancel(); });
    if (period.kind == kpUrlopWyp || period.kind == kpUrlopDod)
        leaves[u"R_DNIA"].SetAsInteger(period.kind == kpUrlopWyp ? rdUrlopWypoczynkowy : rdUrlopDodatkowy);
    leaves[u"OD"].SetAsDateTime(month.day(period.first));
    leaves[u"DO"].SetAsDateTime(month.day(period.last));
    leaves[u"STATUS"].SetAsInteger(statusPlanned);
    leaves.Post();
}

// What is planned already stays the same rows, with all that people have noted there.
void storeLeaves(RADOTable &leaves, const TPracownik &shown, CardMonth month) {
    // Read again rather than taken from the fill, so that what others have saved meanwhile counts.
    // The tables must stand on the employment of the shown row.
    const std::vector<CardLeave> onCard = readCardLeaves(worktime::employment(), month.year);
    const TPracownik row = withCardOfNow(shown, onCard, month);
    std::vector<PlannedLeave> planned;
    for (const CardLeave &leave : onCard) {
        if (!leave.mayChangeIn(month))
            continue;
        const LeavePeriod days = {decodeDate(leave.from).day, decodeDate(leave.to).day,
                                  TranslateUrlToKp(leave.kind)};
        if (workingDays(row, days) > 0) // else the grid has no cell to change it
            planned.push_back({leave.key, withoutFreeEnds(row, days)});
    }

    std::vector<LeavePeriod> periods = leavePeriods(row, month.days());
    // A period counts as stored when the planned leaves of its kind within it take as many working
    // days as it does itself. Without free days, a period from 1 to 10 over leaves 1 to 5 and 6 to
    // 10 gives 5 + 5 = 10, so both rows stay. If the host extends a leave of 1 to 5 up to 7, 5 is
    // not 7: the period is inserted and the old leave deleted.
    std::erase_if(periods, [&](const LeavePeriod &period) {
        const auto isPart = [&](const PlannedLeave &leave) { return period.covers(leave.days); };
        int daysOnCard = 0;
        for (const PlannedLeave &leave : planned | std::views::filter(isPart))
            daysOnCard += workingDays(row, leave.days);
        const bool isStored = daysOnCard == workingDays(row, period);
        if (isStored)
            std::erase_if(planned, isPart);
        return isStored;
    });
    // What is still in planned has no matching period. It goes first, so that a new period does
    // not meet the leave that it replaces.
    for (const PlannedLeave &leave : planned)
        deleteLeave(leaves, leave.key);
    for (const LeavePeriod &period : periods)
        insertLeave(leaves, period, month);
}

// Replaces the days of the row as a whole: all are deleted, then those with a kind are inserted,
// so a cleared day is just not written again. Employment 0 is shared by all people without one,
// which is why the condition then asks for the employee too.
void storePlannedKinds(const RADOTable &days, const TPracownik &row, int plan) {
    changeRows(u"DELETE FROM GRAFIKUDZIEN WHERE [X_I_GrafikP]=:Plan AND [X_I_Zatr]=:Employment "
               u"AND (:Employment<>0 OR [X_I_Pracownik]=:Employee)"_s,
               {{u"Plan"_s, plan}, {u"Employment"_s, row.IZatr}, {u"Employee"_s, row.ID}});
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        if (row.Plan[day] != 0)
            insertRow(days, {{u"X_I_GrafikP"_s, plan},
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
    // Zero and below stand for no leave and pass here as a wish to clear the day.
    const bool isKind = rodzaj <= 0 || std::ranges::count(kinds, rodzaj) > 0;
    const bool isInGrid = filledGrid.kind == FilledGrid::leavePlan && prac >= 0 &&
                          size_t(prac) < Pracownik.size() && dz >= 1 && dz <= filledGrid.month.days();
    if (!isKind || !isInGrid)
        return false;
    TPracownik &row = Pracownik[size_t(prac)];
    const bool may = mayTakeLeave(row, dz, rodzaj, plan);
    if (test || !may)
        return may;
    // Plan holds unsigned bytes, in which -1 would become 255, so no kind is kept as 0, the value
    // that storePlannedKinds skips.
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
    storeEditedCard();
    goBackToGrid(FilledGrid::leavePlan);
    const CardMonth month = filledGrid.month;
    const bool keepsPlans = chosenFirmValue(u"PlanUrl").toBool();
    RADOTable &leaves = *dtmTabele->tblKartUrl;
    // Both flags get their former values back at the end of the scope, also after an exception.
    const QScopedValueRollback deletes(leaves._BeforeDeleteConfirmation, false),
        posts(leaves._BeforePostConfirmation, false);
    dtmTabele->besideCardMonth([&] {
        const TableWalk allLeaves(leaves);
        EmploymentTour tour;
        allOrNothing([&] {
            for (const TPracownik &row : Pracownik) {
                if (!row.Zmiana)
                    continue;
                // storeLeaves reads the card of the current employment, so the tour has to move
                // there first.
                if (!tour.goTo(row.ID, row.IZatr))
                    throw Exception(u"Nie znaleziono pracownika"_s);
                storeLeaves(leaves, row, month);
                if (keepsPlans)
                    storePlannedKinds(*GrafikUDzienT, row, filledGrid.plan);
            }
        });
    });
    if (keepsPlans)
        showChanges(*GrafikUDzienT);
    // The new fill takes a fresh copy of the leave as filled, with which the next changes are
    // compared.
    WpiszDanePracownikowPlanUrlopowy(month.year, month.month, 0, 0, 0, 0);
}
