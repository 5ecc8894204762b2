#pragma once

#include <QString>

class TDataSet;

// A month; 0 where a list has no date yet.
struct ListMonth {
    int year = 0, month = 0;
    friend bool operator==(const ListMonth &, const ListMonth &) = default;
};

// How a register numbers its pay lists: a row of Rejestr, as it is stored.
struct ListRegister {
    enum NumberedBy { card, wagePeriod, payment }; // Rodzaj

    int X_I = 0, X_J = 0;
    QString Uklad_numeru;
    int Pierwszy = 0, W_roku = 0; // the first number, for a firm that begins to use the program in that year
    int Rodzaj = card;
    bool Mies = false; // the numbers start again each month

    static ListRegister ofRow(const TDataSet &row);

    bool numbersLists() const { return Rodzaj >= card && Rodzaj <= payment; }
    ListMonth monthOf(const TDataSet &list) const; // under which it numbers the list
    QString layoutFor(const TDataSet &list) const; // with year and month in it
    int firstNumberIn(int year) const { return year == W_roku ? Pierwszy : 1; }
};
