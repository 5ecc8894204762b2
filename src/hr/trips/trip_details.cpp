/*
 * Binds handlers to the tables that hold a trip's legs, expenses, breaks and hours of work. A
 * typed date or hour runs a rule that first corrects the row and what depends on it, and only then
 * raises an error. Posting or deleting a leg, expense or break recounts the trip through JDM,
 * while a change of breaks or hours of work runs as one unit with changeTripDays. Legs and breaks
 * share the rules of bindPeriod and the flag ValDieta, which keeps one handler from starting
 * another. Limits and defaults are read from the current row of DelegacjeT.
 */
#include "hr/trips/trip_details.h"

#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/trips/transport_texts.h"
#include "hr/trips/trip_periods.h"
#include "hr/trips/trip_prices.h"
#include "hr/trips_module.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/steps_left_behind.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

TDateTime wholeDay(const TField &moment) { return dateOf(moment.AsDateTime()); }

// To the dates of the copy, before others are entered there: later nobody could tell the two apart. While the
// dates are incomplete it may fail, and the trip's post moves them.
void moveCopiedRows() {
    // Only after a successful move do the remembered days change. After a failure they stay as
    // they were, so that the trip's post can still tell that its rows have to move.
    if (rado::succeeds([] { allOrNothing([] { JDM->settleChangedTrip(); }); }))
        JDM->rememberDays();
}

// Serves as AroundChange, so that the change of a row and its effect on the trip's days succeed or
// fail together.
void changeWithTripDays(const std::function<void()> &change) {
    allOrNothing([&] { JDM->changeTripDays(change); });
}

} // namespace

// A leg or a break: two days, each with an hour.
struct TripDetails::Period {
    // References, because the handlers keep copies of a Period that must still act on the same
    // fields. The order of the members is also that of the designated initializers in bindLegs and
    // bindBreaks.
    RADOTable &table;
    TField &fromDay, &fromHour, &toDay, &toHour;
    QString wrongStart, wrongEnd;

    bool isOneDay() const { return wholeDay(fromDay) == wholeDay(toDay); }
    // Hours are compared only within one day, as 22:00 to 6:00 is in order when the end lies a day
    // later. With 14:00 to 9:00 on one day the end silently becomes 14:00.
    void liftEndHour() const {
        if (isOneDay() && timeOf(toHour.AsDateTime()) < timeOf(fromHour.AsDateTime()))
            toHour.SetValue(fromHour.Value());
    }
};

TripDetails::TripDetails() {
    bindLegs();
    bindExpenses();
    bindBreaks();
    bindWorkTimes();
    for (RADOTable *table : {&*PozDelegacjeT, &*WydDelegacjeT, &*PrzerDelegacjeT}) {
        // This wraps the AroundChange that the bind methods have set, so the loop must come after
        // them: bindBreaks assigns its own and would otherwise throw this one away. The hours of
        // work are left out and have neither this check nor the recount.
        table->AroundChange = [around = table->AroundChange](const auto &change) {
            if (JDM->DelegacjeT->State() != TDataSetState::Insert)
                JDM->refuseWhenClosed(); // they change what it costs
            JDM->noteEntitlement();
            around(change);
        };
        table->AfterPost = table->AfterDelete = [](TDataSet &) { JDM->recountTrip(); };
    }
    for (RADOTable *dated : {&*PozDelegacjeT, &*PrzerDelegacjeT})
        dated->BeforeInsert = [this](TDataSet &) {
            if (DelegacjeT->_FromBufInsert)
                moveCopiedRows();
        };
}

// Goes by the key it is given and not by the current row, so the trip needn't be the one that is
// shown.
void TripDetails::deleteTripDetails(int trip) {
    for (RADOTable *table : {&*PozDelegacjeT, &*PrzerDelegacjeT, &*WydDelegacjeT, &*CzasDelegacjeT})
        changeRows(*table, u"DELETE FROM %1 WHERE [X_I_DELEGACJE]=:Trip"_s.arg(table->TableName),
                   {{u"Trip"_s, trip}});
}

// --- Days and hours of legs and breaks

// True when the day had to be moved.
bool TripDetails::keepWithinTrip(TField &day) const {
    // Only days are compared, without hours. While the trip has no end (0), just its start is a
    // limit. For a trip from the 10th to the 12th, the 14th becomes the 12th and the 9th becomes
    // the 10th.
    const TDateTime first = wholeDay(DelegacjeT[u"CZAS_OD"]), last = wholeDay(DelegacjeT[u"CZAS_DO"]),
                    entered = wholeDay(day);
    if (first <= entered && (last == 0 || entered <= last))
        return false;
    day.SetAsDateTime(entered < first ? first : last);
    return true;
}

