/*
 * Keeps the dates of a trip consistent while it is edited. A new order date proposes start and
 * end, the start can push the end, and both pass on to the bill and the work card. ValDieta is up
 * while handlers set fields themselves: it holds back those of order, start and end, and tells the
 * card handlers that the change isn't the user's. rememberDays has to run before the edit, because
 * settleChangedTrip compares with the days it stored and then moves rows and renews rates.
 */
#include "hr/trips/trip_dates.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/dates/working_days.h"
#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "hr/trips/missing_rates.h"
#include "hr/trips_module.h"
#include "payroll/lists/closed_list.h"
#include "personnel/personnel_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

const QString outsideEmployment = u"Data poza okresem zatrudnienia."_s,
              endBeforeStart = u"Przyjazd nie może nastąpić przed dniem wyjazdu"_s;

TDateTime dayIn(const TField &moment) { return dateOf(moment.AsDateTime()); }

// The day after the end, moved to a working day; never one that is still to come.
TDateTime dayOfBill(TDateTime endOfTrip) {
    // A trip that ends on a Friday gets the Monday after, if that is a working day. When today is
    // still the Saturday, it gets the Saturday.
    TDateTime day = dateOf(endOfTrip) + 1;
    while (WhatDay(day) != workingDay)
        ++day;
    return std::min(day, today());
}

// An end on the day of the start may lack its hour. True when it lies on an earlier day.
bool liftToStart(TField &end, const TField &start) {
    // Judged before the end is lifted. With a start on 10 May at 8:00, an end on 10 May at 0:00
    // moves to 8:00 and is no fault; one on 9 May moves as well but returns true.
    const bool isWrong = dayIn(end) < dayIn(start);
    if (end.AsDateTime() < start.AsDateTime())
        end.SetValue(start.Value());
    return isWrong;
}

} // namespace

TripDates::TripDates() {
    DelegacjeT[u"DATA_ZLECENIA"].OnChange = handler(this, &TripDates::orderDateChanged);
    DelegacjeT[u"CZAS_OD"].OnChange = handler(this, &TripDates::startChanged);
    DelegacjeT[u"CZAS_DO"].OnChange = handler(this, &TripDates::endChanged);
    DelegacjeT[u"CZAS_OD_KP"].OnChange = handler(this, &TripDates::cardStartChanged);
    DelegacjeT[u"CZAS_DO_KP"].OnChange = handler(this, &TripDates::cardEndChanged);
}

// A trip that isn't bound to an employment passes on any day.
bool TripDates::isEmployedOn(TDateTime day) const {
    return !JDM->isBoundToEmployment() ||
           PDM->CommonPeriodsKP(dateOf(day), dateOf(day), PDM->ZatrT[u"Od"].AsDateTime(),
                                PDM->ZatrT[u"Do"].AsDateTime());
}

void TripDates::orderDateChanged() {
    if (ValDieta)
        return;
    if (DelegacjeT->State() == TDataSetState::Insert) {
        TField &ordered = DelegacjeT[u"DATA_ZLECENIA"];
        // Tests the day after the order, the earliest start proposed: with an employment from 1
        // June, an order of 31 May is accepted.
        if (!isEmployedOn(ordered.AsDateTime() + 1)) {
            const QScopedValueRollback busy(ValDieta, true);
            ordered.SetValue(PDM->ZatrT[u"Od"].Value());
            ErrorMsg(outsideEmployment);
        }
        const TDateTime day = dayIn(ordered); // an employment may last only that day
        // ValDieta is down again here, so these two assignments run startChanged and endChanged,
        // which fill in the bill and the card days.
        DelegacjeT[u"CZAS_OD"].SetAsDateTime(isEmployedOn(day + 1) ? day + 1 : day);
        DelegacjeT[u"CZAS_DO"].SetValue(DelegacjeT[u"CZAS_OD"].Value());
    }
    JDM->PrzeliczDeleg(-1);
    JDM->SumDeleg();
    JDM->FirstAndLastNr();
}

