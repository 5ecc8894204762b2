#include "hr/trips/trips.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/dates/working_days.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "hr/trips/missing_rates.h"
#include "hr/trips/transport_texts.h"
#include "hr/trips/trip_prices.h"
#include "hr/trips_module.h"
#include "main/firms/current_firm.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/select/rado_statements.h"
#include "tables/transaction.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

const QString closableTrips = u"Deleg"_s, outsideEmployment = u"Data poza okresem zatrudnienia."_s,
              endBeforeStart = u"Przyjazd nie może nastąpić przed dniem wyjazdu"_s;

enum BillStatus { closedBill = 1, approvedBill = 2 }; // STATUS_RACH

TDateTime dayIn(const TField &moment) { return dateOf(moment.AsDateTime()); }

// The day after the end, moved to a working day; never one that is still to come.
TDateTime dayOfBill(TDateTime endOfTrip) {
    TDateTime day = dateOf(endOfTrip) + 1;
    while (WhatDay(day) != workingDay)
        ++day;
    return std::min(day, today());
}

// An end on the day of the start may lack its hour. True when it lies on an earlier day.
bool liftToStart(TField &end, const TField &start) {
    const bool isWrong = dayIn(end) < dayIn(start);
    if (end.AsDateTime() < start.AsDateTime())
        end.SetValue(start.Value());
    return isWrong;
}

struct PrivateCar {
    int X_I = 0, engineClass = 0;
    QString number, make; // without a number he has none
};

// The chosen one, else that on which the register of cars stands.
PrivateCar carOfEmployee(int chosen) {
    const DetailRows cars(*PDM->SamochodT, u"X_I"_s);
    const auto find = [&cars](int key) {
        return cars.first([key](const auto &car) { return car[u"X_I"].toInt() == key; });
    };
    const DetailRows::Row *car = find(chosen);
    if (!car)
        car = find(PDM->SamochodT[u"X_I"].AsInteger());
    if (!car && !cars.empty())
        car = &*cars.begin();
    if (!car)
        return {};
    return {.X_I = (*car)[u"X_I"].toInt(),
            .engineClass = (*car)[u"Pojemnosc_skokowa"].toInt(),
            .number = (*car)[u"Nr_rejestracyjny"].toString(),
            .make = (*car)[u"Marka"].toString()};
}

void stampDecision(TField &who, TField &when, bool decided) {
    who.SetValue(decided ? Variant(nameOfApprover()) : Variant());
    when.SetValue(decided ? Variant::dateTime(now()) : Variant());
}

} // namespace

Trips::Trips() {
    bindTable();
    bindFields();
}

void Trips::bindTable() {
    DelegacjeT->AroundChange = allOrNothing; // a trip is stored together with its days in the work cards
    DelegacjeT->BeforeOpen = handler(this, &Trips::DelegacjeTBeforeOpen);
    DelegacjeT->AfterOpen = handler(this, &Trips::DelegacjeTAfterOpen);
    DelegacjeT->BeforeInsert = handler(this, &Trips::DelegacjeTBeforeInsert);
    DelegacjeT->OnNewRecord = handler(this, &Trips::DelegacjeTNewRecord);
    DelegacjeT->BeforeEdit = handler(this, &Trips::DelegacjeTBeforeEdit);
    DelegacjeT->BeforePost = handler(this, &Trips::DelegacjeTBeforePost);
    DelegacjeT->BeforeCancel = DelegacjeT->BeforeClose = handler(this, &Trips::dropUnstoredDetails);
    DelegacjeT->BeforeDelete = handler(this, &Trips::DelegacjeTBeforeDelete);
}

