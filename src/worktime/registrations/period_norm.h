#pragma once

#include "platform/system/date_time.h"

#include <vector>

struct TOLGDay {
    TDateTime ADate = 0, ZDate = 0;
    int G = 0; // minutes
};

// The norm of a settlement period against what was worked in it. Times are minutes.
struct TWynikOLG {
    int LGodz = 0, LDni = 0, SLGodz = 0, LNGodz = 0, SLNGodz = 0;
    double NormaCzPracy = 0;
    int NCzPDni = 0;
    std::vector<double> DniPDN, NiedzP;
    std::vector<TOLGDay> LNOddN, LNOddS, LNOddW, PrzDob, PrzTyg, DobaPrac;
    std::vector<double> LDW;
    TDateTime DataOd = 0, DataDo = 0;
    int Nadgodz150 = 0, LowPrzTyg = 0, KodBledu = 0;
    bool KoniecOkresu = false;
};
