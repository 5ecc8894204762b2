#pragma once

#include "benefits/benefit_components.h"

struct TPozAkord {
    int X_I = 0, RODZAJ = 0;
    Money ILOSC, STAWKA, KWOTA;
    int I_POZL = 0, I_L = 0;
    bool claimedAnew = false; // so to be written back
};

// An entry of piecework while a position of a pay list may claim its positions.
struct TAkordBufor {
    int I = 0;
    TDateTime _OD = 0, _DO = 0;
    Money KWOTA;
    std::vector<TPozAkord> POZ;
};

// Piecework on its way to a pay list; see BenefitBuffer.
class PieceworkBuffer : public virtual BenefitsComponents {
public:
    void GetAkordToBufor(); // what is to be paid, and what the position has paid before
    static std::vector<TAkordBufor> pieceworkPaidBy(int position);

    // The amount and the quantity that the position takes of a kind (What, 0 for all). The entries note it.
    Money GetAkord(TDateTime OkresOd, TDateTime OkresDo, int IPozListy, int IListy, int What);
    Money GetIlAkord(TDateTime OkresOd, TDateTime OkresDo, int IPozListy, int IListy, int What);

    void PutBuforToAkord();
    void ClearAkord(int IPozL);

    std::vector<TAkordBufor> arrAkordBufor;

private:
    Money take(Money TPozAkord::*what, TDateTime until, int position, int list, int kind);
};
