/*
 * Sums what a payroll position pays for business trips and ties those trips to it. GetDelegToBufor
 * fills arrDelegBufor for the current employment, GetSumDelegacji claims the matching trips in it
 * and adds up one kind of amount, and PutBuforToDeleg writes the claims back, so they have to run
 * in this order. Trips with no rate or no account yet are passed over and left to a later list.
 * formerTrips is shared by these steps and keeps track of claims from earlier calculations.
 */
#include "hr/trips/trip_amounts.h"

#include "foundation/dates/calendar_dates.h"
#include "hr/trips/missing_rates.h"
#include "hr/trips_module.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/positions/former_claims.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int daysToAccount = 14; // for a trip, after its end

// The columns that make an amount. The first ones are counts: of per diems, less the meals that were
// provided.
struct PaidAmount {
    int What;
    std::vector<QStringView> added;
    QStringView provided = {};
};
const PaidAmount paidAmounts[] = {
    {0, {u"DO_ZAPLATY"}},
    {1, {u"IL_DIETY"}, u"IL_POTR_S"},
    {2, {u"IL_DIETY"}, u"IL_POTR_O"},
    {3, {u"IL_DIETY"}, u"IL_POTR_K"},
    {4, {u"IL_DIETY_ZAGR"}, u"IL_POTR_ZAGR_S"},
    {5, {u"IL_DIETY_ZAGR"}, u"IL_POTR_ZAGR_O"},
    {6, {u"IL_DIETY_ZAGR"}, u"IL_POTR_ZAGR_K"},
    {7, {u"IL_DIETY_ZAGR"}, u"IL_POTR_ZAGR_I"},
    {8, {u"IL_DIETY"}},
    {20, {u"DIETY_RAZEM"}},
    {21, {u"NOCLEGI_RACH", u"NOCLEGI_RYCZ", u"NOCLEGI_RYCZ_ZAGR", u"NOCLEGI_RYCZ_SZPITAL"}},
    {22, {u"OGOLEM"}},
    {23, {u"ZALICZKA"}},
    {24, {u"KWOTA_ROZLICZENIA"}},
    {25, {u"DYSPOZYCJA_WAL"}},
    {26, {u"PONAD_LIMIT"}},
};

TDelegBufor tripOf(const TDataSet &row) {
    TDelegBufor trip;
    trip.I = row[u"X_I"].AsInteger();
    trip.DATA = row[u"DATA_RACH"].AsDateTime();
    trip.KWOTA = row[u"OGOLEM"].AsCurrency();
    trip.I_POZLISTY = row[u"X_I_POZLISTY"].AsInteger();
    trip.I_LISTY = row[u"X_I_LISTY"].AsInteger();
    trip.wasPaidHere = trip.I_POZLISTY != 0; // nobody reads those of other positions
    trip.CZAS_OD = dateOf(row[u"CZAS_OD"].AsDateTime());
    trip.CZAS_DO = dateOf(row[u"CZAS_DO"].AsDateTime());
    trip.STATUS_RACH = row[u"STATUS_RACH"].AsInteger();
    // The earliest moment at which a list could pay the trip: everything here must have happened,
    // and the days to account must be over. A trip that ends on 10 June is payable from 25 June at
    // the earliest.
    trip.payable = std::max({row[u"X_F7DataCzas"].AsDateTime(), row[u"Data_zatw"].AsDateTime(),
                             row[u"Data_zatw_rach"].AsDateTime(), row[u"X_ZWOLNIONA"].AsDateTime(),
                             trip.CZAS_DO + daysToAccount + 1});
    trip.isRejected = row[u"STATUS"].AsInteger() == rejectedTrip;
    // With 3 per diems in IL_DIETY and 1 in IL_POTR_S, amount 1 is 2.
    for (const PaidAmount &amount : paidAmounts) {
        Money &sum = trip.amounts[amount.What];
        for (const QStringView column : amount.added)
            sum += row.FieldByName(column).AsCurrency();
        if (!amount.provided.isEmpty())
            sum -= row.FieldByName(amount.provided).AsCurrency();
    }
    return trip;
}

bool hasRows(const QString &table, int trip) {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM %1 WITH (NOLOCK) WHERE [X_I_DELEGACJE]=:Trip"_s.arg(table),
                        {{u"Trip"_s, trip}})
                .isNull();
}

// Asked when a list wants the trip: every position reads all that are free, and most lists pay none.
void lookForWhatIsMissing(TDelegBufor &trip) {
    const RADOTable &trips = *JDM->DelegacjeT;
    trip.lacksRate = lacksRate(*claims::storedEntry(trips, trip.I));
    // A successful fetch has recalculated the stored row, so the trip is read anew; the amounts in
    // the buffer are out of date.
    if (trip.lacksRate && fetchMissingRates(trip.I))
        trip = tripOf(*claims::storedEntry(trips, trip.I));
    // A trip with a total needs no queries. Otherwise a single leg or bill is enough.
    trip.isAccountedFor =
        trip.KWOTA != Money() || hasRows(u"POZ_DELEG"_s, trip.I) || hasRows(u"WYD_DELEG"_s, trip.I);
}

claims::FormerClaims formerTrips({.name = u"dlg("});

} // namespace

// Mode 0 takes a trip that overlaps the period, 1 one whose approved bill falls in it, 2 one that
// ends in it. In mode 1 a bill of 28 June for a trip that ends on 2 July counts in July.
bool TDelegBufor::isChosen(int Mode, TDateTime from, TDateTime to) const {
    switch (Mode) {
    case 0:
        return CommonPeriods(CZAS_OD, CZAS_DO, from, to);
    case 1:
        // A bill that was begun with the order is none before the end.
        return STATUS_RACH == approvedBill && DATA != 0 &&
               DateInPeriod(std::max(dateOf(DATA), CZAS_DO), from, to);
    case 2:
        return DateInPeriod(CZAS_DO, from, to);
    default:
        return false;
    }
}

