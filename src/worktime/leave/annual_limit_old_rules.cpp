// Until 2003 a year gave 18, 20 or 26 days, and a first job half of them after six months and the rest after
// twelve. Young workers and outworkers are still counted in this way.

#include "foundation/rounding.h"
#include "worktime/leave/annual_limit_count.h"

namespace {

constexpr int lastYearOfOldRules = 2003;
constexpr int youngWorkersFirstDays = 12; // after six months, on top of the first year's

int oldAnnualLeaveDays(int yearsOfSeniority) {
    return yearsOfSeniority < 6 ? 18 : yearsOfSeniority < 10 ? 20 : 26;
}

} // namespace

// --- From a year of seniority on

void AnnualLimitCount::oldYearlyLimit() {
    countMonthsWithEarlier();
    const int years = facts.seniorityOn(facts.employed().from).Year;
    const bool byMonths = !isYoung && !facts.outworker;
    int base = isYoung ? youngWorkersBase() : oldAnnualLeaveDays(years);
    if (facts.outworker && !isYoung) { // by what he earned last year
        base = facts.employment.from >= facts.days().from
                   ? 0
                   : daysRoundedUp(facts.monthsEarnedLastYear() / 12 * std::max(base, 20));
        if (base == 0)
            return;
    }
    note(u"LR", WL.LR = base);
    note(u"LA1", WL.LA1 = daysRoundedUp(base * WL.WA / 12));
    note(u"LH1", WL.LH1 = daysRoundedUp(base * WL.WH / 12));
    note(u"LH2", WL.LH2 = WL.LH1 - WL.DH);
    note(u"L", WL.L = byMonths ? std::min(WL.LA1, IDod(WL.LH2)) : std::min(base, IDod(base - WL.DH)));
    write(facts.employed().from, WL.L);
    if (!facts.outworker)
        oldThresholdLimit(years + 1);
}

void AnnualLimitCount::oldThresholdLimit(int years) {
    note(u"LN", WL.LN = oldAnnualLeaveDays(years));
    const int own = daysRoundedUp(WL.LN * WL.WA / 12), withEarlier = daysRoundedUp(WL.LN * WL.WH / 12);
    const int due = std::min(own, IDod(withEarlier - WL.DH));
    if (due <= WL.L || !reachesThresholdInYear(years))
        return;
    note(u"LNA1", WL.LNA1 = own);
    note(u"LNH1", WL.LNH1 = withEarlier);
    note(u"LNH2", WL.LNH2 = withEarlier - WL.DH);
    note(u"LP", WL.LP = due - WL.L);
    write(WL.DZ, WL.LP);
}

// --- The first year

int AnnualLimitCount::firstJobBase() const {
    const int base = oldAnnualLeaveDays(WL.ILS);
    return facts.year <= lastYearOfOldRules ? base : std::max(base, 20);
}

int AnnualLimitCount::halfOfFirstJobBase() const {
    const int half = firstJobBase() / 2;
    return facts.year <= lastYearOfOldRules ? half : daysRoundedUp(facts.fractionWithEarlier.value * half);
}

void AnnualLimitCount::writeHalfYearLimit(TDateTime day, int days) {
    note(u"LR", WL.LR);
    note(u"L6", WL.L6 = days);
    note(u"L", WL.L = days);
    write(day, days);
}

void AnnualLimitCount::writeFirstYearLimit(TDateTime day) {
    note(u"LR", WL.LR = isYoung ? youngWorkersBase() + youngWorkersFirstDays : firstJobBase());
    note(u"L12", WL.L12 = isYoung ? youngWorkersBase() : halfOfFirstJobBase());
    note(u"LP", WL.LP = WL.L12);
    write(day, WL.LP);
}

// The first half year lies behind him, at other employers.
void AnnualLimitCount::oldLimitsFromHalfAYear() {
    const TDateTime start = facts.employment.from;
    const TDateTime halfAYear = addMonths(start, 6 - seniority.Month) - seniority.Day;
    const auto reaches = [&](TOkres length) {
        noteDate(u"DZ", WL.DZ = std::max(facts.dayOfSeniority(length), start));
        return facts.days().contains(WL.DZ) && WL.DZ < facts.employment.to;
    };
    if (halfAYear <= facts.days().to && reaches({.Year = quint16(WL.ILS), .Month = 6})) {
        WL.LR = isYoung ? youngWorkersBase() + youngWorkersFirstDays : oldAnnualLeaveDays(WL.ILS);
        writeHalfYearLimit(WL.DZ, IDod((isYoung ? youngWorkersBase() : WL.LR / 2) - WL.DH1));
    }
    if (addMonths(halfAYear, 6) > facts.days().to)
        return;
    const bool isDue = reaches({.Year = quint16(WL.ILS + 1)});
    noteDate(u"D12", WL.D12 = WL.DZ);
    if (isDue)
        writeFirstYearLimit(WL.DZ);
}

void AnnualLimitCount::oldLimitsOfBeginner() {
    const TDateTime halfAYear = addMonths(facts.employment.from, 6 - seniority.Month) - seniority.Day;
    if (facts.days().contains(halfAYear)) {
        noteDate(u"D6", WL.D6 = halfAYear);
        if (halfAYear <= facts.employment.to) {
            WL.LR = isYoung ? 26 + youngWorkersFirstDays : firstJobBase();
            writeHalfYearLimit(halfAYear, isYoung ? youngWorkersFirstDays : halfOfFirstJobBase());
        }
    }
    if (const TDateTime aYear = addMonths(halfAYear, 6); facts.days().contains(aYear)) {
        noteDate(u"DZ", WL.DZ = aYear);
        noteDate(u"D12", WL.D12 = aYear);
        if (aYear <= facts.employment.to)
            writeFirstYearLimit(aYear);
    }
}