void TripDetails::bindPeriod(const Period &period, const std::function<void()> &startFollows,
                             const std::function<void()> &hourFollows) {
    const auto on = [this](TField &field, const std::function<QString()> &rule) {
        field.OnChange = [this, rule](TField &) {
            if (ValDieta)
                return;
            // Writing a corrected date triggers OnChange again, and the flag makes that inner call
            // return at once. The rollback resets it even when the exception leaves the handler;
            // otherwise later entries would go unchecked.
            const QScopedValueRollback busy(ValDieta, true);
            if (const QString fault = rule(); !fault.isEmpty())
                Lib::RaiseException(fault);
        };
    };
    // The start is brought into the trip first, so that the end is compared with the corrected
    // day. startFollows also runs before the error is raised, and so works with the day that stays
    // in the row.
    on(period.fromDay, [=, this] {
        const bool isOutside = keepWithinTrip(period.fromDay);
        if (wholeDay(period.toDay) < wholeDay(period.fromDay))
            period.toDay.SetValue(period.fromDay.Value());
        startFollows();
        return isOutside ? period.wrongStart : QString();
    });
    on(period.toDay, [=, this] {
        const bool isTooEarly = wholeDay(period.toDay) < wholeDay(period.fromDay);
        if (isTooEarly)
            period.toDay.SetValue(period.fromDay.Value());
        // keepWithinTrip stands first so that it runs in either case, also after the end was
        // lifted to the start. In a trip from the 10th to the 12th, an end on the 9th with a start
        // on the 11th becomes the 11th, and the error is raised.
        return keepWithinTrip(period.toDay) || isTooEarly ? period.wrongEnd : QString();
    });
    on(period.fromHour, [=] {
        period.liftEndHour();
        hourFollows();
        return QString();
    });
    on(period.toHour, [=] {
        period.liftEndHour();
        return QString();
    });
}

// The first one begins with the trip, the next are entered towards its end.
void TripDetails::beginPeriod(const Period &period) const {
    // Only rows stored in the database count, so the row being entered doesn't make itself the
    // second one.
    const bool isFirst =
        !findValue(databaseOf(period.table),
                   u"SELECT TOP 1 [X_I] FROM %1 WHERE [X_I_DELEGACJE]=:Trip"_s.arg(period.table.TableName),
                   {{u"Trip"_s, DelegacjeT[u"X_I"].AsInteger()}});
    const TDateTime day = wholeDay(isFirst ? DelegacjeT[u"CZAS_OD"] : DelegacjeT[u"CZAS_DO"]);
    for (TField *date : {&period.fromDay, &period.toDay})
        date->SetAsDateTime(day);
    for (TField *hour : {&period.fromHour, &period.toHour})
        hour->SetAsDateTime(0);
}

// --- Legs

void TripDetails::bindLegs() {
    showMeansOfLeg(*PozDelegacjeT);
    const Period leg = {
        .table = *PozDelegacjeT,
        .fromDay = PozDelegacjeT[u"DATA_WYJAZDU"],
        .fromHour = PozDelegacjeT[u"GODZ_WYJAZDU"],
        .toDay = PozDelegacjeT[u"DATA_PRZYJAZDU"],
        .toHour = PozDelegacjeT[u"GODZ_PRZYJAZDU"],
        .wrongStart = legOutsideTrip.toString(),
        .wrongEnd =
            u"Data przyjazdu musi zawierać się w okresie delegacji i nie może być wcześniejsza od daty wyjazdu"_s};
    // The mileage rate depends on the day of departure and the arrival on its hour, hence one
    // follower for each.
    bindPeriod(
        leg, [this] { takeMileageRate(); }, [this] { takeTravelTime(); });
    PozDelegacjeT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*PozDelegacjeT); };
    PozDelegacjeT->OnNewRecord = newRow({.usually = [=, this](TDataSet &) {
        beginPeriod(leg);
        newLeg();
    }});
    PozDelegacjeT->BeforePost = [](TDataSet &) { JDM->SprawdzPrzejazdy(); };
    PozDelegacjeT->AfterEdit = [this](TDataSet &) {
        DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, legMessage);
    };
    PozDelegacjeT[u"SRODEK_LOK"].OnChange = handler(this, &TripDetails::takeMileageRate);
    PozDelegacjeT[u"RODZ_SRODKA_LOK"].OnValidate =
        withEventsOn([](const TField &kind) { JDM->requirePrivateCar(kind); });
    PozDelegacjeT[u"RODZ_SRODKA_LOK"].OnChange = [this](TField &) { JDM->takeTransport(*PozDelegacjeT); };
}

