#pragma once

#include "hr/trips/trip_prices.h"

#include <QStringView>

#include <span>

// From the counts and sums of a trip to the amount that is paid out or given back. Members are called like
// the columns of DELEGACJE; none means that the column is empty.
struct TripSettlement {
    using Amount = std::optional<Money>;

    // What it is reckoned from.
    Exchange country, advance;
    bool inForeignCurrency = false; // ROZLICZENIE
    Amount KWOTA_ZAL, ZALICZKA_KRAJ, DIETA_KRAJU, NOCLEG_KRAJU, SUMA_PRZEJAZDOW, NOCLEGI_RACH, INNE_WYD,
        DYSPOZYCJA_WAL;
    Amount IL_RYCZ_DOJAZD, STAWKA_RYCZ_DOJAZD, IL_RYCZ_DOJAZD_DWORZEC, IL_RYCZ_DOJAZD_KOM;
    Amount IL_DIETY, STAWKA_DIETY, IL_POTR_S, IL_POTR_O, IL_POTR_K;
    Amount IL_DIETY_ZAGR, IL_POTR_ZAGR_S, IL_POTR_ZAGR_O, IL_POTR_ZAGR_K, IL_POTR_ZAGR_I;
    Amount IL_NOCLEGI_RYCZ, STAWKA_NOCLEGU, IL_NOCLEGI_RYCZ_ZAGR, IL_NOCLEGI_RYCZ_SZPITAL;

    // What settle() makes of it.
    Amount ZALICZKA_ZAGR, ZALICZKA;
    Amount RYCZ_DOJAZD, KWOTA_RYCZ_DOJAZD_DWORZEC, RYCZ_DOJAZD_DWORZEC, KWOTA_RYCZ_DOJAZD_KOM,
        RYCZ_DOJAZD_KOM, RYCZ_DOJAZD_RAZEM, RAZEM_PRZEJAZDY;
    Amount DIETY, KWOTA_DIETY_ZAGR, DIETY_ZAGR, DIETY_RAZEM;
    Amount NOCLEGI_RYCZ, KWOTA_NOCLEGI_RYCZ_ZAGR, NOCLEGI_RYCZ_ZAGR, KWOTA_NOCLEGI_RYCZ_SZPITAL,
        NOCLEGI_RYCZ_SZPITAL, NOCLEGI_RYCZ_RAZEM;
    Amount OGOLEM, DO_ZAPLATY, KWOTA_ROZLICZENIA;

    void settle();

    struct Column {
        QStringView name;
        Amount TripSettlement::*amount;
    };
    static std::span<const Column> given(), settled();

private:
    void settleTransport();
    void settlePerDiems();
    void settleNights();
    Money amountToSettle() const;
};
