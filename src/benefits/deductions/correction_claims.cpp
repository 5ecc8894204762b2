#include "benefits/deductions/correction_claims.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"

CorrectionClaims CorrectionClaims::ofComputedPosition() {
    const TSourceData &computed = Compiler.Source;
    CorrectionClaims claims;
    if (!computed.Korekta2 || computed.IPozListy == computed.IPozListy2)
        return claims;
    claims.own = computed.IPozListy;
    claims.ownList = computed.ILista;
    claims.original = computed.IPozListy2;
    for (const CorrectedPosition &each : LDM->correctedBy(computed))
        claims.corrected.push_back(each.X_I);
    return claims;
}
