#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/diagnostic_log.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/leave/current_month_average.h"
#include "payroll/system_fields/leave/months_of_employee.h"
#include "payroll/system_fields/leave/unit_average.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using namespace SysField;

// What a day and an hour of leave are worth to an agency worker, whose employments follow each other.

namespace {

struct Employment {
    int id = 0;
    TDateTime from = 0, to = 0;
};

std::vector<Employment> employmentsInOrder(int employee) {
    std::vector<Employment> employments;
    for (const auto &row : DetailRows(*PDM->ZatrT, u"Od"_s, employee))
        if (const TDateTime from = row[u"Od"].toDateTime(); from != 0)
            employments.push_back({row[u"X_I"].toInt(), from, row[u"Do"].toDateTime()});
    return employments;
}

// The months that an average was made of, as far as the explanation has room for them.
class ExplainedMonths {
public:
    explicit ExplainedMonths(TUWT &table) : table(table) { table = {}; }
    void add(const TUWT::Month &month) {
        if (count < table.months.size())
            table.months[count++] = month;
    }

private:
    TUWT &table;
    size_t count = 0;
};

// The pay of one month by the two codes of current employments.
TUWT::Month payOfMonth(const LeaveBase &base, CardMonth month) {
    return {.M = month.month,
            .Y = month.year,
            .A11 = base.ofEmployee(leaveCode::currentEmployments, daysOf(month)),
            .A12 = base.ofEmployee(leaveCode::withOpeningBalance, daysOf(month))};
}

// --- A day

// An outworker has no working time: a month counts in full when it was paid, but for days outside his
// employment.
double daysOfOutworkerIn(const TSourceData &source, int card) {
    const Money grossPay = LDM->pzlstSumaPolaWgNumeruIKartoteki(
        TPlacaBrutto, source.IZatrudnienie, daysOf(wageMonthOf(source).plus(-card)), false);
    return grossPay > Money()
               ? IDod(daysOfOutworker - dtmTabele->GetDays(card, kpDniNieobjUm, workingDays, false))
               : 0;
}

double daysWorkedIn(int card) {
    return dtmTabele->GetDays(card, kpDniPracy, allDays, false) +
           dtmTabele->GetDays(card, kpDelegacje, allDays, false);
}

double nominalDaysIn(int card) { return dtmTabele->GetDays(card, kpNominalne, workingDays, false); }

// Over all his employments, from the first, for at most three years before the wage month.
double dayOfCurrentEmployments(TCompiler &compiler, const LeaveBase &base) {
    constexpr int mostMonthsBefore = 36;
    const TSourceData &source = compiler.Source;
    const bool onlyUnusedLeave =
        (compiler.IstniejePole(T_DnEkwiwUrl) || compiler.IstniejePole(T_DnEkwiwUrlDod)) &&
        !compiler.IstniejePole(T_DnUrlWyp) && !compiler.IstniejePole(T_DnUrlDod);
    const LeaveBase current(source, onlyUnusedLeave ? kodWPE : kodWPU, ssklWszystkie);
    const LeaveBase unused(source, kodWPE, ssklWszystkie);
    const auto isInUse = [](const LeaveBase &each) {
        return each.has(leaveCode::currentEmployments) || each.has(leaveCode::withOpeningBalance);
    };
    const std::vector<Employment> employments =
        isInUse(base) || isInUse(unused) ? employmentsInOrder(source.IPracownik) : std::vector<Employment>();
    if (employments.empty())
        return 0;

    double days = 0, pay = 0;
    ExplainedMonths months(compiler.Source.UWT);
    if (base.has(leaveCode::withOpeningBalance))
        for (const Employment &employment : employments)
            for (const MonthTakenOver &month : leaveOpeningBalance(employment.id).months) {
                days += month.DP;
                pay += month.PODST_URL;
                months.add({.M = month.month.month,
                            .Y = month.month.year,
                            .DP = int(month.DP),
                            .A11 = month.PODST_URL});
            }
    const CardMonth wageMonth = wageMonthOf(source), begun = CardMonth::of(employments.front().from);
    const CardMonth oldest = std::min(wageMonth, std::max(begun, wageMonth.plus(-mostMonthsBefore)));
    for (CardMonth month = wageMonth; month >= oldest; month = month.plus(-1)) {
        TUWT::Month row = payOfMonth(current, month);
        row.DP = daysWorked(source.IPracownik, month);
        days += row.DP;
        months.add(row);
    }
    const diagnosticLog::Stopwatch summing;
    const DayRange all = {oldest.first(), wageMonth.last()};
    pay += current.ofEmployee(leaveCode::currentEmployments, all) +
           current.ofEmployee(leaveCode::withOpeningBalance, all);
    summing.stop([] { return u"A1UM"_s; });
    return perUnitOfTime(pay, days);
}

double averageOfAgencyDay(TCompiler &compiler) {
    const TSourceData &source = compiler.Source;
    TUW &explained = compiler.Source.UW;
    UnitAverage days(compiler, AverageOf::agencyLeaveDays, ssklWszystkie);
    const auto ofOutworker = [&](int card) { return daysOfOutworkerIn(source, card); };
    const bool isOutworker = PDM->ZatrT[u"Nakladczy"].AsBoolean();
    TimeOfMonths time = {.worked = daysWorkedIn,
                         .nominal = nominalDaysIn,
                         .takenOver = [](const MonthTakenOver &month) { return month.DP; }};
    if (isOutworker)
        time.worked = time.nominal = ofOutworker;
    dokl_url = -2;
    double average = days.ofPeriods({.time = time,
                                     .nominalTime = nominalDaysIn(0),
                                     .contractDays = daysOf(wageMonthOf(source)),
                                     .takesBalance = !days.base.has(leaveCode::withOpeningBalance)});
    const double current = dayOfCurrentEmployments(compiler, days.base);
    average = MyRound(average + current, dokl_url);
    average = MyRound(average + explained.SRA2, dokl_url);
    explained.SRXM = average;
    // The position's own window doesn't stand in for the others.
    if (days.timeIn({last3Months, last6Months, last12Months}) != 0 || current != 0)
        return average;
    warnInLastLap(compiler, aboutEmployee(ofThisMonthAlone(source, u"Średnia dzienna urlopu"_s)));
    return explained.SRAM = _SrDzAktMies(compiler);
}

double dayOfAgencyWorker(TCompiler &compiler, const TPrzodek &, double) {
    return isAnySettled(compiler, {T_DnUrlWyp, T_DnUrlDod, T_DnEkwiwUrl, T_DnEkwiwUrlDod, T_DnUrlNieobPPracy,
                                   T_DnUrlNieobEkwiw})
               ? averageOfAgencyDay(compiler)
               : 0;
}

// --- An hour

// From the months before the wage month, back to his first employment: as many as make up three months.
double hourOfLastMonths(TCompiler &compiler, kodOps kod) {
    constexpr int mostMonths = 6, daysOfThreeMonths = 90, daysWithFebruary = 89;
    TSourceData &source = compiler.Source;
    const LeaveBase base(source, kod, ssklWszystkie);
    if (!base.has(leaveCode::currentEmployments) && !base.has(leaveCode::withOpeningBalance))
        return 0;
    const std::vector<Employment> employments = employmentsInOrder(source.IPracownik);
    if (employments.empty())
        return 0;

    int count = 0, employed = 0;
    double minutes = 0, pay = 0;
    ExplainedMonths months(source.UWT);
    if (base.has(leaveCode::withOpeningBalance))
        for (const Employment &employment : employments) {
            for (const MonthTakenOver &month : leaveOpeningBalance(employment.id).months) {
                const int worked = int(std::lrint(month.GP * 60));
                minutes += worked;
                pay += month.PODST_URL;
                if (++count <= mostMonths && employed < daysOfThreeMonths)
                    months.add({.M = month.month.month,
                                .Y = month.month.year,
                                .DP = int(month.DP),
                                .GP = worked,
                                .A11 = month.PODST_URL});
            }
            if (employment.to != 0) // the months below count the days of one that goes on
                employed += int(employment.to - employment.from) + 1;
        }

    LDM->averaging.InUrlCount = MainVar::mainUrlEkwWypl;
    LDM->averaging.UrlInc = MainVar::mainUrlEkwWypl && source.MonthWyn != source.KorMonthW;
    const int later = LDM->averaging.UrlInc ? 1 : 0;
    const CardMonth oldest = CardMonth::of(employments.front().from).plus(-later);
    const diagnosticLog::Stopwatch summing;
    for (CardMonth month = wageMonthOf(source).plus(-later);
         month > oldest && count < mostMonths && employed < daysOfThreeMonths;) {
        month = month.plus(-1);
        TUWT::Month row = payOfMonth(base, month);
        row.GP = minutesWorked(source.IPracownik, month);
        minutes += row.GP;
        pay += row.A11 + row.A12;
        months.add(row);
        ++count;
        employed += daysEmployed(source.IPracownik, month);
        if (month.month == 2 && count == 3 && employed == daysWithFebruary)
            break;
    }
    summing.stop([] { return u"A1UM"_s; });
    return perUnitOfTime(pay, minutes / 60);
}

double hourOrThatOfWageMonth(TCompiler &compiler, kodOps kod, const QString &warning) {
    LeaveAveraging averaging(compiler, AverageOf::agencyLeaveDays);
    TUW &explained = compiler.Source.UW;
    explained.AKTM = compiler.Source.MonthWyn;
    dokl_url = -2;
    if (const double hour = hourOfLastMonths(compiler, kod); hour != 0)
        return MyRound(hour, dokl_url);
    averaging.endPeriod(); // the wage month counts by its own dates
    warnInLastLap(compiler, warning);
    return explained.SRAM = SrDzAktMies(compiler, true, false, kod == kodWPE);
}

double hourOfAgencyLeave(TCompiler &compiler, const TPrzodek &, double) {
    if (!isAnySettled(compiler, {TDnUrlWyp, TDnUrlDod, TDnUrlNieobPPracy, TDnUrlNieobEkwiw}))
        return 0;
    return hourOrThatOfWageMonth(
        compiler, kodWPU, aboutEmployee(ofThisMonthAlone(compiler.Source, u"Średnia godzinowa urlopu"_s)));
}

double hourOfAgencyEquivalent(TCompiler &compiler, const TPrzodek &, double) {
    if (!isAnySettled(compiler, {TDnEkwiwUrl, TDnEkwiwUrlDod}))
        return 0;
    return hourOrThatOfWageMonth(compiler, kodWPE,
                                 ofThisMonthAlone(compiler.Source, u"Średnia godzinowa ekwiwalentu"_s));
}

const FieldRules agencyLeaveRules{{TSrDzUrlEkw, dayOfAgencyWorker},
                                  {TSrGodzUrlTym, hourOfAgencyLeave},
                                  {TSrGodzEkwTym, hourOfAgencyEquivalent}};

} // namespace
