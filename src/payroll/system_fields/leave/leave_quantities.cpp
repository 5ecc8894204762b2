#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/leave/leave_kinds.h"
#include "payroll/system_fields/system_field.h"
#include "worktime/worktime_module.h"

// Hours and days of leave that the position settles. Each question claims the leave for it, so no other
// position pays the same.

namespace {

template <auto count>
double settled(const TSourceData &source, const TPrzodek &field) {
    return settledOf(leaveOfField(field.i_pola).kind, [&](LeaveKind kind) -> double {
        return (dtmTabele->*count)(source.ILista, source.IPozListy2, kind, source.DataDo);
    });
}

double hoursOfSettledLeave(TCompiler &compiler, const TPrzodek &field, double) {
    return settled<&TdtmTabele::GetGodzUrl>(compiler.Source, field);
}
double daysOfSettledLeave(TCompiler &compiler, const TPrzodek &field, double) {
    return settled<&TdtmTabele::GetDniUrl>(compiler.Source, field);
}

const struct LeaveQuantityRules {
    LeaveQuantityRules() {
        for (const SettledLeave &leave : settledLeave)
            FieldRules{{leave.hours, hoursOfSettledLeave}, {leave.days, daysOfSettledLeave}};
    }
} leaveQuantityRules;

} // namespace
