#pragma once

#include "platform/system/money.h"

#include <vector>

// The values that a computed position has stored, by the slots of its list. A slot without a row is all
// zeros; so is everything of a position without a key, which takes no value either.

struct pozlistWartoscSys {
    int I = 0; // the system field
    Money ww;
    quint8 korekta = 0;
    friend bool operator==(const pozlistWartoscSys &, const pozlistWartoscSys &) = default;
};

struct pozlistWartoscSkl {
    int I = 0; // the component
    Money nom, ww, wz;
    quint8 korekta = 0;
    double wsp = 0;
    friend bool operator==(const pozlistWartoscSkl &, const pozlistWartoscSkl &) = default;
};

// Of the slot, or of the first one that holds the field or the component. The rows of the position asked for
// last are kept, so ask all of one before the next.
void pzlstGetSys(int IPoz, int Ip, pozlistWartoscSys &WartoscSys);
void pzlstGetSysI(int IPoz, int ISys, pozlistWartoscSys &WartoscSys);
void pzlstGetSkl(int IPoz, int Ip, pozlistWartoscSkl &WartoscSkl);
void pzlstGetSklI(int IPoz, int ISkl, pozlistWartoscSkl &WartoscSkl);

void pzlstSetSys(int IPoz, int Ip, const pozlistWartoscSys &WartoscSys);
void pzlstSetSkl(int IPoz, int Ip, const pozlistWartoscSkl &WartoscSkl);

template <typename Value>
struct SlotValue {
    int slot = 0;
    Value value;
};
// Several slots at the price of one.
void storePositionValues(int IPoz, const std::vector<SlotValue<pozlistWartoscSkl>> &components,
                         const std::vector<SlotValue<pozlistWartoscSys>> &fields);

// The slots whose system field has a stored value.
std::vector<int> storedFieldSlots(int IPoz);

// The next read asks the server again: other programs, or a statement, may have changed the rows.
void forgetPositionValues();
