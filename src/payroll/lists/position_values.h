#pragma once

#include "platform/system/money.h"

// The values that a computed position has stored, by the slots of its list. A slot without a row is all
// zeros.

struct pozlistWartoscSys {
    int I = 0; // the system field
    Money ww;
    quint8 korekta = 0;
};

struct pozlistWartoscSkl {
    int I = 0; // the component
    Money nom, ww, wz;
    quint8 korekta = 0;
    double wsp = 0;
};

// Not built yet: the value of system slot Ip of that position; zeros.
inline void pzlstGetSys(int /*IPoz*/, int /*Ip*/, pozlistWartoscSys &WartoscSys) { WartoscSys = {}; }
// Not built yet: the same for a component slot.
inline void pzlstGetSkl(int /*IPoz*/, int /*Ip*/, pozlistWartoscSkl &WartoscSkl) { WartoscSkl = {}; }
