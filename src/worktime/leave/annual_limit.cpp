// What every limit of annual leave starts from, and the limit of a whole year.

#include "foundation/rounding.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "worktime/leave/annual_limit_count.h"

namespace {

constexpr int firstYearOfPresentRules = 2004;

int annualLeaveDays(int yearsOfSeniority) { return yearsOfSeniority < 10 ? 20 : 26; }

int cappedDays(int base, double days) { return std::min(base, daysRoundedUp(days)); }

} // namespace

AnnualLimits annualLimits(const AnnualLeaveFacts &facts) { return AnnualLimitCount(facts).run(); }

AnnualLimits AnnualLimitCount::run() {
    note(u"ILS", WL.ILS = facts.schoolYears);
    noteEarlierJobs();
    if (WL.DAZ = facts.employment.from; WL.DAZ > 0)
        noteDate(u"DAZ", WL.DAZ);
    if (facts.employment.to < MAX_DATE)
        noteDate(u"DAK", WL.DAK = facts.employment.to);
    if (facts.employed().isEmpty())
        return result;
    countMonths();
    countSeniority();
    note(u"SE", MyRound(facts.fractionWithEarlier.value, -4));
    note(u"SEZ", MyRound(facts.fraction.value, -4));

    if (!followsOldRules())
        isFirstJob ? monthlyLimits() : yearlyLimit();
    else if (!underAYear || facts.outworker)
        oldYearlyLimit();
    else
        underHalfAYear ? oldLimitsOfBeginner() : oldLimitsFromHalfAYear();
    return result;
}

void AnnualLimitCount::note(QStringView key, const QString &value) {
    result.explanation += key.toString() + u'=' + value + u'|';
}

void AnnualLimitCount::note(QStringView key, double value) { note(key, floatToStr(value)); }

void AnnualLimitCount::noteDate(QStringView key, TDateTime day) { note(key, dateToStr(day)); }

void AnnualLimitCount::write(TDateTime from, int days) {
    result.rows.push_back({.from = from, .days = days, .exactDays = {}, .explanation = result.explanation});
}

// --- What all ways start from

void AnnualLimitCount::noteEarlierJobs() {
    if (WL.DPZ = facts.firstEmployed; WL.DPZ < MAX_DATE)
        noteDate(u"DPZ", WL.DPZ);
    for (const EarlierJob &job : facts.jobs)
        if (job.to <= facts.days().to)
            WL.DH1 += job.annualDays;
    note(u"DH", WL.DH = facts.takenElsewhere(&EarlierJob::annualDays));
    note(u"DH1", WL.DH1);
}

int AnnualLimitCount::daysPresent(WholeDays among) const {
    return facts.countDays(among,
                           [this](int code) { return !facts.earnsNoLeave(code) && code != kpDniNieobjUm; });
}

void AnnualLimitCount::countMonths() {
    const TDateTime start = facts.employment.from;
    const auto lost = facts.timeLost([this](int code) { return facts.earnsNoLeave(code); });
    hasLostTime = lost.wholeMonths > 0 || lost.otherDays > 0;
    DniObecRok = daysPresent(facts.employment.within({start, encodeDate(decodeDate(start).year, 12, 31)}));
    note(u"WA",
         WL.WA = std::max(0, facts.monthsEmployed() - lost.wholeMonths - lost.otherDays / daysOfLostMonth));
}

void AnnualLimitCount::countMonthsWithEarlier() {
    WL.WH = WL.WA;
    for (const auto &[first, end] : facts.monthsElsewhere())
        WL.WH += end - first;
    note(u"WH", WL.WH = std::min(WL.WH, 12.0));
}

