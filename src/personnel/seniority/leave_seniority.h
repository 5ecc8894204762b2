#pragma once

#include "personnel/personnel_components.h"

// Leave limits follow by themselves from what is posted (what_follows.h). Desktop programs that change
// contracts or the history by statements call the first of these before, and the second afterwards. Hist: the
// current row of HistoriaT is the one that changes.
class LeaveSeniority : public virtual PersonnelComponents {
public:
    void GetPrevStaz(bool) {} // nothing needs to be noted: limits are held against what they should be
    void CheckLimUrl(bool Hist, TDateTime changedFrom = 0); // 0: of all years that still count

    bool UmPracaSerial_StazFlag = false; // contracts are changed in bulk: no limit is checked
};
