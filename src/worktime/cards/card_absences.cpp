/*
 * Lays the absences, leave and remote work of the current employment over one card month in the
 * global buffers. CzytajNieobecn first undoes earlier part-day leave and then reads the registers
 * once. CardOverlay tells its base class what a day holds and writes part-day leave, planned marks
 * and cleared work back. The remaining days are planned next, remote work is marked, and formulas
 * are renewed last, so that they count the finished days.
 */
#include "worktime/cards/card_absences.h"

#include "foundation/messages.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absence_overlay.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/cards/row_formulas.h"
#include "worktime/registrations/registered_card.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

struct Overlap {
    DayCode code;
    QStringView text;
    bool ofLeave = false; // a leave that meets it is reported too, not only a sickness
};
// The text starts with a space because reportOverlap joins it straight to the name of the absence.
// A day whose code is not listed gives no warning.
constexpr Overlap overlaps[] = {
    {kpUrlopWyp, u" pokrywa się z urlopem wypoczynkowym"},
    {kpUrlopOkol, u" pokrywa się z urlopem okolicznościowym"},
    {kpUrlopNDzieck, u" pokrywa się z urlopem - opieką nad dzieckiem"},
    {kpUrlopDod, u" pokrywa się z urlopem dodatkowym"},
    {kpNieobPl, u" pokrywa się z nieobecnością płatną"},
    {kpUrlopWych, u" pokrywa się z urlopem wychowawczym", true},
    {kpUrlopBezpl, u" pokrywa się z urlopem bezpłatnym", true},
    {kpNieobUspr, u" pokrywa się z nieobecnością usprawiedliwioną", true},
    {kpNieobNieuspr, u" pokrywa się z nieobecnością nieusprawiedliwioną", true},
    {kpSlWojsk, u" pokrywa się ze służbą wojskową", true},
    {kpUrlopSzkol, u" pokrywa się z urlopem szkoleniowym"},
    {kpUrlopRehabil, u" pokrywa się z urlopem rehabilitacyjnym"},
};

void clearCardDay(int day) {
    clearWorkedRows(arrKartaPracy[day], dtmTabele->calendarInPlace.keepsOvertime100);
    // 0 means that no row has this role; without the test the write would land in element 0 of the
    // record.
    if (GIIZRow > 0)
        arrKartaPracy[day][GIIZRow] = 0;
    arrOdprac[day][actualWork] = arrOdprac[day][actualOvertime50] = arrOdprac[day][actualOvertime100] = 0;
}

class CardOverlay final : public AbsenceOverlay {
public:
    CardOverlay(WholeDays days, const OverlayRules &rules, quint32 daysWithOwnPlan, bool silent)
        : AbsenceOverlay(days, rules), daysWithOwnPlan(daysWithOwnPlan), silent(silent) {}

private:
    Day dayAt(const DateParts &date) override {
        const NominalDay &day =
            (isMarked(daysWithOwnPlan, date.day) ? arrDniNominalne : calendarDays)[date.day];
        return {arrKartaPracy[date.day].code(), day.NDP, day.NGP};
    }

    void clearWork(const DateParts &date) override { clearCardDay(date.day); }

    void takePartOfDay(const DateParts &date, const TGlobalKUBuf &leave) override {
        if (arrDniNominalne[date.day].NGP == 0)
            return; // it is off for want of a shift
        // Asked before the leave is entered and acted on afterwards: a day that followed its plan
        // takes it anew with the leave in place, while hours that differ from the plan stay as
        // they are.
        const bool asPlanned = plans.isFollowed(date.day);
        auto &[first, second] = arrNDUrl[date.day];
        (first.rodz == PartDayLeave::none ? first : second) = {qint8(leave.R_DNIA), leave.IL_GODZ};
        if (asPlanned)
            plans.take(date.day);
        // With 480 nominal minutes and leaves of 120 and 60, 300 are left: 301 worked minutes
        // bring the warning, 300 do not.
        const int left = arrDniNominalne[date.day].NGP - first.godz - second.godz;
        if (!silent && first.godz > 0 && left < arrKartaPracy[date.day][workedRow])
            WarningMsg(u"Pracownik %1: W dniu %2 suma godzin pracy i godzin urlopu przekracza nominał"_s.arg(
                worktime::employeeName(),
                formatDateTime(u"dd-mm-yyyy", encodeDate(date.year, date.month, date.day))));
    }

