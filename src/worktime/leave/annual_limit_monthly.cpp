// In the calendar year of his first job an employee earns a twelfth of his leave with each month worked; an
// agency worker always earns two days.

#include "worktime/leave/annual_limit_count.h"

#include <cmath>

namespace {

constexpr int firstJobDays = 20, agencyDays = 24;
constexpr int daysOfAccrualMonth = 30;

bool endsMonth(TDateTime day) { return day == CardMonth::of(day).last(); }

} // namespace

void AnnualLimitCount::monthlyLimits() {
    WL.LRZ = facts.agencyWorker
                 ? agencyDays
                 : std::min(firstJobDays,
                            daysRoundedUp(facts.fraction.value * firstJobDays + facts.fraction.gain20));
    GlobalLim = std::rint(WL.DH1 * facts.fraction.value);
    const TDateTime first = firstAccrualDay();
    for (int month = 1; month <= facts.accrualMonths; ++month)
        GenMiesUrl(month, endsMonth(first) ? CardMonth::of(first).plus(month - 1).last()
                                           : addMonths(first, month - 1));
}

TDateTime AnnualLimitCount::firstAccrualDay() const {
    const TDateTime start = facts.employment.from;
    TDateTime day = addMonths(start, 1 - seniority.Month) - seniority.Day - 1;
    const int carried = facts.agencyWorker ? facts.daysCarriedOver() : 0;
    if (carried <= 0)
        return day;
    day -= carried;
    if (day >= start)
        day -= std::max(0, decodeDate(day).day + carried - daysOfAccrualMonth);
    return day >= start ? day : start + std::max(0, daysOfAccrualMonth - carried);
}

void AnnualLimitCount::GenMiesUrl(int Mies, TDateTime day) {
    const int yearly = WL.LRZ;
    const double byNow = Mies * yearly / 12.0, before = (Mies - 1) * yearly / 12.0;
    double earned = facts.accruesInHours ? byNow - before : std::ceil(byNow) - std::ceil(before);
    if (GlobalLim < yearly) {
        earned = std::min(earned, yearly - GlobalLim);
        GlobalLim += earned;
    }
    const auto isOfYear = [&] {
        return day >= facts.days().from && (facts.agencyWorker || day <= facts.days().to);
    };
    if (earned <= 0 || !isOfYear())
        return;
    if (WL.DM.has(Mies))
        WL.DM[Mies] = day;
    // A row that absence has put off into the next year would not be removed with this year's, and so be
    // written once more by every count.
    if ((hasLostTime && !qualifiesDespiteAbsence(Mies, day)) || !isOfYear() ||
        !facts.employment.contains(day))
        return;

    const int days = int(std::lrint(earned));
    note(u"LRZ", yearly);
    if (WL.LM.has(Mies)) {
        note(u"LX", WL.L = WL.LM[Mies] = days);
        noteDate(u"DX", WL.DM[Mies]);
    }
    note(u"L", WL.L);
    note(u"XM", Mies);
    write(day, days);
    if (facts.accruesInHours)
        result.rows.back().exactDays = yearly / 12.0;
}

bool AnnualLimitCount::qualifiesDespiteAbsence(int Mies, TDateTime &day) {
    if (DniObecRok < daysOfAccrualMonth)
        return false;
    const auto isLost = [this](int code) { return facts.earnsNoLeave(code); };
    if (underHalfAYear) { // a beginner's month ends later by the days that he has lost until then
        const TDateTime due = day;
        for (TDateTime before = 0; before != day;) {
            before = day;
            day = due + facts.countDays({facts.days().from, before}, isLost);
        }
        return true;
    }
    const WholeDays month = {CardMonth::of(day).first(), day};
    const int present = endsMonth(day) ? daysPresent(month) : int(day - month.from);
    lostAccrualMonth |= present <= 0;
    return present > 0 && (lostAccrualMonth || WL.WA >= Mies);
}
