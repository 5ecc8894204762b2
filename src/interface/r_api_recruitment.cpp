#include "interface/r_api_recruitment.h"

#include "interface/api_guard.h"
#include "personnel/personnel_module.h"

void RApi::PrepareRekrutDetails(bool prepare) {
    guarded(InExport{u"PrepareRekrutDetails"}, [&] { existing(PDM).linkPersonalRowsToCandidates(prepare); });
}
