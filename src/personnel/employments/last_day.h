#pragma once

#include "platform/system/date_time.h"

// What lies behind the end of an employment is no longer the firm's. The end is read from the server, as
// somebody else may have entered it; MAX_DATE while the employment goes on.

TDateTime lastDayOfEmployment(int employment);

// That of its benefits: a mandate beside it counts too. Whoever has only mandates may be ill into the next
// one.
TDateTime lastDayOfBenefits(int employment);
