#include "payroll/system_fields/leave/months_of_employee.h"

#include "payroll/system_fields/kept_for_each.h"
#include "worktime/worktime_module.h"

namespace {

template <int (*read)(int, int, int)>
int keptForMonth(int employee, CardMonth month) {
    static KeptForEach<std::pair<int, CardMonth>, int> kept;
    return kept.get({employee, month}, [&] { return read(employee, month.year, month.month); });
}

} // namespace

int minutesWorked(int employee, CardMonth month) {
    return keptForMonth<TdtmTabele::GetGodzPrac>(employee, month);
}

int daysWorked(int employee, CardMonth month) {
    return keptForMonth<TdtmTabele::GetDniPrac>(employee, month);
}

int daysEmployed(int employee, CardMonth month) {
    return keptForMonth<TdtmTabele::GetDniZatr>(employee, month);
}
