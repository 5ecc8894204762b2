#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "payroll/explanations/explanations.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/positions/position_columns.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

#include <cmath>

namespace {

enum Row { onWorkingDays, onFreeDays, onAllDays };
constexpr int daysOfRow[] = {workingDays, freeDays, allDays};

// The days that fall under each column of the explanation; one without codes isn't counted here.
struct DayColumn {
    size_t column;
    std::vector<int> codes;
    bool ofCardPeriod;
    bool onWorkingDaysOnly = false;
};
const DayColumn dayColumns[] = {
    {0, {kpNominalne}, false, true},
    {1, {kpDniPracy, kpDelegacje}, false},
    {2,
     {kpChorobowe, kpChor100, kpChorWyp, kpRehabil, kpRehabilWyp, kpOpiekaNDzieck, kpOpiekaInne,
      kpMacierzynski, kpChoroboweSzp, kpChoroboweNiep},
     true},
    {4,
     {kpUrlopWyp, kpUrlopOkol, kpUrlopNDzieck, kpUrlopDod, kpNieobPl, kpUrlopChor, kpUrlopSzkol,
      kpUrlopRehabil},
     true,
     true},
    {6, {kpUrlopWych, kpUrlopBezpl, kpSlWojsk}, true},
    {7, {kpNieobUspr, kpNieobNieuspr}, true},
    {8, {kpDniNieobjUm}, false},
};
constexpr size_t benefitDays = 3, leaveHours = 5, leaveDays = 4;

QString wholeNumberText(double value) {
    return formatFloat(u"###########0,.####;-###########0,.####;#", value);
}

int minutesOf(double hours) { return int(std::nearbyint(hours * 60)); }
QString hoursText(int minutes) { return Lib::IntToHoursStr(minutes, 60); }

// What the position itself says of leave and benefit days.
void fillFromFields(TSourceData &Source) {
    double leave = 0, benefits = 0;
    for (const PEType &column : arrPP) {
        if (!column.isSystemField())
            continue;
        const double value = std::nearbyint(column.working.Ww.toDouble());
        if (column.I >= SysField::TDnUrlWyp && column.I <= SysField::TDnUrlDod)
            leave += value;
        if (column.I == SysField::TDnZas)
            benefits = value;
    }
    if (benefits > 0)
        Source.Days[onAllDays][benefitDays] = wholeNumberText(benefits);
    if (leave > 0)
        Source.Days[onWorkingDays][leaveHours] = Source.Days[onAllDays][leaveHours] = wholeNumberText(leave);
}

void fillDays(TSourceData &Source) {
    for (const DayColumn &each : dayColumns)
        for (size_t row = onWorkingDays; row <= (each.onWorkingDaysOnly ? onWorkingDays : onAllDays); ++row) {
            int days = 0;
            for (const int code : each.codes)
                days += dtmTabele->GetDaysOdDo(each.ofCardPeriod ? Source.KpOd : Source.DataOd,
                                               each.ofCardPeriod ? Source.KpDo : Source.DataDo, code,
                                               daysOfRow[row], MainVar::mainSklZmAng);
            Source.Days[row][each.column] = QString::number(days);
        }
    Source.Days[onAllDays][leaveDays] = Source.Days[onWorkingDays][leaveDays];
}

// The rows of the work card, as GetHoursOdDo numbers them.
enum HourColumn : size_t { nominalTime, workedTime, overtime50, overtime100, firstUsersColumn };

int minutesOnCard(const TSourceData &Source, size_t column, Row row) {
    return minutesOf(dtmTabele->GetHoursOdDo(Source.DataOd, Source.DataDo, int(column), daysOfRow[row],
                                             MainVar::mainSklZmAng));
}

void fillColumn(TSourceData &Source, size_t column) {
    for (const Row row : {onWorkingDays, onFreeDays, onAllDays})
        Source.Hours[row][column] = hoursText(minutesOnCard(Source, column, row));
}

// Overtime that is worked off is paid in hours of its own, which only the position knows.
void fillPaidOvertime(TSourceData &Source) {
    const auto [year, month, day] = decodeDate(Source.DataDo);
    double at50 = 0, at100 = 0;
    dtmTabele->GetKPToBufor(year, month, true);
    dtmTabele->GetGodzKP(year, month, Source.IPozListy, at50, at100, true);
    Source.Hours[onWorkingDays][overtime50] = hoursText(minutesOf(at50 + Source.G50));
    Source.Hours[onWorkingDays][overtime100] = hoursText(minutesOf(at100 + Source.G100));
}

void fillHours(TSourceData &Source) {
    Source.Hours[onWorkingDays][nominalTime] = hoursText(minutesOnCard(Source, nominalTime, onAllDays));
    fillColumn(Source, workedTime);
    if (MainVar::mainPlacagodzBezNadg && PDM->GetZatrIndParams(u"NadgOdprac")) {
        fillPaidOvertime(Source);
    } else {
        fillColumn(Source, overtime50);
        fillColumn(Source, overtime100);
    }
    const size_t usersRows = size_t(std::max(KartaRows - (firstUserRow - 1), 0));
    const size_t end = std::min(firstUsersColumn + usersRows, Source.Hours[onAllDays].size());
    for (size_t column = firstUsersColumn; column < end; ++column) {
        const int onWork = minutesOnCard(Source, column, onWorkingDays),
                  onFree = minutesOnCard(Source, column, onFreeDays);
        Source.Hours[onWorkingDays][column] = hoursText(onWork);
        Source.Hours[onFreeDays][column] = hoursText(onFree);
        Source.Hours[onAllDays][column] = hoursText(onWork + onFree);
    }
}

} // namespace

void Explanations::GetDaysAndHours() {
    TSourceData &Source = Compiler.Source;
    const DateParts last = decodeDate(Source.DataDo);
    dtmTabele->CzytajLastRok(last.year, last.month, 12, false, true, false, false, true);
    Source.Days = {};
    Source.Hours = {};
    fillFromFields(Source);
    fillDays(Source);
    fillHours(Source);
}