void Trips::bindFields() {
    showMeansOfTrip(*DelegacjeT);
    const auto on = [this](void (Trips::*method)()) {
        return [this, method](TField &) {
            if (!isCopyingTrip())
                (this->*method)();
        };
    };
    DelegacjeT[u"DATA_ZLECENIA"].OnChange = on(&Trips::orderDateChanged);
    DelegacjeT[u"CZAS_OD"].OnChange = on(&Trips::startChanged);
    DelegacjeT[u"CZAS_DO"].OnChange = on(&Trips::endChanged);
    DelegacjeT[u"CZAS_OD_KP"].OnChange = [this](const TField &start) {
        if (!isCopyingTrip())
            liftToStart(DelegacjeT[u"CZAS_DO_KP"], start);
    };
    DelegacjeT[u"CZAS_DO_KP"].OnChange = on(&Trips::cardEndChanged);
    DelegacjeT[u"X_I_KRAJDOC"].OnChange = on(&Trips::countryChanged);
    DelegacjeT[u"X_I_WALUTY_ZAL"].OnChange = [this](const TField &currency) {
        if (isCopyingTrip())
            return;
        setWhenOther(DelegacjeT[u"WALUTA_ZAL_NUM"], JDM->currencyNumber(currency.AsInteger()));
        JDM->PrzeliczDeleg(-1);
        JDM->SumDeleg();
    };
    DelegacjeT[u"ZALICZKA_KRAJ"].OnChange = DelegacjeT[u"KWOTA_ZAL"].OnChange = [this](const TField &amount) {
        if (!isCopyingTrip())
            advanceChanged(amount);
    };
    DelegacjeT[u"RODZ_SRODKA_LOK"].OnValidate = [this](const TField &kind) {
        if (!isCopyingTrip())
            requirePrivateCar(kind);
    };
    DelegacjeT[u"RODZ_SRODKA_LOK"].OnChange = [this](TField &) {
        if (!isCopyingTrip())
            takeTransport(*DelegacjeT);
    };
}

bool Trips::isBoundToEmployment() const {
    return PDM && PDM->ZatrT->Active() && DelegacjeT->MasterTable() == PDM->ZatrT;
}

bool Trips::isCopyingTrip() const { return isCopying(*DelegacjeT); }

// --- The table

void Trips::DelegacjeTBeforeOpen() {
    RADOTable &trips = *DelegacjeT;
    upkeep::addColumns(trips,
                       {u"KOR_KURS", u"X_I_LISTY", u"X_I_POZLISTY", u"MAX_RYCZ_DOJAZD", u"MAX_NOCLEGI_RYCZ",
                        u"MAX_RYCZ_DOJAZD_DWORZEC", u"MAX_RYCZ_DOJAZD_KOM", u"MAX_NOCLEGI_RYCZ_ZAGR",
                        u"MAX_DIETY", u"MAX_DIETY_ZAGR", u"DYSPOZYCJA_WAL", u"PONAD_LIMIT", u"X_I_SAM_PRYW"});
    // Older versions counted the meals for which the per diem was paid, in columns that are still there.
    for (const QString &abroad : {QString(), u"_ZAGR"_s})
        for (const QChar meal : u"SOKI"_s) {
            const QString provided = u"IL_POTR%1_%2"_s.arg(abroad, meal), perDiems = u"IL_DIETY"_s + abroad;
            if (trips.FindField(provided) && upkeep::addColumn(trips, provided))
                ExecQuery(u"UPDATE DELEGACJE SET [%1]=ROUND([%2]-[%2_%3],0) WHERE ([%2] is not null) and "
                          u"([%2_%3] is not null)"_s.arg(provided, perDiems, meal),
                          false, rado::statementTimeout);
        }
    for (const QStringView count : {u"IL_RYCZ_DOJAZD", u"IL_RYCZ_DOJAZD_DWORZEC", u"IL_RYCZ_DOJAZD_KOM"})
        if (trips.FieldType(count.toString()) != TFieldType::Currency)
            upkeep::retype(trips, count);
    trips.AddNCPField(u"X_I_LISTY"_s);
    trips.AddNCPField(u"X_I_POZLISTY"_s);
}

void Trips::DelegacjeTAfterOpen() {
    for (RADOTable *shown : {&*PozDelegacjeT, &*WydDelegacjeT, &*PrzerDelegacjeT})
        shown->Reopen();
    if (PDM && dtmTabele) { // a module that is made opens the tables that hang on its own
        dtmTabele->tblKartaPracy->Reopen();
        PDM->SamochodT->Reopen();
    }
}

void Trips::DelegacjeTBeforeInsert() {
    JDM->forgetExchangeRates();
    JDM->forgetTripDays();
    OldDelegStatus = OldDelegStatusRach = -1;
}

void Trips::DelegacjeTBeforeEdit() {
    JDM->forgetExchangeRates();
    JDM->captureTripDays();
    JDM->rememberNumber();
    OldDelegStatus = DelegacjeT[u"STATUS"].AsInteger();
    OldDelegStatusRach = DelegacjeT[u"STATUS_RACH"].AsInteger();
}

