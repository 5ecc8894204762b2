#pragma once

#include "foundation/main_var.h"
#include "worktime/work_context.h"

// Whether the card notes as given back what its approved requests for time off take of the overtime.
inline bool notesTimeOffFromRequests() {
    return MainVar::mainUwzglednijWnioski && worktime::hasOption(u"KPW");
}
