/*
 * Holds the patterns and rows of a work schedule for a month, and writes its changed days to the
 * plan. The patterns have to be loaded first, as cells refer to them by place, and loading them
 * empties the rows. Filling the rows keeps a picture of the cells of each; approval compares with
 * it, passes over what the host has left alone, and stores the rest against the plan read anew. A
 * temporary table with a day for each cell follows the patterns that are assigned.
 */
#include "hr/plans/schedule_grid.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "hr/plans/plan_days.h"
#include "hr/plans/progress_stripe.h"
#include "hr/plans/schedule_patterns.h"
#include "hr/plans/schedule_records.h"
#include "hr/plans/schedule_uses.h"
#include "hr/plans/statutory_days.h"
#include "platform/system/finally.h"
#include "tables/row_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/select/decoded_columns.h"
#include "tables/transaction.h"
#include "worktime/leave/leave_row.h"
#include "worktime/worktime_module.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

// Read without the condition on rights, so that a template hidden from the user can be told from a
// deleted one.
std::set<int> keysOfTemplates() {
    const std::vector<int> keys = selectNumbers(u"SELECT [X_I] FROM HCP_TEMPL WITH (NOLOCK)"_s);
    return {keys.begin(), keys.end()};
}

// A cell missing from both is the same; one missing from only one of them is a change.
bool isSameCell(const PlannedCells &one, const PlannedCells &other, int day) {
    const auto first = one.find(day), second = other.find(day);
    return first == one.end() || second == other.end() ? first == one.end() && second == other.end()
                                                       : first->second == second->second;
}

// A day for each cell, with its template: a host may show the grid as a table.
void fillTemporaryDays(RADOTable &days, const ScheduleGrid &grid) {
    days.MemoryOpen(); // with its events off
    const Finally events([&] { days.SetDisableEvents(false); });
    const CardMonth month = grid.filledGrid.month;
    int key = 0;
    for (const TPracownik &row : grid.Pracownik)
        for (int day = 1; day <= month.days(); ++day) {
            days.Insert();
            days[u"X_I"].SetAsInteger(++key);
            days[u"X_I_Pracownik"].SetAsInteger(row.ID);
            days[u"X_I_Zatr"].SetAsInteger(row.IZatr);
            days[u"Rok"].SetAsInteger(month.year);
            days[u"Mc"].SetAsInteger(month.month);
            days[u"Dzien"].SetAsInteger(day);
            if (const THarmonogram *pattern = patternOn(grid.Harmonogramy, row, day))
                days[u"X_I_HCP"].SetAsInteger(pattern->ID);
            days.Post();
        }
}

} // namespace

ScheduleGrid::ScheduleGrid() = default;
ScheduleGrid::~ScheduleGrid() = default;

// --- The patterns

void ScheduleGrid::WypelnijHarmonogram() {
    const RADOTable &templates = *dtmTabele->tblHCPTempl;
    const SqlParameters plan = {{u"Plan"_s, currentPlan(*GrafikPPlanyT)}};
    const auto planned = selectRows(
        u"SELECT A.* FROM GRAFIKPHCP C WITH (NOLOCK) JOIN %1 A WITH (NOLOCK) ON "
        u"A.[X_I]=C.[X_I_HCP] WHERE C.[X_I_GrafikP]=:Plan ORDER BY C.[X_I]"_s.arg(templates.TableName),
        plan);
    // Rights narrow only the further templates; those already in the plan are listed regardless of
    // them.
    const QString visible =
        templates.RFilter.isEmpty() ? QString() : u" AND (%1)"_s.arg(rado::rightsCondition(templates));
    // The test for null matters: a single null in the inner list would make NOT IN true for no row
    // at all.
    const auto others = selectRows(
        u"SELECT * FROM %1 WITH (NOLOCK) WHERE [X_I] NOT IN (SELECT [X_I_HCP] FROM GRAFIKPHCP WITH (NOLOCK) "
        u"WHERE [X_I_GrafikP]=:Plan AND [X_I_HCP] IS NOT NULL)%2 ORDER BY [X_J], [X_I]"_s.arg(
            templates.TableName, visible),
        plan);

    // Cells hold places in Harmonogramy, so the rows are emptied before the list is rebuilt and
    // have to be filled again afterwards.
    Pracownik.clear();
    filledGrid = {};
    // Place 0 is only a filler, so real patterns count from 1.
    Harmonogramy.assign(1, {});
    ListaHarm.assign(1, 0);
    PatternColours colours;
    const auto append = [&](const TDataSet &row) -> THarmonogram & {
        THarmonogram &pattern = Harmonogramy.emplace_back(patternInRow(row));
        if (pattern.Kolor == 0)
            pattern.Kolor = colours.next();
        return pattern;
    };
    for (const TDataSet &row : planned) {
        // For a template not yet listed the search stops at the end, which is just where append
        // puts it: with 3 entries, filler included, its place is 3. A template that stands in the
        // plan twice keeps one pattern, while its place enters ListaHarm twice and Ilosc goes up.
        const auto known = std::ranges::find(Harmonogramy.begin() + 1, Harmonogramy.end(),
                                             row[u"X_I"].AsInteger(), &THarmonogram::ID);
        ListaHarm.push_back(int(known - Harmonogramy.begin()));
        if (known != Harmonogramy.end())
            ++known->Ilosc;
        else
            append(row).HarmKalendarza = true;
    }
    // Counted before the others are added, so the patterns of the plan take the places 1 to
    // IloscHarmKalend.
    IloscHarmKalend = int(Harmonogramy.size()) - 1;
    for (const TDataSet &row : others)
        append(row);
}

