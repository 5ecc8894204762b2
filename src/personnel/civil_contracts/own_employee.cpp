#include "personnel/civil_contracts/own_employee.h"

#include <algorithm>

bool OwnEmployee::in(TDateTime from, TDateTime to, DaysEmployed &employed) const {
    if (work.from == 0 || from <= work.from || isNoted != employed.include(work.from))
        return isNoted;
    return employed.anyIn(from, work.to != 0 ? std::min(work.to, to) : to);
}
