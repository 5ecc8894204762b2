/*
 * Decides by the Cudzoziemiec code, once it is certain that the personal data may be seen.
 */
#include "documents/values/identity_document.h"

#include "documents/values/personal_data.h"
#include "personnel/personnel_module.h"

bool hasIdentityCard() {
    requirePersonalData();
    constexpr int notForeigner = 0, poleAbroad = 3; // Cudzoziemiec
    const int state = PDM->PracDaneT[u"Cudzoziemiec"].AsInteger();
    return state == notForeigner || state == poleAbroad;
}
