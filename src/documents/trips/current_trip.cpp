/*
 * Gathers what the papers of a business trip need from the row on which DelegacjeT stands.
 * withTraveller comes first: it opens the tables, refreshes the trip and runs the caller's
 * setValues with the employment and employee tables on the traveller. journeysOfTrip and
 * expensesOfTrip then read the detail rows from the server, while totals and keys come from the
 * open trip row. Columns hidden from the user are left empty where they are read through
 * visibleIn.
 */
#include "documents/trips/current_trip.h"

#include "documents/engine/open_tables.h"
#include "foundation/lib_general.h"
#include "hr/tables/hr_codes.h"
#include "hr/trips_module.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"
#include "tables/record_masters.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// A detail's columns, without those that the user may not see.
auto visibleIn(const DetailRows::Row &row, const TDataSet &table) {
    // The row and the table are captured by reference, so the returned function must not outlive
    // either.
    return [&](WrittenName column) { return isHiddenFromUser(table[column]) ? Variant() : row[column]; };
}

Journey journeyIn(const DetailRows::Row &leg) {
    const auto visible = visibleIn(leg, *JDM->PozDelegacjeT);
    return {.from = visible(u"SKAD").toString(),
            .to = visible(u"DOKAD").toString(),
            .departureDay = leg[u"DATA_WYJAZDU"].toDateTime(),
            .departureTime = leg[u"GODZ_WYJAZDU"].toDateTime(),
            .arrivalDay = leg[u"DATA_PRZYJAZDU"].toDateTime(),
            .arrivalTime = leg[u"GODZ_PRZYJAZDU"].toDateTime(),
            .means = leg[u"SRODEK_LOK"].toInt(),
            .ticketKind = visible(u"RODZAJ_BILETU").toString(),
            .kilometres = visible(u"ILOSC_KM").toMoney(),
            .rateFor100km = visible(u"STAWKA_ZA_KM").toMoney(),
            .isAbroad = leg[u"ZAGRANICA"].toBool(),
            .ticketPrice = visible(u"KWOTA_BILETU").toMoney(),
            .currency = codeOfCurrency(leg[u"X_I_WALUTY"], leg[u"WALUTA"]),
            .cost = visible(u"KOSZTY_PRZEJAZDU").toMoney(),
            .isAttached = leg[u"ZALACZNIK"].toBool()};
}

// The legs are read anew, so the totals must not be older, when another user has changed both.
void readAnew(RADOTable &trips) {
    // The key is remembered before the refresh, because afterwards the table may stand on another
    // trip. While the trip is being edited nothing is refreshed, and the values entered so far are
    // used.
    const int trip = trips[u"X_I"].AsInteger();
    if (trips.Editing() || trips.IsEmpty())
        return;
    trips.CheckedRequery();
    // It is gone, or passes the host's filter no longer. A table that has heard of it before stands on none.
    if (trip == 0 || trips[u"X_I"].AsInteger() != trip)
        Lib::RaiseException(u"Delegacja została zmieniona lub usunięta przez innego użytkownika"_s);
}

} // namespace

void withTraveller(const std::function<void()> &setValues) {
    const RADOTable &trips = *JDM->DelegacjeT, &employments = *PDM->ZatrT;
    openWithMasters(*JDM->DelegacjeT);
    readAnew(*JDM->DelegacjeT);
    // Read only after the refresh, since another user may have given the trip a different
    // employment.
    const int employment = trips[u"X_I_HISTORII"].AsInteger();
    // Both tables are checked: the employment can be the right one while the employee table stands
    // on somebody else.
    const bool isThere = employments[u"X_I"].AsInteger() == employment &&
                         PDM->PracownikT[u"X_I"].AsInteger() == employments[u"X_IPracownik"].AsInteger();
    // A new trip gets its employment when it is stored, which a move would do.
    if (isThere || trips.IsEmpty() || trips.State() == TDataSetState::Insert)
        return setValues();
    // setValues runs inside atRecord, while the table stands on the wanted employment. If that
    // record can't be reached, the error stops the paper from being filled with another person's
    // data.
    if (!atRecord(*PDM->ZatrT, employment, setValues))
        Lib::RaiseException(u"Nie znaleziono zatrudnienia, którego dotyczy delegacja"_s);
}

Journeys journeysOfTrip() {
    const RADOTable &trips = *JDM->DelegacjeT;
    const TField &total = trips[u"SUMA_PRZEJAZDOW"];
    Journeys journeys{.isSettledByAttachment = trips[u"ZALACZNIK"].AsBoolean(),
                      .total = isHiddenFromUser(total) ? Money() : total.AsCurrency()};
    // The key comes last in the order, so legs that depart on the same day at the same time keep a
    // fixed sequence.
    for (const auto &leg : DetailRows::fromServer(*JDM->PozDelegacjeT, u"DATA_WYJAZDU, GODZ_WYJAZDU, X_I"_s,
                                                  trips[u"X_I"].AsInteger()))
        journeys.legs.push_back(journeyIn(leg));
    return journeys;
}

std::vector<BilledExpense> expensesOfTrip() {
    std::vector<BilledExpense> expenses;
    for (const auto &expense :
         DetailRows::fromServer(*JDM->WydDelegacjeT, u"X_I"_s, JDM->DelegacjeT[u"X_I"].AsInteger())) {
        const auto visible = visibleIn(expense, *JDM->WydDelegacjeT);
        // A key below 1 means złoty for an expense, whereas codeOfCurrency gives no code for such
        // a key. PLN therefore has to be filled in here.
        const bool isInZloty = expense[u"X_I_WALUTY"].toInt() < 1; // so it was priced
        expenses.push_back(
            {.kind = expense[u"RODZAJ"].toInt(),
             .cost = visible(u"KOSZT_WYDATKU").toMoney(),
             .nights = visible(u"IL_NOCLEGOW").toInt(),
             .price = visible(u"KWOTA_WYDATKU").toMoney(),
             .currency = isInZloty ? u"PLN"_s : codeOfCurrency(expense[u"X_I_WALUTY"], expense[u"WALUTA"]),
             .isAttached = expense[u"ZALACZNIK"].toBool()});
    }
    return expenses;
}

Variant valueOfCountry(QStringView column) {
    // SQL takes no parameter for a column's name, so it is written into the statement and must be
    // a column of KRAJEDOC. The country's key does go as a parameter.
    return valueByKey(u"SELECT [%1] FROM KRAJEDOC"_s.arg(column),
                      JDM->DelegacjeT[u"X_I_KRAJDOC"].AsInteger());
}

QString codeOfCurrency(const Variant &currency, const Variant &place) {
    // Both values are needed: key 0 with place 5 gives no code, and neither does key 3 with a null
    // place. Place 0 is looked up like any other, as only null counts as missing.
    return currency.toInt() < 1 || place.isNull() ? QString()
                                                  : tables::currencyCode(place.toInt()).toString();
}

QString currencyOfAdvance() {
    const RADOTable &trips = *JDM->DelegacjeT;
    return codeOfCurrency(trips[u"X_I_WALUTY_ZAL"].Value(), trips[u"WALUTA_ZAL_NUM"].Value());
}
