/*
 * Compares a leg with the other legs of its trip, and a trip with the other trips, leave and
 * sickness of the same employment. Legs that overlap can be accepted by the user, while an
 * overlapping trip is refused with an error. The other side is read from the database, and the
 * edited row comes from the current record. Periods that fall into a break of a trip don't count,
 * which CardChecks decides.
 */
#include "hr/trips/trip_overlaps.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_checks.h"

using namespace Qt::StringLiterals;

namespace {

// Joins day and hour into one moment, so that legs on the same day can be compared by their hours.
struct Journey {
    TDateTime from, to;

    explicit Journey(const TDataSet &leg)
        : from(joinDateTime(leg[u"DATA_WYJAZDU"].AsDateTime(), leg[u"GODZ_WYJAZDU"].AsDateTime())),
          to(joinDateTime(leg[u"DATA_PRZYJAZDU"].AsDateTime(), leg[u"GODZ_PRZYJAZDU"].AsDateTime())) {}
};

// Trips that touch on one day don't meet: one ends there when the other begins.
bool tripsMeet(TDateTime from1, TDateTime to1, TDateTime from2, TDateTime to2) {
    const auto common = ZawOkresy(from1, to1, from2, to2);
    if (!common)
        return false;
    const auto passes = [&](TDateTime from, TDateTime to) {
        return from < common->from && common->from < to;
    };
    // The last two tests catch a common part without length. Trips without hours from the 10th to
    // the 12th and on the 11th alone share just one moment, but it lies inside the first trip, so
    // they meet. From the 10th to the 12th and from the 12th to the 14th it lies inside neither.
    return common->days > 1 || common->from < common->to || passes(from1, to1) || passes(from2, to2);
}

} // namespace

void TripOverlaps::SprawdzPrzejazdy() const {
    const Journey own(*PozDelegacjeT);
    // The leg's own stored row is left out, or an edited leg would overlap with itself. As both
    // comparisons are strict, a leg may start at the minute another ends.
    for (const TDataSet &row : selectRows(
             u"SELECT [DATA_WYJAZDU], [GODZ_WYJAZDU], [DATA_PRZYJAZDU], [GODZ_PRZYJAZDU] FROM POZ_DELEG "
             u"WHERE [X_I_DELEGACJE]=:Trip AND [X_I]<>:Own"_s,
             {{u"Trip"_s, PozDelegacjeT[u"X_I_DELEGACJE"].AsInteger()},
              {u"Own"_s, PozDelegacjeT[u"X_I"].AsInteger()}}))
        if (const Journey other(row); own.from < other.to && other.from < own.to) {
            // One yes covers further overlaps too, since the search ends there. No is the default
            // button.
            if (Confirm(u"Przejazdy się pokrywają.\r\nKontynuować?"_s, buttonsYesNo | defaultNo) == answerYes)
                return;
            Lib::RaiseException(u"Przejazdy nie mogą się pokrywać"_s);
        }
}

void TripOverlaps::refuseOverlappingTrip() const {
    // Who rejects a trip, mostly does so because the employee is away.
    if (DelegacjeT[u"X_I_HISTORII"].AsInteger() == 0 || DelegacjeT[u"STATUS"].AsInteger() == rejectedTrip)
        return;
    if (SprawdzPoprzOkres())
        Lib::RaiseException(u"Delegacja pokrywa się z wcześniejszymi okresami"_s);
    // Leave and sickness are compared with the days on the work card, so without these there is
    // nothing to check.
    if (DelegacjeT[u"CZAS_OD_KP"].AsDateTime() == 0)
        return;
    if (SprawdzUrlopy())
        Lib::RaiseException(u"Delegacja pokrywa się z urlopem pracownika"_s);
    if (SprawdzChorobowe())
        Lib::RaiseException(u"Delegacja pokrywa się ze zwolnieniem chorobowym pracownika"_s);
}

// Later trips count as well, as the query sets no limit on dates. Rejected trips and those of a
// register with Nakl set are left out; the left join keeps trips without a register. The break
// looked for is one of the other trip.
bool TripOverlaps::SprawdzPoprzOkres() const {
    const TDateTime from = DelegacjeT[u"CZAS_OD"].AsDateTime(), to = DelegacjeT[u"CZAS_DO"].AsDateTime();
    for (const TDataSet &trip : selectRows(
             u"SELECT A.[X_I], A.[CZAS_OD], A.[CZAS_DO] FROM DELEGACJE A "
             u"LEFT JOIN RejestrD B ON A.[X_IRejestr]=B.[X_I] WHERE A.[X_I_HISTORII]=:Employment "
             u"AND A.[X_I]<>:Own AND ISNULL(A.[STATUS],0)<>%1 AND ISNULL(B.[Nakl],0)=0 ORDER BY A.[CZAS_OD]"_s
                 .arg(rejectedTrip),
             {{u"Employment"_s, DelegacjeT[u"X_I_HISTORII"].AsInteger()},
              {u"Own"_s, DelegacjeT[u"X_I"].AsInteger()}}))
        if (tripsMeet(from, to, trip[u"CZAS_OD"].AsDateTime(), trip[u"CZAS_DO"].AsDateTime()) &&
            !CardChecks::PrzerwaDelegacjiQ(from, to, trip[u"X_I"].AsInteger()))
            return true;
    return false;
}

bool TripOverlaps::SprawdzUrlopy() const {
    const TDateTime from = DelegacjeT[u"CZAS_OD_KP"].AsDateTime(),
                    to = DelegacjeT[u"CZAS_DO_KP"].AsDateTime();
    for (const TDataSet &row : selectRows(
             u"SELECT [OD], [DO] FROM KART_URL WHERE [X_I_HISTORII]=:Employment AND [L]=0 AND [STATUS]<>2 "
             u"AND [ANULUJ]=0 AND [EKWIWALENT]=0 ORDER BY [OD]"_s,
             {{u"Employment"_s, DelegacjeT[u"X_I_HISTORII"].AsInteger()}})) {
        const TDateTime first = row[u"OD"].AsDateTime(), last = row[u"DO"].AsDateTime();
        // Days are compared first, then the exact moments. With leave stored as whole days until
        // the 5th, a trip from the 5th without an hour is accepted, but one from 8:00 that day
        // overlaps.
        if (CommonPeriods(first, last, dateOf(from), dateOf(to)) && from != last && to != first &&
            !CardChecks::PrzerwaDelegacjiQ(first, last, DelegacjeT[u"X_I"].AsInteger()))
            return true;
    }
    return false;
}

// Here one shared day is enough, without the exception for touching ends that SprawdzUrlopy makes.
// Only a break of this trip excuses it.
bool TripOverlaps::SprawdzChorobowe() const {
    for (const TDataSet &row :
         selectRows(u"SELECT [OKRES_OD], [OKRES_DO] FROM KART_ZAS WHERE [X_I_HISTORII]=:Employment "
                    u"AND [X_ZAMIEN_NA_URLOP]=0 ORDER BY [OKRES_OD]"_s,
                    {{u"Employment"_s, DelegacjeT[u"X_I_HISTORII"].AsInteger()}})) {
        const TDateTime first = row[u"OKRES_OD"].AsDateTime(), last = row[u"OKRES_DO"].AsDateTime();
        if (CommonPeriods(first, last, dateOf(DelegacjeT[u"CZAS_OD_KP"].AsDateTime()),
                          dateOf(DelegacjeT[u"CZAS_DO_KP"].AsDateTime())) &&
            !CardChecks::PrzerwaDelegacjiQ(first, last, DelegacjeT[u"X_I"].AsInteger()))
            return true;
    }
    return false;
}
