#include "hr/trips/trips.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "hr/trips/transport_texts.h"
#include "hr/trips/trip_prices.h"
#include "hr/trips_module.h"
#include "main/firms/current_firm.h"
#include "payroll/lists/closed_list.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/details_of_edit.h"
#include "tables/new_row.h"
#include "tables/notes_of_edit.h"
#include "tables/row_by_key.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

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
    const auto recount = [this](int trip, NotesOfEdit &cancelled) {
        if (JDM && DelegacjeT[u"X_I"].AsInteger() == trip)
            JDM->recountAfterCancel(cancelled);
    };
    keepDetailsOfEdit(*DelegacjeT,
                      {.remove = [](int trip) { JDM->deleteTripDetails(trip); }, .restore = recount});
    DelegacjeT->BeforeOpen = handler(this, &Trips::DelegacjeTBeforeOpen);
    DelegacjeT->AfterOpen = handler(this, &Trips::DelegacjeTAfterOpen);
    DelegacjeT->BeforeInsert = handler(this, &Trips::DelegacjeTBeforeInsert);
    DelegacjeT->OnNewRecord =
        newRow({.usually = handler(this, &Trips::DelegacjeTNewRecord), .always = [this](TDataSet &) {
                    if (!DelegacjeT->_FromBufInsert)
                        return;
                    JDM->rememberDays(); // of the copied legs
                    JDM->followLegsLikeOriginal();
                }});
    DelegacjeT->BeforeEdit = handler(this, &Trips::DelegacjeTBeforeEdit);
    DelegacjeT->BeforePost = handler(this, &Trips::DelegacjeTBeforePost);
    DelegacjeT->BeforeCancel = DelegacjeT->BeforeClose = handler(this, &Trips::dropUnstoredDetails);
    DelegacjeT->AfterCancel = [this, recount](const TDataSet &trips) {
        rado::clearUpAfterEdit([recount, trip = trips[u"X_I"].AsInteger(),
                                cancelled = notesOfEdit(*DelegacjeT)] { recount(trip, *cancelled); });
    };
    DelegacjeT->BeforeDelete = handler(this, &Trips::DelegacjeTBeforeDelete);
}

void Trips::bindFields() {
    showMeansOfTrip(*DelegacjeT);
    DelegacjeT[u"X_I_KRAJDOC"].OnChange = handler(this, &Trips::countryChanged);
    DelegacjeT[u"X_I_WALUTY_ZAL"].OnChange = [this](const TField &currency) {
        setWhenOther(DelegacjeT[u"WALUTA_ZAL_NUM"], JDM->currencyNumber(currency.AsInteger()));
        JDM->PrzeliczDeleg(-1);
        JDM->SumDeleg();
    };
    DelegacjeT[u"ZALICZKA_KRAJ"].OnChange =
        DelegacjeT[u"KWOTA_ZAL"].OnChange = [this](const TField &amount) { advanceChanged(amount); };
    DelegacjeT[u"RODZ_SRODKA_LOK"].OnValidate =
        withEventsOn([this](const TField &kind) { requirePrivateCar(kind); });
    DelegacjeT[u"RODZ_SRODKA_LOK"].OnChange = [this](TField &) { takeTransport(*DelegacjeT); };
}

bool Trips::isBoundToEmployment() const {
    return PDM && PDM->ZatrT->Active() && DelegacjeT->MasterTable() == PDM->ZatrT;
}

void Trips::refuseWhenClosed() const { BDM->abortWhenClosed(u"Deleg"_s, *DelegacjeT, u"CZAS_OD"); }

// --- The table

void Trips::DelegacjeTBeforeOpen() {
    RADOTable &trips = *DelegacjeT;
    // Older versions counted the meals for which the per diem was paid, in columns that are still there.
    for (const QString &abroad : {QString(), u"_ZAGR"_s})
        for (const QChar meal : u"SOKI"_s) {
            const QString provided = u"IL_POTR%1_%2"_s.arg(abroad, meal), perDiems = u"IL_DIETY"_s + abroad;
            if (trips.FindField(provided) && upkeep::addColumn(trips, provided))
                changeRows(u"UPDATE DELEGACJE SET [%1]=ROUND([%2]-[%2_%3],0) WHERE ([%2] is not null) and "
                           u"([%2_%3] is not null)"_s.arg(provided, perDiems, meal));
        }
    upkeep::addColumns(trips);
    for (const QStringView count : {u"IL_RYCZ_DOJAZD", u"IL_RYCZ_DOJAZD_DWORZEC", u"IL_RYCZ_DOJAZD_KOM"})
        if (trips.FieldType(count.toString()) != TFieldType::Currency)
            upkeep::retype(trips, count);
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
    JDM->rememberDays();
    OldDelegStatus = DelegacjeT[u"STATUS"].AsInteger();
    OldDelegStatusRach = DelegacjeT[u"STATUS_RACH"].AsInteger();
}

void Trips::DelegacjeTNewRecord() {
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
        JDM->deleteTripDetails(DelegacjeT[u"X_I"].AsInteger());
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
    refuseWhenClosed();
    const bool mayOverlap =
        valueByKey(u"SELECT [Nakl] FROM RejestrD"_s, DelegacjeT[u"X_IRejestr"].AsInteger()).toBool();
    if (!mayOverlap)
        JDM->refuseOverlappingTrip();
    if (DelegacjeT->State() == TDataSetState::Edit || DelegacjeT->_FromBufInsert)
        JDM->settleChangedTrip();
    JDM->storePrices();
    stampTrip();
    JDM->replaceTakenNumber();
    JDM->WpiszDelegacjeDoKarty();
}

void Trips::DelegacjeTBeforeDelete() {
    refuseWhenClosed();
    if (isListClosed(DelegacjeT[u"X_I_LISTY"].AsInteger()))
        worktime::refuse(u"Lista zamknięta, nie wolno kasować delegacji."_s);
    if (DelegacjeT[u"X_I_POZLISTY"].AsInteger() > 0)
        confirmOrAbort(u"Delegacja jest już wypłacona. Skasować mimo to?"_s);
    JDM->takeTripOffCards();
    JDM->deleteTripDetails(DelegacjeT[u"X_I"].AsInteger());
}

// --- Country and advance

void Trips::countryChanged() {
    const auto country =
        selectRows(u"SELECT C.[X_I_WALUTY], COALESCE(C.[WALUTA], W.[NAZWA_NUM]), C.[DIETA], C.[NOCLEG] "
                   u"FROM KRAJEDOC C LEFT JOIN WALUTY W ON W.[X_I]=C.[X_I_WALUTY] WHERE C.[X_I]=:Country"_s,
                   {{u"Country"_s, DelegacjeT[u"X_I_KRAJDOC"].AsInteger()}});
    int column = 0;
    for (TField *copy : {&DelegacjeT[u"X_I_WALUTY"], &DelegacjeT[u"WALUTA_KRAJU"],
                         &DelegacjeT[u"DIETA_KRAJU"], &DelegacjeT[u"NOCLEG_KRAJU"]}) {
        copy->SetValue(country->IsEmpty() ? Variant() : country->Fields()[column]->Value());
        ++column;
    }
    if (TField &advance = DelegacjeT[u"X_I_WALUTY_ZAL"];
        DelegacjeT[u"KWOTA_ZAL"].AsCurrency() == Money() || advance.AsInteger() == 0)
        advance.SetValue(DelegacjeT[u"X_I_WALUTY"].Value());
    JDM->takeCurrencyOfCountry();
    JDM->PrzeliczKursy(); // its limits hold for the bills that are there already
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
