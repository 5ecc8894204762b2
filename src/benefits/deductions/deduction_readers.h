#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What garnishments may be taken from: the position, and the employee's other pay lists of the period.
struct GarnishedPay {
    Money KwotaNetto, KwotaNettoWOkresie;          // the net pay of the position, and of the others
    Money PotrKwotaWOkresie, PotrKwotaWOkresieZUS; // taken on the others, and of it from benefits
    Money Zas, ZasWOkresie;                        // the benefits in them, gross
    Money ZasNettoRazem;                           // the net of both
    int DnZas = 0;                                 // the position's days of benefit
};

// What the pay computation takes from loans, garnishments and savings.
// Not built yet: no entry counts, so each gives 0.
class DeductionReaders {
public:
    // How many entries the employee has. Without one nobody need ask for amounts.
    int LicznikBufPotrc = 0, LicznikBufKomor = 0, LicznikBufWklad = 0;

    // What the position takes for the entries of a kind. The entries note it.
    // MaxKwota: what is left of the pay for this kind. PotrKwotaWOkresie: taken on other lists of the period.
    double GetRata(int /*Rodzaj*/, int /*IL*/, int /*IPozL*/, Money /*KwotaNetto*/, Money /*MaxKwota*/,
                   Money /*PotrKwotaWOkresie*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/) {
        return 0;
    }
    // Leaves the part that it takes from benefits in the field TKomornikGlobZUS.
    double GetKomor(int /*IL*/, int /*IPozL*/, const GarnishedPay & /*pay*/, TDateTime /*DataOd*/,
                    TDateTime /*DataDo*/) {
        return 0;
    }
    // _Kwota replaces the standing contribution when SetWklad is set.
    double GetWklad(int /*Rodzaj*/, int /*IL*/, int /*IPozL*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/,
                    TDateTime /*DataW*/, Money /*_Kwota*/, bool /*SetWklad*/) {
        return 0;
    }
    // Another list of the period has taken the contribution: the position pays nothing.
    void ZerujWklad(int /*Rodzaj*/, int /*IL*/, int /*IPozL*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/,
                    TDateTime /*DataW*/) {}

    Money GetSaldo(int /*Rodzaj*/, int /*IPozListy*/, TDateTime /*DataW*/) { return {}; }
    Money GetKomornik(int /*Id*/) { return {}; }
    Money GetSaldoZ(int /*Rodzaj*/, int /*IPozListy*/, TDateTime /*DataDo*/) { return {}; }
    double _GetWklad(int /*Rodzaj*/, int /*IL*/, int /*IPozL*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/) {
        return 0;
    }
    double GetWkladZ(int /*Rodzaj*/, int /*IL*/, int /*IPozL*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/,
                     int /*_Rodzaj*/) {
        return 0;
    }

    // See BenefitBuffer; instalments, garnishments and savings.
    void GetPotrcToBufor() {}
    void PutBuforToPotrc() {}
    void ClearRata(int /*IPozL*/) {}
    void GetKomorToBufor() {}
    void PutBuforToKomor() {}
    void ClearKomor(int /*IPozL*/) {}
    void GetWkladToBufor() {}
    void PutBuforToWklad() {}
    void ClearWklad(int /*IPozL*/) {}
};
