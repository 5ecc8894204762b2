#include "personnel/seniority/leave_seniority.h"

#include "worktime/leave/renewed_limits.h"

// Nothing needs to be noted: limits are held against what they should be.
void LeaveSeniority::GetPrevStaz(bool) {}

void LeaveSeniority::CheckLimUrl(bool, TDateTime changedFrom) {
    if (!UmPracaSerial_StazFlag)
        renewLimits(changedFrom);
}