// A trip with an account waits only for its end, and not even that once it was paid here. One
// without waits for the days to account as well: if it ended on 10 June, a list paid on 24 June
// leaves it and one paid on 25 June takes it.
bool TDelegBufor::isOpen(TDateTime lastDay, TDateTime paid) const {
    const bool isOver = CZAS_DO <= lastDay;
    return isAccountedFor ? !isOver && !wasPaidHere : !isOver || paid <= CZAS_DO + daysToAccount;
}

// What a correction takes back stays with the list that had paid it.
void TDelegBufor::passOver() {
    if (I_POZLISTY != 0 && I_POZLISTY == Compiler.Source.IPozListy)
        formerTrips.giveUp(*this);
    // Earlier laps set isReported to false and the last one to true, so the warning comes once in
    // the last lap, however many components ask for the trip.
    if (lacksRate && !std::exchange(isReported, Compiler.LastLoop))
        warnInLastLap(Compiler, aboutEmployee(u"delegacja od %1 czeka z wypłatą na kurs waluty"_s.arg(
                                    dateToStr(CZAS_OD))));
}

claims::PaidEntries TripAmounts::paidTrips() const {
    return {.table = *DelegacjeT,
            .order = u"[CZAS_OD], [X_I]"_s,
            .owner = u"X_IZatrudnienie",
            .payer = u"X_I_POZLISTY",
            .amount = u"OGOLEM",
            .released = u"X_ZWOLNIONA"};
}

void TripAmounts::GetDelegToBufor() {
    const TSourceData &source = Compiler.Source;
    const auto rows = paidTrips().free(PDM->ZatrT[u"X_I"].AsInteger(), source.IPozListy2);
    // isLate recognises the list before only by the period's first day, so that of another
    // employment must not stay.
    listBefore = {};
    for (arrDelegBufor.clear(); !rows->Eof(); rows->Next()) {
        TDelegBufor &trip = arrDelegBufor.emplace_back(tripOf(*rows));
        const bool paidEarlier = trip.wasPaidHere && trip.I_POZLISTY != source.IPozListy;
        // This makes GetSumDelegacji call lookForWhatIsMissing on first use. Rejected trips and
        // those that another position has paid are spared it.
        trip.lacksRate = !trip.isRejected && !paidEarlier; // it may, until a list asks for it
    }
    formerTrips.releaseAll(arrDelegBufor);
}

std::vector<TDelegBufor> TripAmounts::tripsPaidBy(int position) const {
    return readAll(paidTrips().paidBy(position), tripOf);
}
std::vector<TDelegBufor> TripAmounts::tripsLeftFor(int position) const {
    return readAll(paidTrips().free(PDM->ZatrT[u"X_I"].AsInteger(), position), tripOf);
}

// What was settled otherwise in earlier months stays out: only the first list that could pay the trip looks
// back.
bool TripAmounts::isLate(const TDelegBufor &trip, int Mode, TDateTime from) {
    constexpr TDateTime everBefore = 1; // 0 is no date
    // With everBefore as the start, any period before this one will do.
    if (trip.STATUS_RACH != approvedBill || !trip.isChosen(Mode, everBefore, from - 1))
        return false;
    // The list before is read once for a period, not for each trip.
    if (listBefore.from != from)
        listBefore = TripListBefore::of(Compiler.Source.IZatrudnienie, from);
    // If the list before was computed on 26 June and paid on 28 June, a trip payable on 30 June is
    // late. One payable on 27 June is not, unless that list is closed. A trip that became payable
    // before the list was computed had its chance there, and comes in only if it was paid here.
    return listBefore.exists() && listBefore.isPaidOut(trip.payable) &&
           (trip.wasPaidHere || listBefore.computed <= trip.payable);
}

Money TripAmounts::GetSumDelegacji(TDateTime DataOd, TDateTime DataDo, int IPozListy, int IListy, int Mode,
                                   int What) {
    Money sum;
    for (TDelegBufor &trip : arrDelegBufor) {
        if (!takesEntry(trip.I_POZLISTY, IPozListy))
            continue;
        if (!trip.isChosen(Mode, DataOd, DataDo) && !isLate(trip, Mode, DataOd))
            continue;
        // wasAskedFor keeps a trip that still has no rate from being looked up again by each
        // further component.
        if (trip.lacksRate && !std::exchange(trip.wasAskedFor, true))
            lookForWhatIsMissing(trip);
        if (trip.isRejected || trip.lacksRate || trip.isOpen(DataDo, Compiler.Source.DataW)) {
            trip.passOver();
            continue;
        }
        // The claim doesn't depend on What: a number that paidAmounts lacks adds nothing, yet the
        // trip is claimed.
        trip.claim(IPozListy, IListy);
        if (const auto amount = trip.amounts.find(What); amount != trip.amounts.end())
            sum += amount->second;
    }
    return sum;
}

void TripAmounts::PutBuforToDeleg() {
    formerTrips.giveBackTheRest(arrDelegBufor, paidTrips());
    claims::storeClaims(paidTrips(), arrDelegBufor);
}

// Works on the stored rows alone. arrDelegBufor keeps its old claims until GetDelegToBufor fills
// it again.
void TripAmounts::ClearDeleg(int IPozL) { paidTrips().release(IPozL); }
