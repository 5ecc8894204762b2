/*
 * Keeps the totals of the edited trip in step with its legs, expenses and breaks. storedSums()
 * reads the rows from the server and has sumTrip() add them up, writeSums() puts the sums and,
 * where they are due, the counts into the trip's fields, and SumDeleg() passes these through
 * TripSettlement and writes the amounts back. Handlers on the fields start the same steps when a
 * user changes a count, so two flags hold them off: disable_sum_deleg while sums are being
 * written, ValDietaK while a count is being dealt with. What the rows gave before the edit is
 * noted, so that a recount can tell what has really changed.
 */
#include "hr/trips/trip_totals.h"

#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "hr/trips/trip_periods.h"
#include "hr/trips/trip_settlement.h"
#include "hr/trips_module.h"
#include "payroll/pay_component_module.h"
#include "tables/description/field_rules.h"
#include "tables/notes_of_edit.h"
#include "tables/quiet_change.h"
#include "tables/rado_buffer.h"
#include "tables/row_by_key.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// To what the rows of the edited trip entitle, noted once one of them changes.
struct Entitlement {
    // Stays as it is while now moves on with each recount; recountAfterCancel goes back to it.
    // Without a value nothing has been noted.
    std::optional<TripSums> first; // when the edit had changed nothing yet
    TripSums now;
};

// --- What is stored of the trip

Minutes momentIn(const TField &date, const TField &time) {
    return toMinutes(joinDateTime(date.AsDateTime(), time.AsDateTime()));
}

TripLeg legIn(const TDataSet &row) {
    return {.time = {momentIn(row[u"DATA_WYJAZDU"], row[u"GODZ_WYJAZDU"]),
                     momentIn(row[u"DATA_PRZYJAZDU"], row[u"GODZ_PRZYJAZDU"])},
            .isAbroad = row[u"ZAGRANICA"].AsBoolean(),
            .endsPeriod = row[u"ROZDZIEL"].AsBoolean(),
            .byPublicTransport = row[u"RODZ_SRODKA_LOK"].AsInteger() == byPublicMeans,
            .isAttached = row[u"ZALACZNIK"].AsBoolean(),
            .cost = JDM->costOf(row)};
}

TripExpense expenseIn(const TDataSet &row) {
    const auto [cost, overLimit] = JDM->costOfExpense(row);
    return {.day = toMinutes(dateOf(row[u"DATA"].AsDateTime())),
            .kind = row[u"RODZAJ"].AsInteger(),
            .nights = row[u"IL_NOCLEGOW"].AsInteger(),
            .isAttached = row[u"ZALACZNIK"].AsBoolean(),
            .cost = cost,
            .overLimit = overLimit};
}

TripBreak breakIn(const TDataSet &row) {
    return {.time = {momentIn(row[u"DATA_OD"], row[u"GODZ_OD"]), momentIn(row[u"DATA_DO"], row[u"GODZ_DO"])},
            .isAbroad = row[u"ZAGRANICA"].AsBoolean()};
}

// Asked of the server: the component may be filtered, or stand in the middle of a post.
template <typename Row>
std::vector<Row> rowsOfTrip(const RADOTable &table, int trip, const QString &order,
                            Row (*rowIn)(const TDataSet &row)) {
    // The table and the order become part of the statement's text, as a parameter can only stand
    // for a value; the trip is bound as one.
    return readAll(selectRows(u"SELECT * FROM %1 WITH (NOLOCK) WHERE [X_I_DELEGACJE]=:Trip ORDER BY %2"_s.arg(
                                  table.TableName, order),
                              {{u"Trip"_s, trip}}),
                   rowIn);
}

// A TDateTime counts in days, so 720 minutes become 0.5. The conversion comes first, as dividing
// whole numbers would drop the fraction.
TDateTime toDays(Minutes time) { return TDateTime(time) / minutesOfDay; }
template <typename Value>
Variant nullIfZero(Value value) {
    return value == Value() ? Variant() : Variant(value);
}

