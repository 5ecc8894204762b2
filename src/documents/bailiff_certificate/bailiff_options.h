#pragma once

#include "documents/earnings_certificate/counted_lists.h"

// What a host chooses for a bailiff's certificate.
struct BailiffOptions {
    // Layouts of the earnings; any other value shows the last month that was paid.
    static constexpr int oneSum = 0, monthByMonth = 1;

    bool mainZaswZPotracenia = false; // the case is a deduction, else a bailiff's order
    int mainZaswMiesOd = 0, mainZaswRokOd = 0, mainZaswMiesDo = 0, mainZaswRokDo = 0;
    int mainZaswWgOkresu = CountedLists::byPayment;
    QString mainZaswRejestrOd, mainZaswRejestrDo; // of pay lists, by name; empty for no bound
    bool mainZaswZaznaczoneListy = false;
    int mainZaswTabelka = oneSum;
    bool mainZaswDrukujCel = false;
    QString mainZaswCel, mainZaswUwagi;
    QString mainZaswDzienWyplaty; // of each month
    QString mainZaswZaMiesiace;   // for which deductions will be made

    CountedLists lists() const;
    bool showsWholePeriod() const; // else only the last month
};

// Throws for lists that can't be counted, as those of a period that was never chosen.
BailiffOptions bailiffOptions();