void ScheduleGrid::assignPattern(TPracownik &employee, int day, int pattern) {
    // A place beyond the list throws here, before anything has changed. A negative one stands for
    // no pattern and gives template 0.
    const int shift = pattern >= 0 ? Harmonogramy.at(size_t(pattern)).ID : 0;
    const auto [year, month] = filledGrid.month;
    employee.Harmonogram[day] = pattern;
    // The temporary days only follow the grid; where they are closed or lack the day, the change
    // in the row is enough.
    if (!GrafikPTempT->Active() ||
        !GrafikPTempT->Locate(u"X_I_Pracownik;X_I_Zatr;Rok;Mc;Dzien"_s,
                              Variant::Array{employee.ID, employee.IZatr, year, month, day}))
        return;
    MainVar::mainLastError.clear();
    GrafikPTempT->Edit();
    const Finally leaveNoEdit([this] { GrafikPTempT->Cancel(); });
    GrafikPTempT[u"X_I_HCP"].SetAsInteger(shift);
    GrafikPTempT->Post();
}

void ScheduleGrid::OdswiezWykorzystaneHarmonogramy() {
    countUses(Harmonogramy, Pracownik, filledGrid.month.days());
}

// --- The rows

int ScheduleGrid::WpiszDanePracownikow(int rok, int mc, int X_IOddzial, int X_IDzial, int X_IZespol,
                                       int X_IJednostka) {
    const CardMonth month = CardMonth::checked(rok, mc);
    const StoredPlanDays stored = readPlanDays(currentPlan(*GrafikPPlanyT));
    fillRows(FilledGrid::workSchedule, month, {X_IOddzial, X_IDzial, X_IZespol, X_IJednostka},
             [](TPracownik &row, const CalendarRules *calendar) {
                 row.ETAT = calendar && calendar->followsFraction;
             });
    arrOkrDniNom = statutoryDays(month, standardDayMinutes, true);
    DataMod = BDM->closedUpTo(u"KartPracy"_s);

    for (TPracownik &row : Pracownik) {
        row.Harmonogram.items.fill(noPattern);
        // Harmonogramy must be loaded by now, since showPlanDay leaves a day without pattern when
        // it does not find the template there.
        for (int day = 1; day <= month.days(); ++day)
            if (const auto found = stored.find(PlanDayKey::of(row.ID, row.IZatr, day)); found != stored.end())
                showPlanDay(row, day, month.day(day), found->second, Harmonogramy);
        // Taken once all days are shown and before the host can change any, as approval finds his
        // changes by comparing with it.
        row.cellsAsStored = plannedCells(row, month, Harmonogramy);
    }
    fillTemporaryDays(*GrafikPTempT, *this);
    return 0;
}

// --- Approval

void ScheduleGrid::ZatwierdzGrafik() {
    requireRightToEdit(*GrafikPPlanyT);
    goBackToGrid(FilledGrid::workSchedule);
    const CardMonth month = filledGrid.month;
    // Asked again instead of using DataMod, as more may have been closed since the fill.
    const TDateTime lastClosed = BDM->closedUpTo(u"KartPracy"_s);
    const ProgressStripe stripe(*GrafikPPracT, Pracownik.size(), u"Zapisywanie"_s, u"Zapisywanie danych"_s);
    std::set<PlanDayKey> written; // an employment may stand in the plan twice
    allOrNothing([&] {
        // Read within the transaction, so that before is what is stored now and not what the fill
        // has seen.
        const StoredPlanDays stored = readPlanDays(filledGrid.plan);
        const std::set<int> templates = keysOfTemplates();
        for (const TPracownik &row : Pracownik) {
            const PlannedCells cells = plannedCells(row, month, Harmonogramy);
            for (int day = 1; day <= month.days(); ++day) {
                if (month.day(day) <= lastClosed)
                    continue;
                const PlanDayKey key = PlanDayKey::of(row.ID, row.IZatr, day);
                const auto known = stored.find(key);
                const auto before = known != stored.end() ? std::optional(known->second) : std::nullopt;
                // What the host has not changed stays as others have left it meanwhile, and a template that
                // he may not see stays too. Only that of a deleted one goes.
                if (isSameCell(cells, row.cellsAsStored, day) &&
                    (cells.contains(day) || !before || templates.contains(before->X_I_HCP)))
                    continue;
                // Starting from the stored day keeps its X_I, which makes the write an update
                // instead of a second row.
                const auto now =
                    planDayToStore(row, day, month.day(day), before.value_or(StoredPlanDay()), Harmonogramy);
                // The key is entered only for a real change; a second row with the same key then
                // finds it there and writes nothing more for that day.
                if (now != before && written.insert(key).second)
                    storePlanDay(*GrafikPDzienT, before, now,
                                 {{u"X_I_GrafikP"_s, filledGrid.plan},
                                  {u"X_I_Pracownik"_s, row.ID},
                                  {u"X_I_Zatr"_s, row.IZatr},
                                  {u"Dzien"_s, day}});
            }
            stripe.advance();
        }
    });
    // Reached only once the transaction has gone through. After an exception the old pictures
    // remain, so the same cells still count as changed at the next approval.
    for (TPracownik &row : Pracownik)
        row.cellsAsStored = plannedCells(row, month, Harmonogramy);
    if (!written.empty())
        showChanges(*GrafikPDzienT);
}