void TripDetails::newLeg() {
    const int kind = DelegacjeT[u"RODZ_SRODKA_LOK"].AsInteger();
    // Mixed means can describe a whole trip but not a single leg, so such a trip suggests a
    // company vehicle for it.
    PozDelegacjeT[u"RODZ_SRODKA_LOK"].SetAsInteger(kind == byMixedMeans ? byCompanyVehicle : kind);
    for (const QStringView name : {u"SRODEK_LOK", u"X_I_SAM_SLUZB", u"RODZAJ_BILETU", u"X_I_WALUTY"})
        PozDelegacjeT->FieldByName(name).SetValue(DelegacjeT->FieldByName(name).Value());
    for (const QStringView off : {u"ZAGRANICA", u"ZALACZNIK", u"ROZDZIEL"})
        PozDelegacjeT->FieldByName(off).SetAsBoolean(false);
    PozDelegacjeT[u"ROZL"].SetAsBoolean(true);
    DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, legMessage);
}

// An arrival after midnight is one of the next day, if the trip lasts until then.
void TripDetails::takeTravelTime() {
    // Of several stored times for the same two places, the one with the lowest X_I counts. Without
    // any, the arrival stays as it was entered.
    const auto travel = findValue(
        databaseOf(*TrasyDelT),
        u"SELECT TOP 1 [CZAS] FROM TRASY_DEL WHERE [SKAD]=:From AND [DOKAD]=:To "
        u"AND [CZAS] IS NOT NULL ORDER BY [X_I]"_s,
        {{u"From"_s, PozDelegacjeT[u"SKAD"].AsString()}, {u"To"_s, PozDelegacjeT[u"DOKAD"].AsString()}});
    if (!travel)
        return;
    // Departure at 22:30 and a travel time of 3:00 give 1350 + 180 = 1530 minutes. That is past
    // 1440, so the arrival moves to the next day, at 1530 - 1440 = 90 minutes, or 1:30.
    const Minutes arrival = toMinutes(timeOf(PozDelegacjeT[u"GODZ_WYJAZDU"].AsDateTime())) +
                            toMinutes(timeOf(travel->toDateTime()));
    TField &day = PozDelegacjeT[u"DATA_PRZYJAZDU"];
    if (arrival >= minutesOfDay && wholeDay(day) == wholeDay(PozDelegacjeT[u"DATA_WYJAZDU"])) {
        // When the trip ends on this day, neither the day nor the hour is changed. The check is
        // needed here, as ValDieta silences the date's own rule while the departure's handler
        // runs.
        if (wholeDay(day) >= wholeDay(DelegacjeT[u"CZAS_DO"]))
            return;
        day.SetAsDateTime(wholeDay(day) + 1);
    }
    PozDelegacjeT[u"GODZ_PRZYJAZDU"].SetAsDateTime(TDateTime(arrival % minutesOfDay) / minutesOfDay);
}

// Means other than a private vehicle get a rate of zero, so that none is left over from an earlier
// choice. The leg is recounted in either case.
void TripDetails::takeMileageRate() {
    const bool isPrivate = PozDelegacjeT[u"RODZ_SRODKA_LOK"].AsInteger() == byPrivateVehicle;
    setWhenOther(PozDelegacjeT[u"STAWKA_ZA_KM"],
                 isPrivate ? JDM->PobierzStawke(PozDelegacjeT[u"DATA_WYJAZDU"].AsDateTime(),
                                                PozDelegacjeT[u"SRODEK_LOK"].AsInteger())
                           : Money());
    JDM->PrzeliczPozDelegacji();
}

// --- Expenses

void TripDetails::bindExpenses() {
    WydDelegacjeT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*WydDelegacjeT);
        upkeep::addIndexes(*WydDelegacjeT);
    };
    // Without this reset, the nights of a bill edited earlier would raise the limit for a new one
    // in requireNights.
    WydDelegacjeT->BeforeInsert = [this](TDataSet &) { old_il_noclegow_kraj = old_il_noclegow_zagr = 0; };
    // At most one of the two is above zero, by the kind the bill had before the edit. A bill
    // turned from domestic to foreign therefore gets no credit for its old nights abroad.
    WydDelegacjeT->BeforeEdit = [this](const TDataSet &expense) {
        const int kind = expense[u"RODZAJ"].AsInteger(), nights = expense[u"IL_NOCLEGOW"].AsInteger();
        old_il_noclegow_kraj = kind == domesticAccommodation ? nights : 0;
        old_il_noclegow_zagr = kind == foreignAccommodation ? nights : 0;
    };
    WydDelegacjeT->AfterEdit = [this](TDataSet &) {
        DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, expenseMessage);
    };
    WydDelegacjeT->OnNewRecord = newRow({.usually = handler(this, &TripDetails::newExpense)});
    WydDelegacjeT->BeforePost = handler(this, &TripDetails::requireNights);
    // Unlike the days of a leg, this one is only warned about and stays as entered; sumTrip puts a
    // bill dated after the last period into that period.
    WydDelegacjeT[u"DATA"].OnChange = [this](const TField &day) {
        if (const TDateTime entered = wholeDay(day);
            entered < wholeDay(DelegacjeT[u"CZAS_OD"]) || entered > wholeDay(DelegacjeT[u"CZAS_DO"]))
            WarningMsg(u"Data wydatku nie zawiera się w okresie delegacji"_s);
        JDM->PrzeliczWydDelegacji();
    };
}

