#include "payroll/system_fields/leave/unit_average.h"

#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/diagnostic_log.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/leave/current_month_average.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

double perUnitOfTime(double pay, double time) { return time > 0 ? pay / time : 0; }

bool isAnySettled(const TCompiler &compiler, std::initializer_list<int> quantities) {
    return std::ranges::any_of(quantities, [&](int id) { return compiler.Sys(id) > 0; });
}

UnitAverage::UnitAverage(TCompiler &compiler, AverageOf average, ssklOps mode)
    : base(compiler.Source, kodWPU, mode), source(compiler.Source), explained(compiler.Source.UW),
      average(average), averaging(compiler, average), balance(leaveOpeningBalance(source.IZatrudnienie)) {
    explained.AKTM = source.MonthWyn;
}

double UnitAverage::ofPeriods(const Rules &rules) {
    double sum = 0;
    for (const ReferencePeriod &period : referencePeriods) {
        if (average == AverageOf::agencyLeaveDays && period.byCalendar())
            continue;
        const double unit = ofPeriod(period, rules);
        sum = MyRound(sum + unit, dokl_url);
        explained.spans[period.span].SR = MyRound(unit, dokl_url);
    }
    return sum;
}

double UnitAverage::ofPeriod(const ReferencePeriod &period, const Rules &rules) {
    const bool isMain = period.span == last3Months;
    TUW::Span &span = explained.spans[period.span];
    span = {};
    if (!isMain && !base.hasAnyOf(period))
        return 0;
    const CountedMonths counted = averaging.count(
        period, {source.OdWX, source.DoWX}, rules.takesBalance ? base.balanceFor(period, balance) : nullptr,
        rules.time, span, explained.BO);
    span.DP = counted.worked;
    span.NDP = counted.nominal;

    const auto timed = [&](int kind, auto sum) {
        const diagnosticLog::Stopwatch summing;
        const double pay = sum();
        summing.stop([&] { return u"A%1%2"_s.arg(kind).arg(period.name); });
        return pay;
    };
    span.A1 = counted.payTakenOver + timed(1, [&] { return base.computed(period.computed, counted.cards); });
    span.A4 = timed(4, [&] { return base.nominal(period.nominal, counted.cards); });
    if (isMain)
        explained.SRA2 = ofWageMonth(rules);
    span.A3 = timed(3, [&] { return base.atCurrentRates(period.recomputed, counted, balance); });
    averaging.endPeriod();

    span.SRA1 = perUnitOfTime(span.A1, span.DP);
    span.SRA3 = perUnitOfTime(span.A3, span.DP);
    span.SRA4 = perUnitOfTime(span.A4, span.NDP);
    return span.SRA1 + span.SRA3 + span.SRA4;
}

double UnitAverage::ofWageMonth(const Rules &rules) {
    const diagnosticLog::Stopwatch summing;
    explained.NDP = rules.nominalTime;
    explained.A2AM = base.monthlyOfContract(leaveCode::ofContract, rules.contractDays);
    {
        const QScopedValueRollback notOfEarlierLists(LDM->PodstUrlMode2, 0);
        explained.A2AM += base.nominal(leaveCode::nominal, daysOf(wageMonthOf(source)));
    }
    summing.stop([] { return u"A2AM"_s; });
    return perUnitOfTime(explained.A2AM, explained.NDP);
}

double UnitAverage::timeIn(std::initializer_list<AveragedSpan> spans) const {
    double time = 0;
    for (const AveragedSpan span : spans)
        time += explained.spans[span].DP;
    return time;
}
