#include "payroll/system_fields/other_incomes/holiday_benefit.h"

#include "hr/registers/approval_stamp.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_values.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

// The benefit that an employee gets once a year for a long annual leave.

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

// Leave that ends up to a month after the wage period counts already.
std::vector<WholeDays> annualLeaveOfYear(const TSourceData &source) {
    const CardMonth wageMonth = CardMonth::of(source.DataDo);
    const auto rows = selectRows(
        u"SELECT [OD], [DO] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [R_DNIA]=0 AND "
        u"[L]=0 AND [STATUS]=:Approved AND [ANULUJ]=0 AND [OD]>=:First AND [OD]<:NextYear AND [DO]<:After "
        u"ORDER BY [OD], [DO]"_s,
        {{u"Employment"_s, source.IZatrudnienie},
         {u"Approved"_s, int(statusApproved)},
         {u"First"_s, Variant::dateTime(encodeDate(wageMonth.year, 1, 1))},
         {u"NextYear"_s, Variant::dateTime(encodeDate(wageMonth.year + 1, 1, 1))},
         {u"After"_s, Variant::dateTime(wageMonth.plus(2).first())}});
    std::vector<WholeDays> leave;
    for (const TDataSet &row : rows)
        leave.push_back({dateOf(row[u"OD"].AsDateTime()), dateOf(row[u"DO"].AsDateTime())});
    return leave;
}

bool isDayOff(TDateTime day) {
    const auto calendar = dtmTabele->calendarRules(worktime::employmentCalendar());
    const DateParts date = decodeDate(day);
    return calendar &&
           workMinutesOf(dtmTabele->calendarYear(*calendar, date.year).months[date.month][date.day]) == 0;
}

bool isDue(const TSourceData &source) {
    static KeptForPosition<int, bool> kept;
    return *kept.get(source.IPozListy, [&] {
        const int year = decodeDate(source.DataDo).year;
        return LDM->pzlstSumaPolaWgNumeruIOkresuWyn(TSwiadczUrlop, source.IPozListy, source.IZatrudnienie,
                                                    wholeMonths(1, year, 12, year)) == Money() &&
               earnsHolidayBenefit(annualLeaveOfYear(source), isDayOff);
    });
}

double holidayBenefit(TCompiler &compiler, const TPrzodek &, double) {
    const double benefit = !optionOf(TSwiadczUrlop, u"swiadcz_urlop_auto") || isDue(compiler.Source)
                               ? amountOf(TSwiadczUrlop, u"swiadcz_urlop")
                               : 0;
    return compiler.IstniejePole(TEtat) ? toGrosz(benefit * compiler.Sys(TEtat)) : benefit;
}

const FieldRules holidayBenefitRules{{TSwiadczUrlop, holidayBenefit}};

} // namespace

bool earnsHolidayBenefit(std::span<const WholeDays> leave, const std::function<bool(TDateTime)> &isFree) {
    constexpr int daysInARow = 14;
    const auto lasts = [](const WholeDays &days) { return days.to - days.from + 1 >= daysInARow; };
    WholeDays unbroken = {0, -1};
    for (WholeDays entry : leave) {
        while (!lasts(entry) && isFree(entry.from - 1))
            entry.from -= 1;
        while (!lasts(entry) && isFree(entry.to + 1))
            entry.to += 1;
        unbroken = {entry.from <= unbroken.to + 1 ? unbroken.from : entry.from,
                    std::max(entry.to, unbroken.to)};
        if (lasts(unbroken))
            return true;
    }
    return false;
}
