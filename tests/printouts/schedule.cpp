// What a printed work schedule counts from the grid, into which a host may write any number.

#include "printouts/schedule/schedule_counts.h"

#include "worktime/tables/card_codes.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

namespace {

constexpr int early = 1, days = 8;
constexpr double hour = 1.0 / 24;

std::vector<THarmonogram> patterns() {
    // Only patterns 0 to 2 exist, so the 77 and -5 used below lie outside the list.
    std::vector<THarmonogram> all(3);
    all[early].IloscGodz = 480;
    return all;
}

void plan(TPracownik &employee, int day, int pattern, int code) {
    employee.Harmonogram[day] = pattern;
    employee.arrKartaPracy[day].code() = code;
}

void giveOwnTimes(TPracownik &employee, int day, double from, double to) {
    employee.Korekta[day] = true;
    // The 1 is a whole day in front of the time: 7 to 15.5 makes a stay of 8.5 hours, or 510
    // minutes.
    employee.GodzWe[day] = 1 + from * hour, employee.GodzWy[day] = 1 + to * hour;
}

} // namespace

TEST(ScheduleHours, LeaveOutDaysWithoutAPatternAndScaleAbsencesAlone) {
    TPracownik halfTime;
    halfTime.ETAT = true;
    halfTime.arrEtat.items.fill(0.5);
    plan(halfTime, 1, early, kpNominalne);
    plan(halfTime, 2, early, kpChorobowe);
    giveOwnTimes(halfTime, 2, 7, 15.5);
    plan(halfTime, 3, early, kpChorobowe);
    plan(halfTime, 4, noPattern, kpUrlopWyp);
    giveOwnTimes(halfTime, 4, 7, 15.5); // left from a pattern that was taken away
    plan(halfTime, 5, 77, kpUrlopWyp);
    plan(halfTime, 6, early, kpDniNieobjUm);
    plan(halfTime, 7, early, 50);
    plan(halfTime, 8, early, kpDelegacje);

    const PlannedHours hours = plannedHours(halfTime, days, patterns());
    // Days 1, 3, 6, 7 and 8 give 480 each and day 2 its own 510. Day 4 has no pattern and day 5 an
    // unknown one, so neither counts.
    EXPECT_EQ(hours.all, 5 * 480 + 510);
    // Day 2 keeps its own 510 minutes unscaled, while day 3 takes 480 * 0.5 = 240 from the
    // pattern.
    EXPECT_THAT(hours.ofAbsences, ElementsAre(Pair(kpChorobowe, 510 + 240)));
}

TEST(ScheduleSymbols, AreThoseThatOccurAndAbsencesInTheirOrder) {
    std::vector<TPracownik> employees(2);
    plan(employees[0], 2, noPattern, kpUrlopWyp);
    plan(employees[0], 3, 2, kpDniNieobjUm);
    plan(employees[0], 5, early, kpDelegacje);
    plan(employees[1], 1, 77, kpChorobowe);
    plan(employees[1], 2, 0, kpUrlopWyp);
    plan(employees[1], 3, -5, 50);
    // Day 9 is past the period, so neither its code nor its pattern may add to the lists.
    plan(employees[1], days + 1, early, kpRehabil);

    const ScheduleSymbols used = usedSymbols(employees, days, patterns());
    // The leave precedes the sickness here but follows it among the codes: the two lists have
    // different orders.
    EXPECT_THAT(used.absences, ElementsAre(kpUrlopWyp, kpChorobowe));
    EXPECT_THAT(used.codes, ElementsAre(kpDelegacje, kpChorobowe, kpUrlopWyp, kpDniNieobjUm));
    EXPECT_THAT(used.patterns, ElementsAre(early, 2));
}
