#include "payroll/interpreter/absence_parts.h"

#include "foundation/law.h"
#include "payroll/formulas/formula.h"
#include "payroll/tables/component_codes.h"

namespace {

double share(double part, double whole) { return whole > 0 ? part / whole : 0; }

// 28 thirtieths would leave pay for a February in which nobody worked.
bool isSickAllFebruary(const TSourceData &Source, double days) {
    const DateParts from = decodeDate(Source.KpOd), to = decodeDate(Source.KpDo);
    const int length = daysInMonth(from.year, 2);
    return from.month == 2 && to.month == 2 && Source.CHZ == length && days >= length;
}

double lowering(int code, const CountedAbsences &counted) {
    return code == BySickness::benefitDays              ? counted.benefitDays
           : code == BySickness::unpaidAndMaternityDays ? counted.unpaidAndMaternityDays
                                                        : 0;
}

double sicknessPart(int code, const TSourceData &Source, const CountedAbsences &counted) {
    if (code == BySickness::calendarDays)
        return Source.CHZ / daysOfAnyMonth;
    if (code == BySickness::workingDays)
        return share(Source.CHZP, Source.NDP);
    double days = lowering(code, counted);
    if (isSickAllFebruary(Source, days))
        return 1;
    if (code == BySickness::benefitDays && counted.rateThenToNow)
        days += Source.DniCHZP * (*counted.rateThenToNow - 1);
    return days / daysOfAnyMonth;
}

double leavePart(int code, const TSourceData &Source, const CountedAbsences &counted) {
    if (code == LeaveReduction::byPaidLeave)
        return counted.agencyLeaveDays ? share(*counted.agencyLeaveDays, Source.NDP)
                                       : share(counted.leaveHours, Source.NGP);
    return code == LeaveReduction::byCard ? share(Source.GU, Source.NGP) : 0;
}

struct MonthLength {
    int days;
    double hours, calendarHours;
};

double absencePart(int code, int days, double hours, MonthLength month) {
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

// What isn't worked off later is marked on the card as to be paid.
bool isWorkedOff(const TSourceData &Source, bool withoutOvertime) {
    return withoutOvertime && Source.NadgOdprac_IndPar;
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

double partLeft(const ReductionCodes &codes, const TSourceData &Source, const CountedAbsences &counted,
                const AbsenceParts &parts) {
    const auto byTime = [](int code, double part, double hours, double ofHours) {
        return code == byThirtieths || code == byDaysOfMonth ? share(hours, ofHours) : part;
    };
    const double days = lowering(codes.POC, counted),
                 hours = codes.POC == BySickness::unpaidAndMaternityDays ? Source.GCHMN : Source.GCH;
    const double early = Dod(days - Source.CHZ) / daysOfAnyMonth;
    constexpr double nothing = 1e-9; // parts of a month don't add up to a whole one exactly
    if (parts.left() + early > nothing)
        return Dod(parts.left());
    const AbsenceParts ofTime = {.sickness = codes.POC == 0 || isSickAllFebruary(Source, days)
                                                 ? parts.sickness
                                                 : share(hours, Source.NGP_ALL),
                                 .leave = parts.leave,
                                 .paid = byTime(codes.POP, parts.paid, Source.GNP, Source.NGP),
                                 .other = byTime(codes.PON, parts.other, Source.GNO, Source.NGP),
                                 .unpaid = byTime(codes.POZ, parts.unpaid, Source.GNZ, Source.NGP_ALL),
                                 .standstill = parts.standstill};
    const bool wasThere = Source.GP + Source.GU + Source.GPOS > 0;
    const double due = ofTime.left() - early;
    return wasThere && due > nothing ? due : 0;
}

bool isLoweredBySickness(const SlotCodes &codes, bool isMaternityOrUnpaid) {
    using namespace ComponentKind;
    const bool paysWork = codes.RSK == hourlyPay || codes.RSK == hourlyAllowance || codes.RSK == piecework;
    return paysWork ||
           (codes.POC == BySickness::unpaidAndMaternityDays ? isMaternityOrUnpaid : codes.POC != 0);
}

bool wasAwayAllMonth(const TSourceData &Source) {
    return Source.isAbsentEachDay && Source.GP + Source.GU <= 0;
}

double sickPartOfMonth(const TSourceData &Source, double days) {
    return isSickAllFebruary(Source, days) ? 1 : std::min(days / daysOfAnyMonth, 1.);
}

OvertimeKind overtimeNamedBy(const QString &component) {
    using enum OvertimeKind;
    return component.contains(u"50")    ? at50
           : component.contains(u"100") ? at100
           : component.contains(u"(-)") ? hoursShort
                                        : abovePlan;
}

bool paysHoursAbovePlan(const ComponentDefinition &component) {
    return component.Kod_RSK == ComponentKind::overtime &&
           overtimeNamedBy(component.Nazwa) == OvertimeKind::abovePlan;
}

// Who pays the hours above the plan? Overtime is among typed hours, but not among registered ones from which
// it was taken off.
double hoursOfHourlyPay(const TSourceData &Source, bool withoutOvertime) {
    const bool isApart = paysOvertimeApart(Source, withoutOvertime),
               isOff = isWorkedOff(Source, withoutOvertime);
    const bool containsOvertime = isApart || (isOff && Source.OdpracNom_IndPar);
    const bool isPartTime = Source.WEtat > 0 && Source.WEtat < 1;
    const double overtime = Source.G50 + Source.G100 + Source.G50_ODPR + Source.G100_ODPR;
    const double planned = RMin(Source.GP, Source.NGPDP);

    if ((isApart || isOff) && Source.paysHoursAbovePlan)
        return planned; // a component of their own
    if (!containsOvertime)
        return Source.GP; // the hourly pay
    if (isPartTime)
        return RMax(planned, Source.GP - overtime); // the hourly pay up to full time
    return planned;                                 // the components of overtime
}

double hoursOfOvertime(OvertimeKind kind, const TSourceData &Source, bool withoutOvertime) {
    const double marked = overtimeMarkedOnCard(kind, Source, withoutOvertime);
    if (kind == OvertimeKind::at50)
        return Source.G50 + marked;
    if (kind == OvertimeKind::at100)
        return Source.G100 + Dod(Source.G100_OKR + marked);
    const double aboveNorm = Source.GP - Source.NGPDP;
    const double hours = kind == OvertimeKind::hoursShort ? Ujm(aboveNorm) : Dod(aboveNorm);
    if (!isWorkedOff(Source, withoutOvertime))
        return !Source.IsGodz || paysOvertimeApart(Source, withoutOvertime) ? hours : 0;
    if (kind == OvertimeKind::hoursShort)
        return hours + marked;
    // Typed hours contain the overtime. A salary pays the plan alone, also where other days were shorter.
    const double ofDays = Source.G50 + Source.G100, withRate = Source.IsGodz ? RMin(hours, ofDays) : ofDays;
    if (Source.ECPN_IndPar) // the clock's overtime stands apart
        return RMax(hours, withRate) + marked;
    return RMax(hours, Dod(marked - Source.paidWithoutRate) + withRate);
}

double overtimeMarkedOnCard(OvertimeKind kind, const TSourceData &Source, bool withoutOvertime) {
    if (!isWorkedOff(Source, withoutOvertime))
        return 0;
    if (kind == OvertimeKind::at50)
        return Source.G50_ODPR;
    if (kind == OvertimeKind::at100)
        return Source.G100_ODPR;
    return Source.OdpracNom_IndPar ? 0 : Source.G50_ODPR + Source.G100_ODPR;
}
