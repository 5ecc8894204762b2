#include "documents/payslips/working_time.h"

#include "documents/engine/html.h"
#include "documents/payslips/payslip_rows.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int lastAskedDay = kpDniNieobjUm - 1;
constexpr int everySuchDay = 0, workingDaysOnly = 1; // modes of the counters

// Leave of a single day that was paid out as an equivalent counts with the leave itself.
constexpr struct {
    DayCode day;
    LeaveKind leave;
} leavePaidOut[] = {
    {kpUrlopWyp, rdUrlopWypoczynkowy}, {kpUrlopNDzieck, rdUrlopOpNadDzieck}, {kpUrlopDod, rdUrlopDodatkowy},
    {kpNieobPl, rdNieobPlatna},        {kpUrlopSzkol, rdUrlopSzkoleniowy},
};

// The nominal working days first, then the days of each kind.
template <typename Count>
void addDays(PayslipSums &sums, TimeKind kind, Count count) {
    const auto add = [&](int day, int mode) {
        if (const QString name = rodzaj_dnia(day).name; !name.isEmpty())
            AddPasekSum(sums, html(name), count(day, mode), kind);
    };
    add(kpNominalne, workingDaysOnly);
    for (int day = kpDniPracy; day <= lastAskedDay; ++day)
        add(day, everySuchDay);
}

double hoursPaidOut(const DayRange &period, int day) {
    for (const auto &each : leavePaidOut)
        if (each.day == day)
            return dtmTabele->GetArrNDUrlDaysOdDo(period.from, period.to, false, each.leave);
    return 0;
}

void addHours(PayslipSums &sums, const DayRange &period, const OvertimeToPay &paid) {
    for (int column = 0; column < std::ssize(arrNazwy); ++column) {
        double hours = dtmTabele->GetHoursOdDo(period.from, period.to, column, everySuchDay, false);
        if (column + 1 == overtime50Row)
            hours += paid.at50;
        if (column + 1 == overtime100Row)
            hours += paid.at100;
        AddPasekSum(sums, html(arrNazwy[size_t(column)]), hours, hoursOfKind);
    }
}

int monthsBetween(TDateTime from, TDateTime to) {
    const DateParts first = decodeDate(from), last = decodeDate(to);
    return (last.year - first.year) * 12 + last.month - first.month;
}

} // namespace

PayslipSettings PayslipSettings::read() {
    const auto isOn = [](const QString &key) {
        return DM->ReadLocalDefProgramIniBool(u"Wydruki plac"_s, key, false);
    };
    return {.DP = isOn(u"DP"_s),
            .GP = isOn(u"GP"_s),
            .DPG = isOn(u"DPG"_s),
            .UP = isOn(u"UP"_s),
            .SLD = isOn(u"SLD"_s)};
}

OvertimeToPay OvertimeToPay::of(int position, TDateTime listEnd) {
    OvertimeToPay hours;
    if (!MainVar::mainPlacagodzBezNadg || !PDM->GetZatrIndParams(u"NadgOdprac"_s))
        return hours;
    const DateParts last = decodeDate(listEnd);
    const QScopedValueRollback claims(dtmTabele->arrKPBufor); // of a position that a host has yet to post
    dtmTabele->GetKPToBufor(last.year, last.month, true);
    dtmTabele->GetGodzKP(last.year, last.month, position, hours.at50, hours.at100, true);
    return hours;
}

OvertimeToPay &OvertimeToPay::operator+=(const OvertimeToPay &other) {
    at50 += other.at50;
    at100 += other.at100;
    return *this;
}

PayslipSums workingTime(const DayRange &period, const PayslipSettings &settings, const OvertimeToPay &paid) {
    const DateParts last = decodeDate(period.to);
    dtmTabele->CzytajLastRok(last.year, last.month, monthsBetween(period.from, period.to));
    dtmTabele->SetOjcowski(true);
    PayslipSums sums;
    if (settings.DP)
        addDays(sums, daysOfKind, [&](int day, int mode) {
            return dtmTabele->GetDaysOdDo(period.from, period.to, day, mode, false);
        });
    if (settings.GP)
        addHours(sums, period, paid);
    if (settings.DPG)
        addDays(sums, hoursOnDaysOfKind, [&](int day, int mode) {
            return dtmTabele->GetHrDaysOdDo(period.from, period.to, day, mode, false) +
                   hoursPaidOut(period, day);
        });
    return sums;
}
