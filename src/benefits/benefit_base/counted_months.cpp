#include "benefits/benefit_base/counted_months.h"

#include "foundation/main_var.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"
#include "worktime/calendars/holidays.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

#include <cmath>

using namespace Qt::StringLiterals;

WholeDays yearOfPeriodPay(CardMonth month, int periodMonths) {
    const CardMonth last = month.plus(-(month.month % periodMonths));
    return WholeDays::ofMonths(last.plus(-11), last);
}

int countedMonths(TOkres employed, bool countsOddDays) {
    constexpr int year = 12, daysOfMonth = 30;
    if (employed.Year > 0)
        return year;
    return employed.Month + (countsOddDays && employed.Day >= daysOfMonth);
}

TOkres periodOfDays(int days) {
    constexpr int daysOfYear = 365;
    const int rest = days % daysOfYear, months = int(rest / _SredniaIloscDniWMiesiacu);
    return {.Year = quint16(days / daysOfYear),
            .Month = quint8(months),
            .Day = quint8(std::max(rest - int(std::ceil(months * _SredniaIloscDniWMiesiacu)), 0))};
}

namespace {

// Those that seniority counts, though nobody works in them.
int daysOfFurtherAbsences(WholeDays period) {
    constexpr int rejected = 2;
    int days = 0;
    for (const auto &absence : DetailRows(*PDM->OkresZatrT, u"Od, X_I"_s)) {
        if (absence[u"Anuluj"].toBool() || absence[u"Status"].toInt() == rejected ||
            absence[u"Pomniejsz_okres"].toBool() ||
            AbsenceKind(absence[u"Rodzaj_nieobecnosci"].toInt()) >= AbsenceKind::excused)
            continue;
        const WholeDays common =
            WholeDays::between(absence[u"Od"].toDateTime(), absence[u"Do"].toDateTime()).within(period);
        if (!common.isEmpty())
            days += int(common.to - common.from) + 1;
    }
    return days;
}

} // namespace

int IlMiesZatr(int RP, int MP, int Mode) {
    const CardMonth month{RP, MP};
    if (!month.exists())
        return 0;
    WholeDays period = yearOfPeriodPay(month, Mode);
    const TDateTime hired = std::min(PDM->ZatrT[u"Od"].AsDateTime(), PDM->GetCiagloscZatrDateOd());
    period.from = std::max(period.from, hired);
    // Work that began on the month's first working day has lasted for the whole of it.
    const DateParts start = decodeDate(period.from);
    if (start.day == 2 && statutoryKind(period.from - 1) != workingDay)
        ++period.to;

    const bool absencesCount = MainVar::mainBezNieobChor;
    const QScopedValueRollback dates(PDM->OkresOnly, absencesCount), noError(PDM->NoOkresError, true);
    TOkresArray all;
    TOkres employed = PDM->StazNaDzien(worktime::employment(), stazStaz, period.from, period.to, all,
                                       usualActivities, false);
    IncOkres(employed, PDM->GetCiagloscZatrOkres(period.from, period.to), 1);
    if (!absencesCount) {
        const TOkres absent = periodOfDays(daysOfFurtherAbsences(period));
        if (absent >= employed)
            return 0;
        IncOkres(employed, absent, -1);
    }
    return countedMonths(employed, !absencesCount);
}
