/*
 * Creates the card of a month or completes an existing one, after asking the user. fillCard
 * chooses between completeCard and createCard, and both hand their work to changeCard, which edits
 * and posts the card within one transaction. With the option ECP the planned days go in as
 * registrations, otherwise they are written straight into the day records. Both ways work on the
 * global buffers, so the month must be set and read before they run.
 */
#include "worktime/cards/card_filling.h"

#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/cards/missing_days.h"
#include "worktime/cards/new_card.h"
#include "worktime/registrations/day_analysis.h"
#include "worktime/registrations/new_plan.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

bool userAgreesTo(QStringView verb, CardMonth month) {
    return Confirm(u"%1 kartę pracy dla pracownika %2 za %3 %4"_s.arg(
               verb, worktime::employeeName(), monthName(month.month), QString::number(month.year))) ==
           answerYes;
}

} // namespace

CardFilling::Outcome CardFilling::fillCard(CardMonth month, const Rules &rules) {
    dtmTabele->openCards();
    tblKartaPracy->CheckBrowseMode();
    setCardMonth(month);
    const bool exists = !readCardHeaders(worktime::employment(), month, month).empty();
    if (exists) {
        // The guard puts the old value back on the early return and on an exception as well.
        const QScopedValueRollback reads(dtmTabele->InternalCzytajMiesiac, false);
        if (!dtmTabele->CzytajMiesiac(month.year, month.month))
            return {}; // the user may not see it
    }
    Outcome outcome = {.accepted = exists && tblKartaPracy[u"DONALICZ"].AsBoolean()};
    // Without Umowa_o_prace nothing is asked or changed, and posted keeps its initial value.
    if (PDM->PracownikT[u"Umowa_o_prace"].AsBoolean())
        outcome.posted = exists ? completeCard(month, rules) : createCard(month, rules);
    return outcome;
}

bool CardFilling::completeCard(CardMonth month, const Rules &rules) {
    const auto missing = missingOnCard(month, rules);
    if (!missing)
        return false;
    const bool completes = missing->days && userAgreesTo(u"Uzupełnić", month);
    // A refusal concerns the missing days alone: requests or a changed plan still lead to an edit
    // and a post, with nothing filled in.
    if (!completes && !missing->requests && !planHasChanged)
        return false;
    changeCard(false, missing->requests, missing->requests, [&] {
        if (completes)
            worktime::hasOption(u"ECP") ? registerPlannedDays(month) : fillPlannedDays(month);
    });
    return true;
}

bool CardFilling::createCard(CardMonth month, const Rules &rules) {
    const bool registers = worktime::hasOption(u"ECP");
    // With both options no card is created here, and the user is not even asked.
    if ((registers && worktime::hasOption(u"KPD")) || !userAgreesTo(u"Założyć", month))
        return false;
    const bool withRequests = appliesRequests(rules);
    const bool readsPeriod =
        withRequests || (registers && rules.readsPeriod && dtmTabele->GetKalendarIndParams(u"NadgKod"_s));
    changeCard(true, readsPeriod, withRequests,
               [&] { registers ? registerPlannedDays(month) : fillPlannedDays(month); });
    return true;
}

void insertCard(CardMonth month) {
    dtmTabele->tblKartaPracy->Insert();
    // The order matters: CzytajUmowy empties the nominal days, so the calendar is loaded after it,
    // and absences need the calendar's days to lie on.
    if (!dtmTabele->contractsOf(worktime::employment()).empty()) // else each day counts as employed
        dtmTabele->CzytajUmowy(month.year, month.month, true, false);
    dtmTabele->loadCalendar(worktime::employmentCalendar(), month, true);
    dtmTabele->CzytajNieobecn(month.year, month.month);
}