void TripDates::startChanged() {
    if (ValDieta)
        return;
    const QScopedValueRollback busy(ValDieta, true);
    TField &start = DelegacjeT[u"CZAS_OD"], &end = DelegacjeT[u"CZAS_DO"];
    QString fault;
    if (!isEmployedOn(start.AsDateTime())) {
        start.SetValue(PDM->ZatrT[u"Od"].Value());
        fault = outsideEmployment;
    }
    if (const TField &ordered = DelegacjeT[u"DATA_ZLECENIA"]; dayIn(start) < dayIn(ordered)) {
        start.SetAsDateTime(dayIn(ordered));
        if (fault.isEmpty())
            fault = u"Wyjazd nie może nastąpić przed dniem zlecenia"_s;
    }
    // endChanged is held back by the flag, so what depends on the end is updated directly.
    if (end.AsDateTime() < start.AsDateTime()) {
        end.SetValue(start.Value());
        followEnd();
    }
    if (DelegacjeT->State() == TDataSetState::Insert || cardFollowsStart)
        DelegacjeT[u"CZAS_OD_KP"].SetValue(start.Value());
    // Raised last, when the fields are already corrected. If both checks failed, the message about
    // the employment is the one kept.
    if (!fault.isEmpty())
        Lib::RaiseException(fault);
}

void TripDates::endChanged() {
    if (ValDieta)
        return;
    const QScopedValueRollback busy(ValDieta, true);
    TField &end = DelegacjeT[u"CZAS_DO"];
    QString fault;
    if (liftToStart(end, DelegacjeT[u"CZAS_OD"]))
        fault = endBeforeStart;
    if (!isEmployedOn(end.AsDateTime())) {
        end.SetValue(PDM->ZatrT[u"Do"].Value());
        fault = outsideEmployment;
    }
    followEnd();
    if (!fault.isEmpty())
        Lib::RaiseException(fault);
}

// The bill of a trip is made when it is over.
void TripDates::followEnd() {
    const bool isNew = DelegacjeT->State() == TDataSetState::Insert;
    const TField &end = DelegacjeT[u"CZAS_DO"];
    // A stored trip's bill moves if it isn't later than the end, or still stands on the day that
    // was proposed. A later day chosen by hand stays, and an empty one stays empty.
    if (TField &bill = DelegacjeT[u"DATA_RACH"];
        isNew || (!bill.IsNull() && (dayIn(bill) <= dayIn(end) || dayIn(bill) == ownDayOfBill))) {
        ownDayOfBill = dayOfBill(end.AsDateTime());
        bill.SetAsDateTime(ownDayOfBill);
    }
    if (isNew || cardFollowsEnd)
        DelegacjeT[u"CZAS_DO_KP"].SetValue(end.Value());
}

void TripDates::cardStartChanged() {
    // A change made by startChanged keeps the link, since ValDieta is up; one by the user cuts it
    // until rememberDays runs again.
    cardFollowsStart &= ValDieta;
    liftToStart(DelegacjeT[u"CZAS_DO_KP"], DelegacjeT[u"CZAS_OD_KP"]);
}

void TripDates::cardEndChanged() {
    cardFollowsEnd &= ValDieta;
    if (liftToStart(DelegacjeT[u"CZAS_DO_KP"], DelegacjeT[u"CZAS_OD_KP"]))
        Lib::RaiseException(endBeforeStart);
}

TripDays TripDates::daysOfTrip() const {
    return {.first = dayIn(DelegacjeT[u"CZAS_OD"]), .last = dayIn(DelegacjeT[u"CZAS_DO"])};
}

void TripDates::rememberDays() {
    storedDays = daysOfTrip();
    ownDayOfBill = dayOfBill(storedDays.last);
    // Compared by day: a card that differs only in its hours still follows the trip.
    cardFollowsStart = dayIn(DelegacjeT[u"CZAS_OD_KP"]) == storedDays.first;
    cardFollowsEnd = dayIn(DelegacjeT[u"CZAS_DO_KP"]) == storedDays.last;
}

void TripDates::settleChangedTrip() {
    const TripDays days = daysOfTrip();
    bool hasMoved = false;
    if (days != storedDays) {
        // Asked before noteEntitlement, so that the note made here isn't taken for an earlier
        // change to the rows.
        const bool rowsWereChanged = JDM->hasNotedEntitlement();
        JDM->noteEntitlement();
        hasMoved = moveRowsOfTrip(DelegacjeT[u"X_I"].AsInteger(), storedDays, days, rowsWereChanged);
    }
    // A rate that was missing may be there by now. What a closed list has paid waits for none.
    if (hasMoved || (lacksRate(*DelegacjeT) && !isListClosed(DelegacjeT[u"X_I_LISTY"].AsInteger())))
        JDM->PrzeliczKursy();
    // Comes last and in any case, after the rows have moved and the rates are renewed.
    JDM->recountChangedRows();
}
