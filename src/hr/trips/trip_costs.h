#pragma once

#include "hr/trips/trip_prices.h"
#include "hr/trips_components.h"

// What legs and expenses cost, and the exchange rates of a trip. A rate that was entered by hand stays; all
// others follow the trip's mode (KURSY_WG).
class TripCosts : public virtual TripsComponents {
public:
    TripCosts();

    Money PobierzStawke(TDateTime dat, int srodek_lok) const; // of a private vehicle, for 100 km
    bool CzyPLN(int X_I_Waluty) const;                        // that currency is the złoty

    // What somebody is changing: the leg, the expense, the rates of the trip, the trip with all its rows.
    void PrzeliczPozDelegacji();
    void PrzeliczWydDelegacji();
    void PrzeliczDeleg(int kursy);
    void PrzeliczKursy();

    // Its legs and expenses follow the trip's country and rates. They are stored so only with the trip: a
    // country that was chosen by mistake would cut a bill for good, and the edit may be given up.
    void repriceDetails();
    void takeCurrencyOfCountry(); // those abroad that were entered before it was known
    void storePrices();
    Money costOf(const TDataSet &leg) const;
    struct CostOfExpense {
        Money cost, overLimit;
    };
    CostOfExpense costOfExpense(const TDataSet &expense) const;

    Exchange exchangeOfTrip() const, exchangeOfAdvance() const;

    bool disable_przelicz_deleg = false, disable_przelicz_kursy = false; // a new trip gets its defaults
    bool przelicza_kursy = false;

private:
    struct LegRow;
    struct ExpenseRow;

    double rateOn(TDateTime day, int currency, const QString &info) const;
    double rateFor(TDateTime ownDay, int currency, int kursy, const QString &info) const;
    int unitOf(int currency) const;
    void price(LegRow &leg, int kursy) const;
    void price(ExpenseRow &expense, int kursy) const;
    std::optional<Money> limitOfNight(const ExpenseRow &expense) const;
    template <typename Row>
    void priceEdited(RADOTable &table, bool &isPricing);
    template <typename Row>
    Row repriced(const TDataSet &stored) const;
    template <typename Row>
    void storePrices(RADOTable &table) const;

    bool przelicza_poz = false, przelicza_wyd = false, przelicza_del = false;
};
