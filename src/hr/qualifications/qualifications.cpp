#include "hr/qualifications/qualifications.h"

Qualifications::Qualifications() {}
