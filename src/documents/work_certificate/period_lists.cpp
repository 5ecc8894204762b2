#include "documents/work_certificate/period_lists.h"

// Not built yet: the tags stay empty.
void setPeriodLists(BuiltInDocument &, const CertifiedWork &) {}
