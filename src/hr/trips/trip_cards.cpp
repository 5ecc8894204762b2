/*
 * Keeps the work cards in step with the days of a business trip. The days that the trip held
 * before an edit are compared with those it holds now, and the difference, sorted by month,
 * decides which days are written into the card buffers and which are given back. The order of
 * calls matters: captureTripDays runs before anything changes, KPTest can then check the cards
 * concerned, and WpiszDelegacjeDoKarty applies the difference and forgets the captured days.
 * Outside an edit, changeTripDays and takeTripOffCards go through the same comparison at once.
 */
#include "hr/trips/trip_cards.h"

#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/registrations/period_overtime.h"
#include "worktime/registrations/registered_card.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <map>

using namespace Qt::StringLiterals;

namespace {

// Both options are needed. Without them the hours of a day come from the plan or from what the
// card already holds.
bool registersHours() { return worktime::hasOption(u"ECP") && worktime::hasOption(u"DelECP"); }

struct Days {
    TDateTime first, last;
};
// Reads the first two columns by position, so a select has to name the start before the end. Times
// of day are cut off, as the ranges are compared by whole days.
std::vector<Days> daysOf(const QString &select, const SqlParameters &parameters) {
    std::vector<Days> all;
    for (const TDataSet &row : selectRows(select, parameters))
        all.push_back({dateOf(row.Fields()[0]->AsDateTime()), dateOf(row.Fields()[1]->AsDateTime())});
    return all;
}

// Compares the day alone. A day whose hours have changed is still held and must not be given back.
bool hasDay(const std::vector<TDniDelegacji> &days, TDateTime day) {
    return std::ranges::find(days, day, &TDniDelegacji::dzien) != days.end();
}

// By month and day: whether the trip takes the day now.
using CardChanges = std::map<CardMonth, std::map<int, bool>>;

// Equality includes the hours, so a day with new hours is written again. Before 3, 4 and 5 May,
// now 4 May with other hours, 5 and 6 May: the 4th and 6th become true, the 3rd false, and the 5th
// isn't listed.
CardChanges changesBetween(const std::vector<TDniDelegacji> &before, const std::vector<TDniDelegacji> &now) {
    CardChanges changes;
    const auto change = [&](TDateTime day, bool takes) {
        changes[CardMonth::of(day)][decodeDate(day).day] = takes;
    };
    for (const TDniDelegacji &day : now)
        if (std::ranges::find(before, day) == before.end())
            change(day.dzien, true);
    for (const TDniDelegacji &day : before)
        if (!hasDay(now, day.dzien))
            change(day.dzien, false);
    return changes;
}

} // namespace

// --- The days of the current trip

bool TripCards::standsInCards() const {
    return DelegacjeT[u"X_I_HISTORII"].AsInteger() != 0 &&
           DelegacjeT[u"X_I_HISTORII"].AsInteger() == worktime::employment() &&
           worktime::hasOption(u"DelToKP");
}