// A count of the settlement, beside the column that shows to how many the trip entitles.
struct Count {
    QStringView name, entitled;
    Money (*in)(const TripSums &sums);
    bool staysAsEntered = false; // else what a user has entered holds until the next recount
};
// renewCounts and followLegsLikeOriginal go through this table. Meals and IL_NOCLEGI_RYCZ_SZPITAL
// have no row, so a recount leaves them as entered.
constexpr Count counts[] = {
    {.name = u"IL_DIETY", .entitled = u"MAX_DIETY", .in = [](const TripSums &sums) { return sums.perDiems; }},
    {.name = u"IL_DIETY_ZAGR",
     .entitled = u"MAX_DIETY_ZAGR",
     .in = [](const TripSums &sums) { return sums.perDiemsAbroad; }},
    {.name = u"IL_NOCLEGI_RYCZ",
     .entitled = u"MAX_NOCLEGI_RYCZ",
     .in = [](const TripSums &sums) { return Money::fromInteger(sums.nights); }},
    {.name = u"IL_NOCLEGI_RYCZ_ZAGR",
     .entitled = u"MAX_NOCLEGI_RYCZ_ZAGR",
     .in = [](const TripSums &sums) { return Money::fromInteger(sums.nightsAbroad); }},
    {.name = u"IL_RYCZ_DOJAZD",
     .entitled = u"MAX_RYCZ_DOJAZD",
     .in = [](const TripSums &sums) { return Money::fromInteger(sums.transport); }},
    {.name = u"IL_RYCZ_DOJAZD_DWORZEC",
     .entitled = u"MAX_RYCZ_DOJAZD_DWORZEC",
     .in = [](const TripSums &sums) { return Money::fromInteger(sums.stationsAbroad); },
     .staysAsEntered = true}, // the legs don't tell in how many towns somebody was
    {.name = u"IL_RYCZ_DOJAZD_KOM",
     .entitled = u"MAX_RYCZ_DOJAZD_KOM",
     .in = [](const TripSums &sums) { return Money::fromInteger(sums.transportAbroad); }},
};

} // namespace

TripTotals::TripTotals() {
    bindCounts();
    DelegacjeT->OnCalcFields = [](TDataSet &trip) {
        const TField &settled = trip[u"KWOTA_ROZLICZENIA"];
        if (settled.IsNull())
            return;
        // One of the two is always zero: a settlement of -120 shows 0 to pay out and 120 to give
        // back.
        trip[u"DO_WYPLATY"].SetAsCurrency(std::max(settled.AsCurrency(), Money()));
        trip[u"DO_ZWROTU"].SetAsCurrency(std::max(-settled.AsCurrency(), Money()));
    };
    for (const QStringView name : {u"ZALICZKA", u"DYSPOZYCJA_WAL", u"ROZLICZENIE"})
        DelegacjeT->FieldByName(name).OnChange = handler(this, &TripTotals::SumDeleg);
}

// --- Counts

void TripTotals::bindCounts() {
    // The handlers outlive this method, so each gets its own copy of takeRate. The views that
    // takeParameter captures stay valid because they point to literals.
    const auto bind = [this](std::initializer_list<QStringView> counts,
                             const std::function<void()> &takeRate) {
        for (const QStringView name : counts)
            DelegacjeT->FieldByName(name).OnChange = [=, this](TField &) { countChanged(takeRate); };
    };
    // The parameter is asked for the start of the trip, not for the day of the edit. A count of
    // zero leaves the rate alone.
    const auto takeParameter = [this](QStringView count, QStringView rate, QStringView parameter) {
        return [=, this] {
            if (DelegacjeT->FieldByName(count).AsCurrency() != Money())
                setWhenOther(DelegacjeT->FieldByName(rate),
                             MmDM->PobierzWartParametru(parameter, DelegacjeT[u"CZAS_OD"].AsDateTime()));
        };
    };
    bind({u"IL_DIETY", u"IL_POTR_S", u"IL_POTR_O", u"IL_POTR_K"}, [this] { takePerDiemRate(); });
    bind({u"IL_RYCZ_DOJAZD"}, takeParameter(u"IL_RYCZ_DOJAZD", u"STAWKA_RYCZ_DOJAZD", u"Ryczalt_za_dojazdy"));
    bind({u"IL_NOCLEGI_RYCZ"}, takeParameter(u"IL_NOCLEGI_RYCZ", u"STAWKA_NOCLEGU", u"Ryczalt_za_nocleg"));
    // These have no rate column of their own: TripSettlement derives their rates from DIETA_KRAJU
    // and NOCLEG_KRAJU, so adding up again is enough.
    bind({u"IL_RYCZ_DOJAZD_DWORZEC", u"IL_RYCZ_DOJAZD_KOM", u"IL_DIETY_ZAGR", u"IL_POTR_ZAGR_S",
          u"IL_POTR_ZAGR_O", u"IL_POTR_ZAGR_K", u"IL_POTR_ZAGR_I", u"IL_NOCLEGI_RYCZ_ZAGR",
          u"IL_NOCLEGI_RYCZ_SZPITAL"},
         [] {});
}

