#include "documents/work_certificate/leave_figures.h"

// Not built yet: the tags stay empty.
void setLeaveFigures(BuiltInDocument &, const CertifiedWork &) {}