// Empty for a trip that isn't approved, that has PON_8H set or that has no start for the card.
// Approving a trip therefore makes all its days new in the comparison, and withdrawing the
// approval gives them back.
std::vector<TDniDelegacji> TripCards::tripDays() const {
    const RADOTable &trip = *DelegacjeT;
    const TDateTime first = dateOf(trip[u"CZAS_OD_KP"].AsDateTime()),
                    last = dateOf(trip[u"CZAS_DO_KP"].AsDateTime());
    if (trip[u"STATUS"].AsInteger() != approvedTrip || trip[u"PON_8H"].AsBoolean() || first == 0)
        return {};
    const SqlParameters own = {{u"Trip"_s, trip[u"X_I"].AsInteger()}};
    const std::vector<Days> breaks =
        daysOf(u"SELECT [DATA_OD], [DATA_DO] FROM PRZER_DELEG WHERE [X_I_DELEGACJE]=:Trip"_s, own);
    const std::vector<Days> otherTrips = daysOf(
        u"SELECT [CZAS_OD_KP], [CZAS_DO_KP] FROM DELEGACJE WHERE [X_I_HISTORII]=:Employment "
        u"AND [X_I]<>:Trip AND [STATUS]=%1 AND [PON_8H]=0 AND [CZAS_OD_KP] IS NOT NULL"_s.arg(approvedTrip),
        {own.front(), {u"Employment"_s, trip[u"X_I_HISTORII"].AsInteger()}});
    std::vector<TDniDelegacji> days;
    // A break frees the days strictly between its ends: from the 10th to the 13th it frees the
    // 11th and 12th, from the 10th to the 11th none. Another trip holds its first and last day as
    // well.
    for (TDateTime day = first; day <= last; ++day)
        if (std::ranges::none_of(breaks, [day](Days rest) { return rest.first < day && day < rest.last; }) &&
            std::ranges::none_of(otherTrips,
                                 [day](Days other) { return other.first <= day && day <= other.last; }))
            days.push_back({.dzien = day});
    if (!registersHours())
        return days;
    for (const auto hours = selectRows(
             u"SELECT [DATA], [CZAS_OD], [CZAS_DO] FROM CZAS_DELEG WHERE [X_I_DELEGACJE]=:Trip"_s, own);
         !hours->Eof(); hours->Next()) {
        const auto day =
            std::ranges::find(days, dateOf((*hours)[u"DATA"].AsDateTime()), &TDniDelegacji::dzien);
        // Hours entered for a day that the trip doesn't hold, such as one within a break, are
        // passed over.
        if (day == days.end())
            continue;
        const TDateTime from = timeOf((*hours)[u"CZAS_OD"].AsDateTime()),
                        to = timeOf((*hours)[u"CZAS_DO"].AsDateTime());
        // Several entries of a day merge into one span: 8:00 to 12:00 and 13:00 to 16:00 give 8:00
        // to 16:00. The first can't go through min, because the initial 0 would win as the start.
        const bool isFirst = day->czas_od == 0 && day->czas_do == 0;
        day->czas_od = isFirst ? from : std::min(day->czas_od, from);
        day->czas_do = std::max(day->czas_do, to);
    }
    return days;
}

// --- Steps of an edit

void TripCards::captureTripDays() {
    DniDelegacji = standsInCards() ? tripDays() : std::vector<TDniDelegacji>();
}

// Looks at months in which a day differs and skips those without a card, so a lock on an untouched
// month doesn't hinder the edit.
void TripCards::KPTest() const {
    if (standsInCards())
        for (const auto &[month, days] : changesBetween(DniDelegacji, tripDays()))
            if (const int card = dtmTabele->cardOfMonth(month))
                dtmTabele->tblKartaPracy->CheckLock(card, false);
}

void TripCards::WpiszDelegacjeDoKarty() {
    if (standsInCards())
        changeCards(DniDelegacji, tripDays());
    forgetTripDays();
}

// During an edit the days captured at its start stay valid, so the change merely runs, and the
// comparison before the post picks it up.
void TripCards::changeTripDays(const std::function<void()> &change) {
    if (DelegacjeT->Editing())
        return change();
    captureTripDays();
    change();
    WpiszDelegacjeDoKarty();
}

// Comparing with an empty list gives back all days. The trip's row must still be there, since its
// dates and key are read on the way.
void TripCards::takeTripOffCards() {
    forgetTripDays();
    if (standsInCards())
        changeCards(tripDays(), {});
}

void TripCards::changeCards(const std::vector<TDniDelegacji> &before,
                            const std::vector<TDniDelegacji> &now) const {
    const CardChanges changes = changesBetween(before, now);
    if (changes.empty())
        return;
    const PastRights rights(*dtmTabele->tblKartaPracy);
    // A card that another user holds refuses its edit, and then none of them changes.
    dtmTabele->besideCardMonth([&] {
        allOrNothing([&] {
            for (const auto &[month, days] : changes)
                dtmTabele->changeCardOf(month, [&] {
                    for (const auto &[day, takes] : days)
                        takes ? writeDay(day) : giveBackDay(day);
                });
        });
        // Comes after the cards have changed. The map is sorted, so its two ends are the first and
        // last month concerned.
        renewOvertimeOfPeriods(WholeDays::ofMonths(changes.begin()->first, changes.rbegin()->first));
    });
}