void Trips::DelegacjeTNewRecord() {
    if (DelegacjeT->_FromBufInsert)
        return JDM->followLegsLikeOriginal();
    {
        const QScopedValueRollback rates(JDM->disable_przelicz_deleg, true),
            allRates(JDM->disable_przelicz_kursy, true), sums(JDM->disable_sum_deleg, true);
        const TDateTime day = MainVar::mainCurDate;
        const bool isEmployed =
            !isBoundToEmployment() ||
            DateInPeriod(dateOf(day), PDM->ZatrT[u"Od"].AsDateTime(), PDM->ZatrT[u"Do"].AsDateTime());
        DelegacjeT[u"DATA_ZLECENIA"].SetAsDateTime(isEmployed ? day : PDM->ZatrT[u"Od"].AsDateTime());
        for (const QStringView off : {u"PON_8H", u"ZALACZNIK"})
            DelegacjeT->FieldByName(off).SetAsBoolean(false);
        for (const QStringView on : {u"KURSY_WCZORAJ", u"Zatw_rach"})
            DelegacjeT->FieldByName(on).SetAsBoolean(true);
        for (const QStringView code :
             {u"KURSY_WG", u"ROZLICZENIE", u"PODROZ", u"RODZ_SRODKA_LOK", u"SRODEK_LOK"})
            DelegacjeT->FieldByName(code).SetAsInteger(0);
        DelegacjeT[u"STATUS"].SetAsInteger(approvedTrip);
        DelegacjeT[u"STATUS_RACH"].SetAsInteger(approvedBill);
        const bool ratesByHand = currentFirmValue(u"NKDel").toBool();
        DelegacjeT[u"KOR_ZAL"].SetAsBoolean(ratesByHand);
        DelegacjeT[u"KOR_KURS"].SetAsBoolean(ratesByHand);
    }
    JDM->PrzeliczKursy();
}

// The legs of a new trip are stored before it, and would stay without one.
void Trips::dropUnstoredDetails() {
    if (JDM && DelegacjeT->State() == TDataSetState::Insert)
        JDM->deleteTripDetails();
}

void Trips::stampTrip() {
    if (isWebUser())
        return;
    const int status = DelegacjeT[u"STATUS"].AsInteger(), bill = DelegacjeT[u"STATUS_RACH"].AsInteger();
    if (status != OldDelegStatus)
        stampDecision(DelegacjeT[u"Zatwierdzil_wyjazd"], DelegacjeT[u"Data_zatw"], status != plannedTrip);
    if (bill != OldDelegStatusRach)
        stampDecision(DelegacjeT[u"Zatwierdzil_rachunek"], DelegacjeT[u"Data_zatw_rach"], bill > closedBill);
}

void Trips::DelegacjeTBeforePost() {
    BDM->abortWhenClosed(closableTrips, *DelegacjeT, u"CZAS_OD");
    const bool mayOverlap = rado::firstValue(u"SELECT [Nakl] FROM RejestrD WHERE [X_I]=:Register"_s,
                                             {{u"Register"_s, DelegacjeT[u"X_IRejestr"].AsInteger()}}, false)
                                .value_or(Variant())
                                .toBool();
    if (!mayOverlap)
        JDM->refuseOverlappingTrip();
    if (DelegacjeT->State() == TDataSetState::Edit && lacksRate(*DelegacjeT)) // it may be there by now
        JDM->PrzeliczKursy();
    stampTrip();
    JDM->replaceTakenNumber();
    JDM->WpiszDelegacjeDoKarty();
}

void Trips::DelegacjeTBeforeDelete() {
    BDM->abortWhenClosed(closableTrips, *DelegacjeT, u"CZAS_OD");
    JDM->takeTripOffCards();
    JDM->deleteTripDetails();
}

// --- Dates

bool Trips::isEmployedOn(TDateTime day) const {
    return !isBoundToEmployment() ||
           PDM->CommonPeriodsKP(dateOf(day), dateOf(day), PDM->ZatrT[u"Od"].AsDateTime(),
                                PDM->ZatrT[u"Do"].AsDateTime());
}

void Trips::orderDateChanged() {
    if (ValDieta)
        return;
    if (DelegacjeT->State() == TDataSetState::Insert) {
        TField &ordered = DelegacjeT[u"DATA_ZLECENIA"];
        if (!isEmployedOn(ordered.AsDateTime() + 1)) {
            const QScopedValueRollback busy(ValDieta, true);
            ordered.SetValue(PDM->ZatrT[u"Od"].Value());
            ErrorMsg(outsideEmployment);
        }
        const TDateTime day = dayIn(ordered); // an employment may last only that day
        DelegacjeT[u"CZAS_OD"].SetAsDateTime(isEmployedOn(day + 1) ? day + 1 : day);
        DelegacjeT[u"CZAS_DO"].SetValue(DelegacjeT[u"CZAS_OD"].Value());
    }
    JDM->PrzeliczDeleg(-1);
    JDM->SumDeleg();
    JDM->FirstAndLastNr();
}