// Pay must not depend on who computes it. A failure cancels the edit: a half-filled card would be posted by
// the next move.
void CardFilling::changeCard(bool isNew, bool readsPeriod, bool withRequests,
                             const std::function<void()> &change) {
    if (readsPeriod)
        dtmTabele->CzytajTmpOkresRozl();
    const PastRights rights(*tblKartaPracy);
    // Both questions are switched off for this change, as the user has already been asked where it
    // was needed. The old settings return when the function is left, also by an exception.
    const QScopedValueRollback postsUnasked(tblKartaPracy->_BeforePostConfirmation, false);
    const QScopedValueRollback cancelsUnasked(tblKartaPracy->_BeforeCancelConfirmation, false);
    allOrNothing([&] {
        isNew ? insertCard(cardMonth()) : tblKartaPracy->Edit();
        change();
        // Requests come after the change, so they meet days that already have their planned work,
        // and before the post, which stores both together.
        if (withRequests)
            dtmTabele->UwzglednijWnioski();
        tblKartaPracy->Post();
    });
}

void CardFilling::fillPlannedDays(CardMonth month) {
    const DayPlans plans;
    for (int day = 1; day <= month.days(); ++day) {
        DayRecord &record = arrKartaPracy[day];
        if (record.code() != kpNominalne)
            continue;
        // The total grows by the difference, not by the whole day: if 120 minutes stood there and
        // the plan gives 480, it rises by 360. Adding 480 would count the 120 twice.
        const int before = record[workedRow];
        plans.take(day);
        if (!tblKartaPracy[u"KOREKTA"].AsBoolean()) // there the total is what somebody entered
            arrKartaPracy[monthTotals][workedRow] += record[workedRow] - before;
    }
    if (worktime::hasOption(u"KPI"))
        noteWorkingHours(month);
}

void CardFilling::registerPlannedDays(CardMonth month) {
    // The flag is lowered as it is read, so the same new plan is not registered a second time.
    if (std::exchange(planHasChanged, false))
        registerNewPlan();                        // also days of trips and remote work
    for (int day = 1; day <= month.days(); ++day) // beneath an absence, too: it may be taken back
        if (arrDniNominalne[day].NGP > 0 && codeToStore(day, month.year) == kpNominalne)
            dtmTabele->InsertIntoECP(day, false);
    dtmTabele->LiczFaktyczneNadgodziny();
    // Comes after registering and counting, so a free day does not lose kpNominalne before both
    // are done.
    for (int day = 1; day <= month.days(); ++day)
        if (isFreeKind(arrDniNominalne[day].NDP) && arrKartaPracy[day].code() == kpNominalne)
            arrKartaPracy[day].code() = kpDniWolne;
}

// Days whose hours somebody has entered keep them.
void CardFilling::noteWorkingHours(CardMonth month) {
    const int card = tblKartaPracy[u"X_I"].AsInteger();
    const TDateTime start =
        selectValue(
            u"SELECT [GNOMWE] FROM LATA_KAL WITH (NOLOCK) WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]=:Year"_s,
            {{u"Calendar"_s, dtmTabele->calendarInPlace.id}, {u"Year"_s, month.year}})
            .toDateTime();
    // Each day of the month gets a row, with hours only if it was worked. An existing row is
    // changed only when both its hours are empty; one entered hour is enough to protect it.
    for (int day = 1; day <= month.days(); ++day) {
        SqlParameters columns = {{u"X_I_KARTY"_s, card}, {u"DZIEN"_s, day}};
        const auto noted = selectRows(u"SELECT [X_I], [GWE], [GWY] FROM KPINFO WITH (NOLOCK) "
                                      u"WHERE [X_I_KARTY]=:X_I_KARTY AND [DZIEN]=:DZIEN"_s,
                                      columns);
        const int minutes = arrDniNominalne[day].NGP;
        const bool worked = IsPracDay(arrKartaPracy[day].code()) && minutes > 0;
        // Added after the query has run, since that takes the same list as its parameters and
        // knows just the first two. A start at 07:00 and 480 minutes give an end at 15:00.
        if (worked)
            columns.insert(columns.end(), {{u"GWE"_s, Variant::dateTime(start)},
                                           {u"GWY"_s, Variant::dateTime(start + timeOfLength(minutes))}});
        if (noted->IsEmpty())
            insertRow(*tblKPInfo, columns);
        else if (worked && (*noted)[u"GWE"].IsNull() && (*noted)[u"GWY"].IsNull())
            updateRow(*tblKPInfo, (*noted)[u"X_I"].AsInteger(), columns);
    }
    showChanges(*tblKPInfo);
}
