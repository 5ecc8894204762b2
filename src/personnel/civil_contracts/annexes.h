#pragma once

#include "personnel/detail_rows.h"

// The days on which a mandate's own terms apply. An annex to one that is paid by hours brings other terms
// from its day on, and what was worked before is paid by the old ones. An annex to one that is paid by amount
// takes over its instalments, and so replaces it from the start.
struct TermsInForce {
    TDateTime from = 0, to = 0; // 0: without end
    bool endWithAnnex = false;

    bool applyWithin(TDateTime first, TDateTime last) const;
};
TermsInForce termsInForce(const DetailRows &mandates, const DetailRows::Row &mandate);
