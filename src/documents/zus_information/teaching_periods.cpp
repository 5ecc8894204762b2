/*
 * Works out on which days of a period a teacher taught, and with what share of the full load.
 * UstalOkresyPracyNauczycielskiej clips the approved contracts of the current employment to the
 * period and joins those that follow on with an equal load. It then takes out the days of absence,
 * which can split one period into several.
 */
#include "documents/zus_information/teaching_periods.h"

#include "documents/zus_information/reported_absences.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/rounding.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "worktime/cards/absences.h"
#include "worktime/tables/card_codes.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

QString teachingLoad(double numerator, double denominator) {
    if (denominator == 0)
        return u"0"_s;
    // 9 of 18 hours give "50". The product is rounded and not truncated, because 0.29 * 100 is
    // slightly below 29 in a double and would become 28.
    return QString::number(std::lround(MyRound(numerator / denominator, -2) * 100));
}

void DodajOkresNauczyciela(TRMUAOkresyPracNauczycArr &Lista, const TRMUAOkresyPracNauczycRec &okres) {
    const auto hasSameDays = [&](const TRMUAOkresyPracNauczycRec &other) {
        return other.OdDaty == okres.OdDaty && other.DoDaty == okres.DoDaty;
    };
    // A period without a beginning is dropped, and so is one with the same two days as an earlier
    // one, even if its load differs.
    if (okres.OdDaty == 0 || std::ranges::any_of(Lista, hasSameDays))
        return;
    // The 1st to the 15th followed by the 16th to the 30th becomes one period; a gap or an overlap
    // keeps them apart. Only the end can grow, so periods should arrive in the order of their
    // beginnings, as the sorting by OkresOd provides.
    const auto continued = std::ranges::find_if(Lista, [&](const TRMUAOkresyPracNauczycRec &other) {
        return other.DoDaty + 1 == okres.OdDaty && other.WymiarLicz == okres.WymiarLicz &&
               other.WymiarMian == okres.WymiarMian;
    });
    if (continued == Lista.end())
        Lista.push_back(okres);
    else
        continued->DoDaty = okres.DoDaty;
}

bool JestNieobecnosc(std::span<const WholeDays> Nieobecnosci, TDateTime Dzien) {
    return std::ranges::any_of(Nieobecnosci, [&](const WholeDays &days) { return days.contains(Dzien); });
}

TRMUAOkresyPracNauczycArr withoutAbsences(const TRMUAOkresyPracNauczycArr &Okresy,
                                          std::span<const WholeDays> Nieobecnosci) {
    TRMUAOkresyPracNauczycArr present;
    for (const TRMUAOkresyPracNauczycRec &whole : Okresy) {
        // This starts anew for each period, so two that adjoin are not merged here.
        bool wasPresent = false;
        for (TDateTime day = whole.OdDaty; day <= whole.DoDaty; ++day) {
            const bool isPresent = !JestNieobecnosc(Nieobecnosci, day);
            if (isPresent && !wasPresent) {
                // The copy carries the load along. Its end is still that of the whole period until
                // the next step sets it to this day; the 1st to the 10th without the 4th and 5th
                // gives the 1st to the 3rd and the 6th to the 10th.
                present.push_back(whole);
                present.back().OdDaty = day;
            }
            if (isPresent)
                present.back().DoDaty = day;
            wasPresent = isPresent;
        }
    }
    return present;
}

namespace {

TRMUAOkresyPracNauczycArr taughtUnderContracts(TDateTime DataOd, TDateTime DataDo) {
    TRMUAOkresyPracNauczycArr periods;
    for (const auto &contract : rowsOfEmployment(*PDM->UmPracaT, u"OkresOd, X_I"_s)) {
        if (contract[u"Status"].toInt() != statusApproved)
            continue;
        const auto common =
            ZawOkresy(DataOd, DataDo, contract[u"OkresOd"].toDateTime(), contract[u"OkresDo"].toDateTime());
        // The load is stored as a percentage of 100, so contracts with 9/18 and 10/20 compare as
        // equal and can be joined.
        if (common)
            DodajOkresNauczyciela(periods,
                                  {.OdDaty = common->from,
                                   .DoDaty = common->to,
                                   .WymiarLicz = teachingLoad(contract[u"Etat_licznik"].toDouble(),
                                                              contract[u"Etat_mianownik"].toDouble()),
                                   .WymiarMian = u"100"_s});
    }
    return periods;
}

std::vector<WholeDays> absencesFromTeaching(WholeDays month) {
    const auto [periods, leaves, sicknesses] = readAllAbsences(PDM->ZatrT[u"X_I"].AsInteger(), month);
    std::vector<WholeDays> days;
    for (const TGlobalKNBuf &period : periods)
        days.push_back(period.days);
    // Of the leaves only rdUrlopSzkoleniowy takes days away; days of any other leave still count
    // as taught.
    for (const TGlobalKUBuf &leave : leaves)
        if (leave.R_DNIA == rdUrlopSzkoleniowy)
            days.push_back(leave.days);
    for (const TGlobalKZBuf &sickness : sicknesses)
        days.push_back(sickness.days);
    return days;
}

} // namespace

TRMUAOkresyPracNauczycArr UstalOkresyPracyNauczycielskiej(TDateTime DataOd, TDateTime DataDo) {
    if (!dtmTabele->IsTeacher())
        return {};
    return withoutAbsences(taughtUnderContracts(DataOd, DataDo), absencesFromTeaching({DataOd, DataDo}));
}
