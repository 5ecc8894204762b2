#pragma once

#include "platform/system/money.h"

#include <optional>

// What one leg or expense of a trip costs in złoty.

Money toWholeGrosze(double amount);

inline constexpr int foreignTrip = 1; // PODROZ

enum RateMode { // KURSY_WG: the day of the rates abroad
    byOwnDays = 0,
    byDayOfBill = 1,
    byDayOfBillExceptAdvance = 2,
    byAdvance = 3,
};

enum MeansOfTransport { // SRODEK_LOK
    companyVehicle = 0,
    carUpTo900ccm = 1,
    carOver900ccm = 2,
    motorcycle = 3,
    moped = 4,
    train = 5,
    otherPublicMeans = 8,
    carOfUnknownEngine = 9,
};
enum TransportKind { byCompanyVehicle = 0, byPrivateVehicle = 1, byPublicMeans = 2, byMixedMeans = 3 };

constexpr bool hasTicket(int means) { return means >= train && means <= otherPublicMeans; }

// To how many units of a currency its rates refer. nazwa_num is its place in the list of codes.
int MnoznikWaluty(int nazwa_num);

// How many złoty a currency is worth.
struct Exchange {
    double rate = 1;
    int unit = 1;

    Money toZloty(Money amount) const; // to the grosz
};

inline constexpr int kilometresOfRate = 100;
struct LegCost {
    int SRODEK_LOK = companyVehicle;
    bool ROZL = true;   // else the leg costs nothing
    Money STAWKA_ZA_KM; // for kilometresOfRate
    Money ILOSC_KM, KWOTA_BILETU, KOSZTY_PRZEJAZDU;
    friend bool operator==(const LegCost &, const LegCost &) = default;
};
void priceLeg(LegCost &leg, const Exchange &exchange);

enum ExpenseKind { // RODZAJ
    domesticAccommodation = 0,
    otherDomesticExpense = 1,
    foreignAccommodation = 2,
    otherForeignExpense = 3,
};
constexpr bool isAccommodation(int kind) {
    return kind == domesticAccommodation || kind == foreignAccommodation;
}
constexpr bool isForeignExpense(int kind) {
    return kind == foreignAccommodation || kind == otherForeignExpense;
}

struct ExpenseCost {
    int RODZAJ = otherDomesticExpense;
    bool ROZL = true;
    int IL_NOCLEGOW = 0;
    Money KWOTA_WYDATKU, KWOTA_PONAD_LIMIT; // in the expense's currency
    Money KOSZT_WYDATKU, PONAD_LIMIT;       // in złoty
    friend bool operator==(const ExpenseCost &, const ExpenseCost &) = default;
};
// A bill for accommodation may have a limit for each night. What is over it is cut off, or with keepsExcess
// stays and is told apart.
void priceExpense(ExpenseCost &expense, const Exchange &exchange, std::optional<Money> limitOfNight,
                  bool keepsExcess);
