#include "interface/r_api_employments.h"

#include "hr/administration_module.h"
#include "interface/api_guard.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

namespace RApi {

bool GetZatrIndParams(const QString &Nazwa) {
    return guarded(false, InExport{u"GetZatrIndParams", {}, Nazwa}, [&] {
        existing(DM);
        existing(BDM);
        return existing(PDM).GetZatrIndParams(Nazwa);
    });
}

void SetDontValidateZatr(bool Value) {
    guarded(InExport{u"SetDontValidateZatr"}, [&] { existing(PDM).DontValidateZatr = Value; });
}

// What it refuses with is meant for the user: the host gets it as it is.
bool UmPracaBeforeInsert(int Kind) {
    return guarded(false, reasonLeftByRule, [&] {
        existing(DM);
        existing(PDM).UmPracaBeforeInsert(Kind);
        return true;
    });
}

void PrepareUmowa(int TypUmowy) {
    guarded(InExport{u"PrepareUmowa"}, [&] {
        existing(DM);
        existing(PDM).PrepareUmowa(TypUmowy);
    });
}

} // namespace RApi