void TripTotals::countChanged(const std::function<void()> &takeRate) {
    if (ValDietaK)
        return;
    // takePerDiemRate may write IL_DIETY, whose handler leads back here; the flag ends that round
    // at once.
    const QScopedValueRollback busy(ValDietaK, true);
    // Comes before SumDeleg, which reads the rate from its field.
    takeRate();
    SumDeleg();
}

// Councillors and the like have their own per diem.
void TripTotals::takePerDiemRate() {
    TField &count = DelegacjeT[u"IL_DIETY"];
    if (count.AsCurrency() == Money())
        return;
    // Rounded to halves: 1.33 doubled is 2.66, rounded 3, halved 1.5.
    setWhenOther(count, Money::fromDouble(MyRound(count.AsFloat() * 2, 0) / 2));
    const TDateTime day = DelegacjeT[u"CZAS_OD"].AsDateTime();
    const double ownShare = valueByKey(u"SELECT [ProcDiety] FROM HISTORIA WITH (NOLOCK)"_s,
                                       DelegacjeT[u"X_I_HISTORII"].AsInteger())
                                .toDouble();
    // A share above zero replaces the usual rate: 50 of a base of 2000 gives 50 * 2000 / 10000 =
    // 10.00.
    setWhenOther(
        DelegacjeT[u"STAWKA_DIETY"],
        ownShare > 0
            ? toWholeGrosze(ownShare * MmDM->PobierzWartParametru(u"Bazowa_radnego", day).toDouble() / 10'000)
            : MmDM->PobierzWartParametru(u"Dieta", day));
}

// --- Sums and counts by the legs

TripSums TripTotals::storedSums() const {
    const int trip = DelegacjeT[u"X_I"].AsInteger();
    // sumTrip settles legs in the order it gets them, hence the sorting by departure; X_I keeps
    // legs that start at the same minute in a fixed order.
    return sumTrip(
        {.legs = rowsOfTrip(*PozDelegacjeT, trip, u"[DATA_WYJAZDU], [GODZ_WYJAZDU], [X_I]"_s, legIn),
         .expenses = rowsOfTrip(*WydDelegacjeT, trip, u"[X_I]"_s, expenseIn),
         .breaks = rowsOfTrip(*PrzerDelegacjeT, trip, u"[X_I]"_s, breakIn)},
        MainVar::mainRozdzielOkresy);
}

// Has to run before the first change of a row is stored, or that change would already be part of
// first. Further calls in the same edit do nothing.
void TripTotals::noteEntitlement() {
    if (DelegacjeT->Editing() && !hasNotedEntitlement()) {
        const TripSums sums = storedSums();
        noteOfEdit<Entitlement>(*DelegacjeT) = {sums, sums};
    }
}

bool TripTotals::hasNotedEntitlement() const {
    return noteOfEdit<Entitlement>(*DelegacjeT).first.has_value();
}

int TripTotals::nightsWithoutBill(bool abroad) const {
    const TripSums sums = storedSums();
    return abroad ? sums.nightsAbroad : sums.nights;
}

// A negative kursy renews the counts in any case. Otherwise the rows are priced anew, and the
// counts follow only if the times differ. Amounts are not settled here, so SumDeleg has to follow.
void TripTotals::SumPozDelegacji(int kursy) {
    const QScopedValueRollback later(disable_sum_deleg, true);
    // Must precede storedSums, which reads the cost of each row.
    if (kursy >= 0)
        JDM->repriceDetails();
    writeSums(storedSums(), kursy < 0);
}

// Counts also follow journeys that have changed since they were last added up.
void TripTotals::writeSums(const TripSums &sums, bool withCounts) {
    // Asked before the fields below are written; afterwards the sums would be compared with
    // themselves.
    withCounts |= !lastedAsIn(sums);
    setWhenOther(DelegacjeT[u"SUMA_PRZEJAZDOW"], sums.journeys);
    setWhenOther(DelegacjeT[u"NOCLEGI_RACH"], sums.accommodation);
    setWhenOther(DelegacjeT[u"INNE_WYD"], sums.otherExpenses);
    setWhenOther(DelegacjeT[u"PONAD_LIMIT"], sums.overLimit);
    // isSettledBy takes an empty OKR, together with empty sums, as the sign that the trip has had
    // no rows.
    setWhenOther(DelegacjeT[u"OKR"], dateOrNull(toDays(sums.timeAtHome + sums.timeAbroad)));
    setWhenOther(DelegacjeT[u"OKR_KRAJ"], Variant::dateTime(toDays(sums.timeAtHome)));
    setWhenOther(DelegacjeT[u"OKR_ZAGR"], Variant::dateTime(toDays(sums.timeAbroad)));
    setWhenOther(DelegacjeT[u"PRZER"], dateOrNull(toDays(sums.breaksAtHome + sums.breaksAbroad)));
    setWhenOther(DelegacjeT[u"PRZER_KRAJ"], Variant::dateTime(toDays(sums.breaksAtHome)));
    setWhenOther(DelegacjeT[u"PRZER_ZAGR"], Variant::dateTime(toDays(sums.breaksAbroad)));
    if (!withCounts)
        return;
    // The trip's own attachment counts as one more: three among the rows make four.
    setWhenOther(DelegacjeT[u"IL_ZAL"],
                 nullIfZero(sums.attachments + (DelegacjeT[u"ZALACZNIK"].AsBoolean() ? 1 : 0)));
    renewCounts(sums);
}

// What a change of the rows leaves alone stays as it was settled, by whatever rules held then: a bill that is
// added to a trip of last year must not take back lump sums that a list has paid.
void TripTotals::renewCounts(const TripSums &sums) {
    Entitlement &entitlement = noteOfEdit<Entitlement>(*DelegacjeT);
    // A copy, since now is replaced at the end. Without a note it is empty, so hadLegs is false
    // and each count is due as the rows give it.
    const TripSums noted = entitlement.first ? entitlement.now : TripSums();
    const bool hadLegs =
        noted.timeAtHome + noted.timeAbroad > 0; // a copy may hold the counts of its original
    for (const Count &each : counts) {
        TField &count = DelegacjeT->FieldByName(each.name),
               &entitled = DelegacjeT->FieldByName(each.entitled);
        // If 2 were settled, and the rows gave 3 before the change and still do, 2 remains due.
        // Only when the rows give another number than before does that number replace it.
        const bool isAsSettled = hadLegs && !entitled.IsNull() && each.in(sums) == each.in(noted);
        const Money due = isAsSettled ? entitled.AsCurrency() : each.in(sums);
        // A recount writes zero as empty, so a 0 in the field is taken as the user's wish and
        // kept, while an empty field is filled.
        const bool userWantsNone = !count.IsNull() && count.AsCurrency() == Money();
        // Compared before entitled is written below. With 2 entitled and 1 entered, a rise to 3
        // leaves the count at 1; a count of 2 would have followed to 3.
        const bool isEntered =
            each.staysAsEntered && !count.IsNull() && count.AsCurrency() != entitled.AsCurrency();
        // An empty column gets its value even if that is 0, because emptiness means that it was
        // never settled and rules out isAsSettled.
        if (entitled.IsNull() || entitled.AsCurrency() != due)
            entitled.SetValue(due);
        if (!userWantsNone && !isEntered)
            count.SetValue(nullIfZero(due)); // also an equal one: its handler takes today's rate
    }
    // The next recount in this edit measures from these rows, not from those at its start.
    entitlement.now = sums;
}

// A copy gets 0 for whatever was empty, which would be a user's "none" and stay.
void TripTotals::followLegsLikeOriginal() {
    // Clearing a count calls its handler, which would fetch a rate and settle; with the flag set
    // countChanged returns at once.
    const QScopedValueRollback asInOriginal(ValDietaK, true);
    for (const Count &each : counts)
        if (TField &count = DelegacjeT->FieldByName(each.name); DelegacjeT->Buffer->valueOf(count).isNull())
            count.Clear();
}

void TripTotals::recountTrip() {
    if (!DelegacjeT->Editing() || JDM->przelicza_kursy)
        return;
    // Writes the sums with settling held off; SumDeleg then reckons the amounts once, from the
    // finished fields.
    SumPozDelegacji(-1);
    SumDeleg();
}

// Compared in whole minutes, since a third of a day has no exact fraction. Home and abroad are
// told apart because a leg that moves from one to the other changes the counts but not the total
// time.
bool TripTotals::lastedAsIn(const TripSums &sums) const {
    const auto lasted = [this](QStringView column) {
        return toMinutes(DelegacjeT->FieldByName(column).AsDateTime());
    };
    return lasted(u"OKR_KRAJ") == sums.timeAtHome && lasted(u"OKR_ZAGR") == sums.timeAbroad &&
           lasted(u"PRZER_KRAJ") == sums.breaksAtHome && lasted(u"PRZER_ZAGR") == sums.breaksAbroad;
}

bool TripTotals::isSettledBy(const TripSums &sums) const {
    // If the last row was deleted, OKR still holds a time; the trip then counts as having had
    // rows, and its old sums no longer match.
    const bool hadRows = sums != TripSums() || !DelegacjeT[u"OKR"].IsNull();
    return !hadRows || // then a host has entered the totals
           (lastedAsIn(sums) && DelegacjeT[u"SUMA_PRZEJAZDOW"].AsCurrency() == sums.journeys &&
            DelegacjeT[u"NOCLEGI_RACH"].AsCurrency() == sums.accommodation &&
            DelegacjeT[u"INNE_WYD"].AsCurrency() == sums.otherExpenses &&
            DelegacjeT[u"PONAD_LIMIT"].AsCurrency() == sums.overLimit);
}

void TripTotals::settle(const TripSums &sums, bool withCounts) {
    {
        // Ends with the inner block: SumDeleg returns at once while the flag is set.
        const QScopedValueRollback later(disable_sum_deleg, true);
        // A bill can take the place of a lump sum for a night, so another sum of bills renews the
        // counts too. The old value is read here, before writeSums replaces it.
        writeSums(sums, withCounts || DelegacjeT[u"NOCLEGI_RACH"].AsCurrency() != sums.accommodation);
    }
    SumDeleg();
}

void TripTotals::recountChangedRows() {
    // Passing false leaves the counts alone unless times or bills for accommodation differ. The
    // trip has to be in edit, as SumDeleg does nothing otherwise.
    if (const TripSums sums = storedSums(); !isSettledBy(sums))
        settle(sums, false);
}

// The rows were stored at once and stay, and so must their cost.
void TripTotals::recountAfterCancel(NotesOfEdit &cancelled) {
    if (DelegacjeT->InsertState)
        return;
    const TripSums sums = storedSums();
    const std::optional<TripSums> before = cancelled.of<Entitlement>().first;
    // Without a note from the cancelled edit only the stored totals can show a difference, and
    // settle is then not told to renew the counts.
    const bool haveChanged = before && sums != *before;
    if (!haveChanged && isSettledBy(sums))
        return;
    changeQuietly(*DelegacjeT, [&] {
        // The trip's counts are back to those from before the edit, so renewCounts has to measure
        // from the rows of that time. Without the note hadLegs would be false, and settled counts
        // would be replaced even where the rows give the same as before.
        if (haveChanged)
            noteOfEdit<Entitlement>(*DelegacjeT) = {before, *before};
        settle(sums, haveChanged);
    });
}

// --- Amounts

void TripTotals::SumDeleg() {
    if (disable_sum_deleg || !DelegacjeT->Editing())
        return;
    const QScopedValueRollback busy(disable_sum_deleg, true); // it writes fields that ask for it
    TripSettlement trip;
    trip.country = JDM->exchangeOfTrip();
    trip.advance = JDM->exchangeOfAdvance();
    trip.inForeignCurrency = DelegacjeT[u"ROZLICZENIE"].AsInteger() != 0;
    // An empty field is skipped, so its member stays empty and the lump sum that depends on it is
    // not shown as 0.00.
    for (const auto &[name, amount] : TripSettlement::given())
        if (const TField &field = DelegacjeT->FieldByName(name); !field.IsNull())
            trip.*amount = field.AsCurrency();
    trip.settle();
    // ZALICZKA is among these columns, and its handler is SumDeleg itself; the flag set above
    // stops that call.
    for (const auto &[name, amount] : TripSettlement::settled())
        setWhenOther(DelegacjeT->FieldByName(name), trip.*amount ? Variant(*(trip.*amount)) : Variant());
}