void TripDetails::newExpense() {
    WydDelegacjeT[u"DATA"].SetAsDateTime(wholeDay(DelegacjeT[u"CZAS_OD"]));
    WydDelegacjeT[u"RODZAJ"].SetAsInteger(otherDomesticExpense);
    WydDelegacjeT[u"X_I_WALUTY"].SetValue(DelegacjeT[u"X_I_WALUTY"].Value());
    WydDelegacjeT[u"ZALACZNIK"].SetAsBoolean(true);
    WydDelegacjeT[u"ROZL"].SetAsBoolean(true);
    DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, expenseMessage);
}

void TripDetails::requireNights() {
    const int kind = WydDelegacjeT[u"RODZAJ"].AsInteger(), nights = WydDelegacjeT[u"IL_NOCLEGOW"].AsInteger();
    if (!isAccommodation(kind))
        return;
    if (nights == 0)
        Lib::RaiseException(u"Proszę podać ilość noclegów"_s);
    const bool abroad = isForeignExpense(kind);
    // The nights this bill already covers are added back, or it would compete with itself. With 1
    // night still free and 2 on the bill before the edit, up to 3 are accepted.
    if (nights > JDM->nightsWithoutBill(abroad) + (abroad ? old_il_noclegow_zagr : old_il_noclegow_kraj))
        Lib::RaiseException(u"Przekroczona ilość noclegów"_s);
}

// --- Breaks and hours of work

void TripDetails::bindBreaks() {
    const Period pause = {
        .table = *PrzerDelegacjeT,
        .fromDay = PrzerDelegacjeT[u"DATA_OD"],
        .fromHour = PrzerDelegacjeT[u"GODZ_OD"],
        .toDay = PrzerDelegacjeT[u"DATA_DO"],
        .toHour = PrzerDelegacjeT[u"GODZ_DO"],
        .wrongStart = breakOutsideTrip.toString(),
        .wrongEnd =
            u"Koniec przerwy musi zawierać się w okresie delegacji i nie może być wcześniejszy od daty rozpoczęcia"_s};
    // Nothing in a break depends on its start, so both followers are empty.
    bindPeriod(
        pause, [] {}, [] {});
    PrzerDelegacjeT->AroundChange = changeWithTripDays;
    PrzerDelegacjeT->BeforeOpen = [this](TDataSet &) { upkeep::addIndexes(*PrzerDelegacjeT); };
    PrzerDelegacjeT->OnNewRecord = newRow({.usually = [=, this](TDataSet &) {
        beginPeriod(pause);
        PrzerDelegacjeT[u"ZAGRANICA"].SetAsBoolean(false);
        DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, breakMessage);
    }});
    PrzerDelegacjeT->AfterEdit = [this](TDataSet &) {
        DelegacjeT->SendMessage(DelegacjeT->_LFormHandle, breakMessage);
    };
}

void TripDetails::bindWorkTimes() {
    CzasDelegacjeT->AroundChange = changeWithTripDays;
    CzasDelegacjeT->BeforeOpen = [this](TDataSet &) { CzasDelegacjeT->CreateTable(false); };
    CzasDelegacjeT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        CzasDelegacjeT[u"DATA"].SetAsDateTime(wholeDay(DelegacjeT[u"CZAS_OD"]));
        CzasDelegacjeT[u"CZAS_OD"].SetAsDateTime(encodeTime(8, 0, 0));
        CzasDelegacjeT[u"CZAS_DO"].SetAsDateTime(encodeTime(16, 0, 0));
    }});
    // The limits are the days on the work card, which may differ from those of the trip. The day
    // suggested for a new row is the trip's first, so it can need changing before it passes.
    CzasDelegacjeT->AfterPost = [this](const TDataSet &times) {
        if (const TDateTime day = wholeDay(times[u"DATA"]);
            day < wholeDay(DelegacjeT[u"CZAS_OD_KP"]) || day > wholeDay(DelegacjeT[u"CZAS_DO_KP"]))
            Lib::RaiseException(u"Czas pracy niezgodny z czasem delegacji"_s);
    };
}
