#include "personnel/civil_contracts/own_employee.h"

#include "foundation/dates/calendar_dates.h"

bool isEmployedOn(const ContractSpan &employed, TDateTime day) {
    return employed.from != 0 && employed.from <= day && (employed.to == 0 || employed.to >= day);
}

bool OwnEmployee::in(TDateTime from, TDateTime to) const {
    if (work.from == 0 || from <= work.from || isNoted != isEmployedOn(employed, work.from))
        return isNoted;
    const TDateTime last = work.to != 0 ? std::min(work.to, to) : to;
    return employed.from != 0 && CommonPeriods(employed.from, employed.to, from, last);
}
