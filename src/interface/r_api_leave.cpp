#include "interface/r_api_leave.h"

#include "interface/card_access.h"
#include "worktime/calendars/day_length.h"

using namespace Qt::StringLiterals;

namespace RApi {

int GetDniUrlChor(int YearP) {
    return guarded(0, InExport{u"GetDniUrlChor"}, [&] {
        TdtmTabele &module = workTimeOfEmployment();
        requireShown(*module.tblKartUrl);
        return module.daysOnDemandOf(YearP);
    });
}

int GetGodzUrlPozostalo(int Rodzaj, int Year, int Mon, int Day, QString &Godz8Days) {
    MainVar::mainLastError.clear();
    int hours = 0;
    guarded(InExport{u"GetGodzUrlPozostalo", Rodzaj}, [&] {
        const TDateTime from = encodeDate(Year, Mon, Day), to = encodeDate(Year, 12, 31);
        const auto hoursLeft = Rodzaj == rdUrlopWypoczynkowy  ? LeaveTotals::GetGodzUrlWypPozMinimum
                               : Rodzaj == rdUrlopOpNadDzieck ? LeaveTotals::GetGodzUrlNDzieckPoz
                               : Rodzaj == rdUrlopDodatkowy   ? LeaveTotals::GetGodzUrlDodPoz
                                                              : nullptr;
        if (!hoursLeft)
            return;
        requireShown(*workTimeOfEmployment().tblKartUrl);
        hours = int(hoursLeft(from, to, LimitNeed::balance));
        Godz8Days = hours == 0 ? u"0 dni"_s : MinTo8DaysEx(hours * 60, true, false, from);
    });
    return hours;
}

} // namespace RApi
