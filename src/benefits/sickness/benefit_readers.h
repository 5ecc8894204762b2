#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What the pay computation takes from the employment's benefit cards.
// Not built yet: no card counts, so each gives 0.
class BenefitReaders {
public:
    // No day of the month is left on which the employee could have worked.
    bool CheckMiesUrl(int /*Year*/, int /*Month*/) { return false; }
    int CheckL4Cont(int /*IPozListy*/, TDateTime /*Data*/) { return 0; }
    int GetL4Days(int /*IPozListy*/, int /*Year*/, int /*Month*/) { return 0; }
    double GetKwotaZasAll(int /*IdeListy*/, int /*IdePozListy*/, TDateTime /*DataListyDo*/) { return 0; }

    // For the position being computed: the days that reduce its pay, of them the unpaid ones and those of
    // maternity. DniP gets those under the first of two contracts.
    int GetCHZ(int /*IdeListy*/, int /*IdePozListy*/, TDateTime /*DataListyDo*/, int &DniP) {
        return DniP = 0;
    }
    int GetCHZNP(int /*IdeListy*/, int /*IdePozListy*/, TDateTime /*DataListyDo*/) { return 0; }
    int GetCHZMac(int /*IdeListy*/, int /*IdePozListy*/, TDateTime /*DataListyDo*/) { return 0; }
    // Days and gross amounts of a benefit kind (What), and what raises the net maternity benefit. They bind
    // the cards to the position.
    int GetDniZas(int /*IdeListy*/, int /*IdePozListy*/, int /*What*/, TDateTime /*DataListyDo*/) {
        return 0;
    }
    double GetKwotaZas(int /*IdeListy*/, int /*IdePozListy*/, int /*What*/, TDateTime /*DataListyDo*/) {
        return 0;
    }
    double GetKwotaWyrZasMac(int /*IdeListy*/, int /*IdePozListy*/, TDateTime /*DataListyDo*/) { return 0; }

    // A computation begins with Get, the post of its position stores with Put what it has claimed, and Clear
    // gives free what a position claims. Not built yet: nothing is claimed.
    void GetKartaToBufor() {}
    void PutBuforToKarta() {}
    void ClearKartaZasWypl(int /*IdePozListy*/) {}

    // Choose the benefit base of the card that is being edited. Not built yet: it keeps its base.
    void CheckLastPodstawa() {}
    void CountPodstawa() {}
};
