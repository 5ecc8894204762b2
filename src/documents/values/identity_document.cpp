#include "documents/values/identity_document.h"

#include "personnel/personnel_module.h"

bool hasIdentityCard() {
    constexpr int notForeigner = 0, poleAbroad = 3; // Cudzoziemiec
    const int state = PDM->PracDaneT[u"Cudzoziemiec"].AsInteger();
    return state == notForeigner || state == poleAbroad;
}
