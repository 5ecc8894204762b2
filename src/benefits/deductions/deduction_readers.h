#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What the pay computation takes from loans, garnishments and savings.
// Not built yet: no entry counts, so each gives 0.
class DeductionReaders {
public:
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