    void noteLeave(const DateParts &date, const TGlobalKUBuf &leave) override {
        if (!arrKartaPracy[date.day].isEmployed())
            return;
        arrPlanUrl[date.day] = leave.planned;
        // Once the flag is set, reportOverlap is not called again, so one overlay warns at most
        // once about leaves and once about sicknesses, however many days overlap.
        leaveReported = leaveReported || reportOverlap(date, TranslateUrlToKp(leave.R_DNIA), true);
    }

    void noteSickness(const DateParts &date, const TGlobalKZBuf &sickness) override {
        sicknessReported =
            sicknessReported || reportOverlap(date, TranslateChorToKp(sickness.R_NIEOB), false);
    }

    bool reportOverlap(const DateParts &date, int code, bool isLeave) const {
        const Overlap *met = std::ranges::find(overlaps, arrKartaPracy[date.day].code(), &Overlap::code);
        if (silent || met == std::end(overlaps) || (isLeave && !met->ofLeave))
            return false;
        WarningMsg(u"%1: %2%3 (%4)"_s.arg(worktime::employeeName(), rodzaj_dnia(code).name, met->text,
                                          dateToStr(encodeDate(date.year, date.month, date.day))));
        return true;
    }

    DayPlans plans;
    quint32 daysWithOwnPlan;
    bool silent, leaveReported = false, sicknessReported = false;
};

void markRemoteWork(WholeDays days) {
    arrPracaZdalna = {};
    remoteDaysOnCard = 0;
    for (const RemoteDays &period : readRemoteWork(worktime::employment(), days))
        forEachDay(period.days.within(days), [&period](const DateParts &date) {
            arrPracaZdalna[date.day] = 1;
            // Day 1 is bit 0 and day 31 is bit 30. As bits are only added, one of two periods on
            // the same day is enough to mark it.
            remoteDaysOnCard |= quint32(period.goesToCard) << (date.day - 1);
        });
}

} // namespace

void CardAbsences::CzytajNieobecn(int Rok, int Miesiac, bool UrlPlan, bool Silent, bool NoCount) {
    if (Rok == 0 || Miesiac == 0)
        return;
    const CardMonth month = CardMonth::checked(Rok, Miesiac);
    const WholeDays days = WholeDays::ofMonths(month, month);
    dtmTabele->layOver(month);
    arrPlanUrl = {};
    const auto daysBefore = arrKartaPracy;
    const auto actualBefore = arrOdprac;
    const DayPlans plans;
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        // The question comes before the reset and the plan after it, so a day that followed its
        // plan is planned again without the old part-day leave. The overlay then enters what the
        // register holds now.
        const bool asPlanned = arrNDUrl[day][0].godz > 0 && plans.isFollowed(day);
        arrNDUrl[day] = {};
        if (asPlanned)
            plans.take(day);
    }
    const OverlayRules rules = {
        .teacher = dtmTabele->IsTeacher(), .teacherLeaveByTheHour = true, .plannedLeaveOnFreeDays = UrlPlan};
    const auto absences = std::make_shared<const AllAbsences>(readAllAbsences(worktime::employment(), days));
    const quint32 own = daysWithOwnPlan();
    CardOverlay(days, rules, own, Silent).layAll(*absences);
    planOtherDays(own);
    // heldMonth tells what the buffers hold in full, so the absences of another month must not be
    // recorded there.
    if (CardReading::buffersHold(month))
        heldMonth.absences = absences;
    markRemoteWork(days);
    // Goes by the code a day has after the steps above, whichever of them set it. A day of exactly
    // kpDelegacje keeps its work.
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        if (arrKartaPracy[day].code() > kpDelegacje)
            clearCardDay(day);
    noteHiddenDays(daysBefore, actualBefore);
    if (NoCount || !hasRowFormulas())
        return;
    const RegisteredCard card = {.key = dtmTabele->cardOfMonth(month), .month = month};
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        card.renewFormulas(day);
}
