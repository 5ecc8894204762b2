/*
 * Checks that the personal data of the employee on whom PracownikT stands can be seen.
 */
#include "documents/values/personal_data.h"

#include "documents/engine/counted_rows.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

void requirePersonalData() {
    requireVisible(*PDM->PracDaneT, u"[X_IPracownik]=:Employee"_s,
                   {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}});
}