// --- One day, in the card buffers

void TripCards::writeDay(int day) const {
    DayRecord &record = arrKartaPracy[day];
    if (!record.isEmployed())
        return;
    record.code() = kpDelegacje;
    if (registersHours())
        return dtmTabele->InsertIntoECPFromWniosek(day, DelegacjeT[u"X_I"].AsInteger());
    // Hours that are already recorded stay; a day at 0 takes the plan. The same figure goes into
    // actualWork, which clearDay checks before it empties the day.
    if (record[workedRow] == 0 && worktime::hasOption(u"DelGPIns")) {
        record[workedRow] = plannedWork(day);
        if (worktime::hasOption(u"NadgOdprac"))
            arrOdprac[day][actualWork] = record[workedRow];
        if (worktime::hasOption(u"ECP"))
            return dtmTabele->InsertIntoECP(day, true);
    }
    const RegisteredCard card = RegisteredCard::current();
    card.renewFormulas(day);
    card.renewTotals();
}

// A day that carries another code by now is left alone. The guard lives as long as the if
// statement, so the totals are renewed after it has ended.
void TripCards::giveBackDay(int day) const {
    // Beneath a later absence, too: the day would be missing once that is taken back.
    if (const WithoutAbsence beneath(day); arrKartaPracy[day].code() == kpDelegacje)
        clearDay(day);
    RegisteredCard::current().renewTotals();
}

void TripCards::clearDay(int day) const {
    DayRecord &record = arrKartaPracy[day];
    const bool worksOff = worktime::hasOption(u"NadgOdprac");
    const RegisteredCard card = RegisteredCard::current();
    if (registersHours()) {
        // Deletes by the trip's key, so other registrations of the day stay. The day is analysed
        // afterwards and takes its code from the work that remains.
        dtmTabele->changeRegistrations([&] {
            changeRows(u"DELETE FROM ECP WHERE [X_IDEL]=:Trip AND [X_I_KARTY]=:Card AND [DZIEN]=:Day"_s,
                       {{u"Trip"_s, DelegacjeT[u"X_I"].AsInteger()}, {u"Card"_s, card.key}, {u"Day"_s, day}});
        });
        dtmTabele->AnalizujDzien(day, worksOff && dtmTabele->GetKalendarIndParams(u"NadgKod"_s));
        if (worksOff && arrOdprac[day][actualWork] == 0)
            record[workedRow] = arrOdprac[day][actualOvertime50] = arrOdprac[day][actualOvertime100] = 0;
        record.code() = record[workedRow] > 0 ? kpDniPracy : kpNominalne;
    } else {
        const int nominal = arrDniNominalne[day].NGP;
        // On a blank day a pay list puts the plan in place of hours that were recorded before the trip.
        record.code() = record[workedRow] > 0 && record[workedRow] != nominal ? kpDniPracy : kpNominalne;
        // Hours equal to the plan count as filled in by the trip, others as recorded work. With a
        // plan of 8, a day of 8 goes back to 0, while one of 6 keeps its hours and becomes
        // kpDniPracy.
        if (worktime::hasOption(u"DelGPDel") && record[workedRow] == nominal &&
            (!worksOff || arrOdprac[day][actualWork] == nominal)) {
            record[workedRow] = 0;
            if (worksOff)
                arrOdprac[day][actualWork] = 0;
            if (worktime::hasOption(u"ECP"))
                dtmTabele->DeleteFromECP(day);
        }
    }
    if (record.code() == kpNominalne && worktime::hasOption(u"ECP") && wasFilled())
        return dtmTabele->InsertIntoECP(day, true);
    card.renewFormulas(day);
}
