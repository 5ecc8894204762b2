#include "payroll/interpreter/absence_parts.h"

#include "payroll/formulas/formula.h"

namespace {

constexpr double daysOfAnyMonth = 30;

double share(double part, double whole) { return whole > 0 ? part / whole : 0; }

// 28 thirtieths would leave pay for a February in which nobody worked.
bool isSickAllFebruary(const TSourceData &Source, double days) {
    const DateParts from = decodeDate(Source.KpOd), to = decodeDate(Source.KpDo);
    const int length = daysInMonth(from.year, 2);
    return from.month == 2 && to.month == 2 && Source.CHZ == length && days >= length;
}

double sicknessPart(int code, const TSourceData &Source, const CountedAbsences &counted) {
    enum { byBenefitDays = 1, byUnpaidAndMaternityDays, byCalendarDays, byWorkingDays };
    if (code == byCalendarDays)
        return Source.CHZ / daysOfAnyMonth;
    if (code == byWorkingDays)
        return share(Source.CHZP, Source.NDP);
    if (code != byBenefitDays && code != byUnpaidAndMaternityDays)
        return 0;
    double days = code == byBenefitDays ? counted.benefitDays : counted.unpaidAndMaternityDays;
    if (isSickAllFebruary(Source, days))
        return 1;
    if (code == byBenefitDays && counted.rateThenToNow)
        days += Source.DniCHZP * (*counted.rateThenToNow - 1);
    return days / daysOfAnyMonth;
}

double leavePart(int code, const TSourceData &Source, const CountedAbsences &counted) {
    enum { byPaidLeave = 2, byCard = 4 };
    if (code == byPaidLeave)
        return counted.agencyLeaveDays ? share(*counted.agencyLeaveDays, Source.NDP)
                                       : share(counted.leaveHours, Source.NGP);
    return code == byCard ? share(Source.GU, Source.NGP) : 0;
}

struct MonthLength {
    int days;
    double hours, calendarHours;
};

double absencePart(int code, int days, double hours, MonthLength month) {
    enum { byThirtieths = 1, byHours = 2, byDaysOfMonth = 5, byCalendarHours = 6 };
    switch (code) {
    case byThirtieths:
        return days / daysOfAnyMonth;
    case byHours:
        return share(hours, month.hours);
    case byDaysOfMonth:
        return share(days, month.days);
    case byCalendarHours:
        return share(hours, month.calendarHours);
    default:
        return 0;
    }
}

bool paysOvertimeApart(const TSourceData &Source, bool withoutOvertime) {
    return withoutOvertime && !Source.ECPN_IndPar;
}

} // namespace

AbsenceParts absenceParts(const ReductionCodes &codes, const TSourceData &Source,
                          const CountedAbsences &counted) {
    const MonthLength employed = {Source.NDM, Source.NGP, Source.NGP_KAL},
                      whole = {Source.NDM_ALL, Source.NGP_ALL, Source.NGP_KAL_ALL};
    return {.sickness = sicknessPart(codes.POC, Source, counted),
            .leave = leavePart(codes.POU, Source, counted),
            .paid = absencePart(codes.POP, Source.DNP30, Source.GNP, employed),
            .other = absencePart(codes.PON, Source.DNO30, Source.GNO, employed),
            .unpaid = absencePart(codes.POZ, Source.DNZ30, Source.GNZ, whole),
            .standstill = codes.POS == 1 ? share(Source.GPOS, Source.NGP) : 0};
}

double sickPartOfMonth(const TSourceData &Source, double days) {
    return isSickAllFebruary(Source, days) ? 1 : std::min(days / daysOfAnyMonth, 1.);
}

double hoursOfHourlyPay(const TSourceData &Source, bool withoutOvertime) {
    const bool upToNorm =
        paysOvertimeApart(Source, withoutOvertime) || (withoutOvertime && Source.NadgOdprac_IndPar);
    return upToNorm ? RMin(Source.GP, Source.NGPDP) : Source.GP;
}

double hoursOfOvertime(const QString &name, const TSourceData &Source, bool withoutOvertime) {
    const bool workedOff = withoutOvertime && Source.NadgOdprac_IndPar;
    if (name.contains(u"50"))
        return Source.G50 + (workedOff ? Source.G50_ODPR : 0);
    if (name.contains(u"100"))
        return Source.G100 + Dod(Source.G100_OKR + (workedOff ? Source.G100_ODPR : 0));
    const double aboveNorm = Source.GP - Source.NGPDP;
    const double hours = name.contains(u"(-)") ? Ujm(aboveNorm) : Dod(aboveNorm);
    if (workedOff)
        return Source.OdpracNom_IndPar ? hours : hours + Source.G50_ODPR + Source.G100_ODPR;
    return !Source.IsGodz || paysOvertimeApart(Source, withoutOvertime) ? hours : 0;
}
