#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/kept_for_each.h"
#include "payroll/system_fields/leave/equivalent.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/calendars/day_length.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using namespace SysField;

// An hour of the equivalent is the month's pay, divided by the working days of a mean month and by the hours
// of a day.

namespace {

double factorOfCalendar(int year) {
    static KeptForEach<std::pair<int, int>, double> kept;
    const int id = worktime::employmentCalendar();
    return kept.get({id, year}, [&]() -> double {
        const auto calendar = dtmTabele->calendarRules(id);
        if (!calendar)
            return 0;
        const CalendarYear days = dtmTabele->calendarYear(*calendar, year); // made when there is none
        const double entered =
            selectValue(u"SELECT [WSP] FROM LATA_KAL WITH (NOLOCK) "
                        u"WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]=:Year ORDER BY [X_I]"_s,
                        {{u"Calendar"_s, id}, {u"Year"_s, year}})
                .toDouble();
        return entered != 0 ? entered : days.equivalentFactor();
    });
}

double WspEkwiwUrl(TCompiler &compiler) {
    TSourceData &source = compiler.Source;
    const bool byWagePeriod = systemField(TWspEkwiwUrl).Element(eBoolean, eReq, u"wsp_mies").toBool();
    const int year = byWagePeriod ? source.YearDo : source.YearW;
    const Money statutory = MmDM->PobierzWartParametruOd(u"wsp_ekwiwalentu", year, 1, true);
    source.EU.WSP = statutory != Money() ? statutory.toDouble() : factorOfCalendar(year);
    return source.EU.WSP > 0 ? MyRound(source.EU.WSP, -2) : 0;
}

double equivalentFactorField(TCompiler &compiler, const TPrzodek &, double) { return WspEkwiwUrl(compiler); }

double equivalentOfMonth(TCompiler &compiler, const TPrzodek &, double) {
    return MyRound(SrMiesEkwiwUrl(compiler), -2);
}

double equivalentOfHour(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &source = compiler.Source;
    PDM->compEtat(u"Etat", source.DataOd, source.DataDo, true); // chooses the position's contract
    if (!isEquivalentSettled(compiler))
        return 0;
    const double month = SrMiesEkwiwUrl(compiler);
    _LocateLkKalendarz(encodeDate(source.YearWyn, source.MonthWyn, 1));
    source.EU.GD = dtmTabele->tblLkKalendarz[u"DZIEN"].AsFloat();
    const double hours = WspEkwiwUrl(compiler) * source.EU.GD * source.WEtat;
    return source.EU.SDEK = hours > 0 ? MyRound(month / hours, -2) : 0;
}

const FieldRules equivalentRules{{TWspEkwiwUrl, equivalentFactorField},
                                 {TSrMiesEkwiwUrl, equivalentOfMonth},
                                 {TSrDzEkwiwUrl, equivalentOfHour}};

} // namespace

bool isEquivalentSettled(const TCompiler &compiler) {
    return compiler.Mode == compOther || compiler.Sys(TDnEkwiwUrl) != 0 ||
           compiler.Sys(TDnEkwiwUrlDod) != 0 || compiler.Sys(TDnUrlNieobEkwiw) != 0;
}
