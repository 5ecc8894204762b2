/*
 * Judges one row of the work schedule against the working time norm of its settlement period.
 * Check moves to the employment, loads the buffers of the period and overwrites the months that
 * have a plan: the month of the grid from its cells as they stand, others from the stored plan.
 * The limits are counted on these buffers, and the result goes into the row with its status.
 */
#include "hr/plans/employment_tour.h"
#include "hr/plans/schedule_grid.h"
#include "hr/plans/schedule_records.h"
#include "hr/plans/schedule_uses.h"
#include "main/firms/current_firm.h"
#include "worktime/registrations/day_analysis.h"
#include "worktime/registrations/planned_days.h"
#include "worktime/worktime_module.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr size_t mostMonthsOfCheck = 12;
enum CheckStatus { notChecked, withinNorm, beyondNorm }; // StatusKal

// What the grid plans for the row, as the days of a stored plan.
PlannedDays plannedInGrid(const TPracownik &row, std::span<const THarmonogram> patterns, int days) {
    // A corrected day counts its own minutes, others those of the pattern; a day without pattern
    // gets no entry.
    PlannedDays plan;
    for (int day = 1; day <= days; ++day)
        if (const THarmonogram *pattern = patternOn(patterns, row, day))
            plan[day] = {.kind = pattern->Rodzaj,
                         .minutes = row.Korekta[day] ? ownMinutes(row, day) : pattern->IloscGodz};
    return plan;
}

// Of another month of the period. Once people have registered their time, the cards hold more than the plan.
PlannedDays plannedElsewhere(const TPracownik &row, CardMonth month) {
    // An empty plan makes Check leave the buffers of that month as they were loaded.
    if (dtmTabele->SprawdzECP(month.first(), month.last()))
        return {};
    PlannedDays plan = readPlannedDays(row.IZatr, month, row.ID);
    for (auto &[day, planned] : plan)
        if (!planned.hasOwnTimes && planned.minutes == minutesOfWholeDay)
            --planned.minutes; // here a whole day counts as it is stored, 23:59
    return plan;
}

// The plan takes the place of the nominal days, then card elements and actual work are cleared for
// each day and for the totals, so that only the plan is counted.
void planPeriodBuffers(size_t place, CardMonth month, const PlannedDays &plan) {
    takeAsNominalDays(plan, month, tmpArrKartaPracy[place], tmpArrDniNominalne[place]);
    // With the totals, which count by themselves where somebody has corrected them.
    for (int entry = 1; entry <= monthTotals; ++entry) {
        for (int element = dayCodeRow; element <= overtime100Row; ++element)
            tmpArrKartaPracy[place][entry][element] = 0;
        for (int kind = actualWork; kind <= actualGivenBack; ++kind)
            tmpArrOdprac[place][entry][kind] = 0;
    }
}

bool exceedsNorm(const TWynikOLG &count) {
    // LGodz is in minutes and the norm in hours: 168 hours make 10080, so 10080 is still within
    // and 10081 beyond.
    return count.LGodz > std::lrint(count.NormaCzPracy * 60) || count.LDni > count.NCzPDni ||
           !count.DniPDN.empty() || !count.NiedzP.empty() || !count.LNOddN.empty() || !count.LNOddS.empty() ||
           !count.LNOddW.empty() || !count.PrzDob.empty() ||
           (count.LowPrzTyg >= 1 && currentFirmValue(u"ECP").toBool());
}

} // namespace

void ScheduleGrid::Check(int Idx, bool OneMonth) {
    storeEditedCard();
    goBackToGrid(FilledGrid::workSchedule);
    TPracownik &row = Pracownik.at(size_t(Idx));
    dtmTabele->besideCardMonth([&] {
        EmploymentTour tour;
        if (!tour.goTo(row.ID, row.IZatr))
            throw Exception(u"Nie znaleziono pracownika"_s);
        dtmTabele->CzytajOkresRozl(OneMonth);
        TDateTime from = 0, to = 0;
        dtmTabele->ZnajdzPoczatekOkresu(from, to, false, false, OneMonth);
        const size_t months = std::min(tmpArrKartaPracy.size(), mostMonthsOfCheck);
        // The three buffers are cut to one length, as the same place in each stands for the same
        // month.
        tmpArrKartaPracy.resize(months);
        tmpArrDniNominalne.resize(months);
        tmpArrOdprac.resize(months);
        for (size_t place = 0; place < months; ++place) {
            // Place 0 is the month in which the period begins; with a start in November, place 2
            // is January.
            const CardMonth month = CardMonth::of(from).plus(int(place));
            if (month == filledGrid.month)
                planPeriodBuffers(place, month, plannedInGrid(row, Harmonogramy, month.days()));
            else if (const PlannedDays plan = plannedElsewhere(row, month); !plan.empty())
                planPeriodBuffers(place, month, plan);
        }
        row.Wynik = dtmTabele->OblLimituGodzOfPeriodBuffers(false, OneMonth);
    });
    // An error code decides first, so a failed count is not judged by its numbers.
    row.StatusKal = row.Wynik.KodBledu != 0 ? notChecked : exceedsNorm(row.Wynik) ? beyondNorm : withinNorm;
}