void Trips::startChanged() {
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
    if (end.AsDateTime() < start.AsDateTime()) {
        end.SetValue(start.Value());
        followEnd();
    }
    if (DelegacjeT->State() == TDataSetState::Insert)
        DelegacjeT[u"CZAS_OD_KP"].SetValue(start.Value());
    if (!fault.isEmpty())
        Lib::RaiseException(fault);
}

void Trips::endChanged() {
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

void Trips::followEnd() {
    if (DelegacjeT->State() != TDataSetState::Insert)
        return;
    const TField &end = DelegacjeT[u"CZAS_DO"];
    DelegacjeT[u"DATA_RACH"].SetAsDateTime(dayOfBill(end.AsDateTime()));
    DelegacjeT[u"CZAS_DO_KP"].SetValue(end.Value());
}

void Trips::cardEndChanged() {
    if (liftToStart(DelegacjeT[u"CZAS_DO_KP"], DelegacjeT[u"CZAS_OD_KP"]))
        Lib::RaiseException(endBeforeStart);
}

// --- Country and advance

void Trips::countryChanged() {
    const auto country =
        ParseSQL(u"SELECT C.[X_I_WALUTY], COALESCE(C.[WALUTA], W.[NAZWA_NUM]), C.[DIETA], C.[NOCLEG] "
                 u"FROM KRAJEDOC C LEFT JOIN WALUTY W ON W.[X_I]=C.[X_I_WALUTY] WHERE C.[X_I]=:Country"_s,
                 {{u"Country"_s, DelegacjeT[u"X_I_KRAJDOC"].AsInteger()}}, false, rado::statementTimeout);
    int column = 0;
    for (TField *copy : {&DelegacjeT[u"X_I_WALUTY"], &DelegacjeT[u"WALUTA_KRAJU"],
                         &DelegacjeT[u"DIETA_KRAJU"], &DelegacjeT[u"NOCLEG_KRAJU"]}) {
        copy->SetValue(country->IsEmpty() ? Variant() : country->Fields()[column]->Value());
        ++column;
    }
    TField &advance = DelegacjeT[u"X_I_WALUTY_ZAL"];
    if (DelegacjeT[u"KWOTA_ZAL"].AsCurrency() == Money() || advance.AsInteger() == 0)
        return advance.SetValue(DelegacjeT[u"X_I_WALUTY"].Value()); // whose handler does the rest
    JDM->PrzeliczDeleg(-1);
    JDM->SumDeleg();
}

void Trips::advanceChanged(const TField &amount) {
    if (TField &day = DelegacjeT[u"DATA_ZALICZKI"]; amount.AsCurrency() != Money() && day.AsDateTime() == 0)
        day.SetValue(DelegacjeT[u"DATA_ZLECENIA"].Value());
    JDM->SumDeleg();
}

// --- Means of transport

void Trips::requirePrivateCar(const TField &kind) const {
    if (kind.AsInteger() == byPrivateVehicle && isBoundToEmployment() && carOfEmployee(0).number.isEmpty())
        Lib::RaiseException(u"Pracownik nie posiada pojazdu prywatnego"_s);
}

void Trips::takeTransport(TDataSet &row) const {
    TField &means = row[u"SRODEK_LOK"], &details = row[u"RODZAJ_BILETU"], &ownCar = row[u"X_I_SAM_PRYW"],
           &companyCar = row[u"X_I_SAM_SLUZB"];
    const int kind = row[u"RODZ_SRODKA_LOK"].AsInteger();
    if (kind != byPrivateVehicle) {
        means.SetAsInteger(kind == byPublicMeans ? train : companyVehicle);
        details.Clear();
        ownCar.SetAsInteger(0);
        companyCar.SetAsInteger(0);
    } else if (isBoundToEmployment()) {
        const PrivateCar car = carOfEmployee(ownCar.AsInteger());
        means.SetAsInteger(car.engineClass != 0 ? car.engineClass : carOfUnknownEngine);
        details.SetAsString(u"%1 (%2)"_s.arg(car.number, car.make));
        ownCar.SetAsInteger(car.X_I);
        companyCar.SetAsInteger(0);
    }
}
