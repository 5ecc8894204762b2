#include "personnel/seniority/leave_seniority.h"

#include "worktime/leave/renewed_limits.h"

void LeaveSeniority::CheckLimUrl(bool, TDateTime changedFrom) {
    if (!UmPracaSerial_StazFlag)
        renewLimits(changedFrom);
}