void AnnualLimitCount::countSeniority() {
    const TDateTime newYear = facts.days().from;
    const TOkres beforeYear = facts.workSeniorityOn(newYear - 1);
    isFirstJob = beforeYear < TOkres{.Day = 2} || facts.days().contains(WL.DPZ) || facts.agencyWorker;
    if (facts.employment.from <= newYear && beforeYear.Year >= 1)
        seniority = WL.STU0101 = beforeYear;
    else
        seniority = WL.STUAZ = facts.workSeniorityOn(facts.employment.from - 1);
    note(u"STUAZ", OkresToString(WL.STUAZ, true));
    note(u"STU0101", OkresToString(WL.STU0101, true));
    note(u"ILL", WL.ILL = WL.ILS + seniority.Year);
    underAYear = seniority.Year == 0;
    underHalfAYear = underAYear && seniority.Month < 6;
    isYoung = facts.apprentice && (underHalfAYear || facts.isUnder18);
}

bool AnnualLimitCount::followsOldRules() const {
    const bool beganUnderThem = underAYear && decodeDate(WL.DPZ).year < firstYearOfPresentRules;
    return !facts.agencyWorker &&
           (beganUnderThem || facts.year < firstYearOfPresentRules || isYoung || facts.outworker);
}

// --- Whole years

// With one working time all year, the year's leave is rounded up before its part is taken. Else the stretches
// have been rounded one by one.
LimitYear::Share AnnualLimitCount::shareOf(int base) const {
    const auto gainOf = [base](const MeanFraction &mean) { return base == 20 ? mean.gain20 : mean.gain26; };
    const bool changed =
        gainOf(facts.fraction) != 0 || gainOf(facts.fractionWithEarlier) != 0 || facts.fraction.roundsOnce;
    const auto daysFor = [&](const MeanFraction &mean, double months) {
        return cappedDays(base, changed ? gainOf(mean) + mean.value * base * months / 12
                                        : daysRoundedUp(mean.value * base) * months / 12);
    };
    return facts.shareOf(daysFor(facts.fraction, WL.WA), base, daysFor(facts.fractionWithEarlier, 12), WL.DH);
}

bool AnnualLimitCount::reachesThresholdInYear(int years) {
    const TDateTime day = facts.dayOfSeniority({.Year = quint16(years)});
    if (!facts.days().contains(day) || day >= facts.employment.to)
        return false;
    noteDate(u"DZ", WL.DZ = day);
    return true;
}

void AnnualLimitCount::yearlyLimit() {
    countMonthsWithEarlier();
    const int years = facts.seniorityOn(facts.employed().from).Year, base = annualLeaveDays(years);
    const LimitYear::Share share = shareOf(base);
    note(u"LRZ", WL.LRZ = cappedDays(base, facts.fraction.value * base));
    note(u"LR", WL.LR = cappedDays(base, facts.fractionWithEarlier.value * base));
    WL.LA1 = daysRoundedUp(WL.LRZ * WL.WA / 12);
    WL.LH1 = daysRoundedUp(WL.LR * WL.WH / 12);
    WL.LH2 = WL.LH1 - WL.DH;
    note(u"LA1", share.own);
    note(u"LH1", share.withEarlier);
    note(u"LH2", share.lessTaken);
    note(u"L", WL.L = share.due());
    write(facts.employed().from, WL.L);

    const int nextBase = annualLeaveDays(years + 1);
    const LimitYear::Share next = shareOf(nextBase);
    note(u"LN", WL.LN = cappedDays(nextBase, facts.fractionWithEarlier.value * nextBase));
    note(u"LNZ", WL.LNZ = cappedDays(nextBase, facts.fraction.value * nextBase));
    if (next.due() <= WL.L || !reachesThresholdInYear(years + 1))
        return;
    WL.LNA1 = daysRoundedUp(WL.LNZ * WL.WA / 12);
    WL.LNH1 = daysRoundedUp(WL.LN * WL.WH / 12);
    WL.LNH2 = WL.LNH1 - WL.DH;
    note(u"LNA1", next.own);
    note(u"LNH1", next.withEarlier);
    note(u"LNH2", next.lessTaken);
    note(u"LP", WL.LP = next.due() - WL.L);
    write(WL.DZ, WL.LP);
}
