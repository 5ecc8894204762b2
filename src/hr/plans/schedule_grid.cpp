#include "hr/plans/schedule_grid.h"

#include "foundation/main_var.h"
#include "hr/plans/schedule_records.h"
#include "platform/system/finally.h"

using namespace Qt::StringLiterals;

ScheduleGrid::ScheduleGrid() = default;
ScheduleGrid::~ScheduleGrid() = default;

void ScheduleGrid::assignPattern(TPracownik &employee, int day, int pattern) {
    const int shift = pattern >= 0 ? Harmonogramy.at(size_t(pattern)).ID : 0;
    employee.Harmonogram[day] = pattern;
    if (!GrafikPTempT->Active() ||
        !GrafikPTempT->Locate(u"X_I_Pracownik;X_I_Zatr;Rok;Mc;Dzien"_s,
                              Variant::Array{employee.ID, employee.IZatr, RokKarty, MiesiacKarty, day}))
        return;
    MainVar::mainLastError.clear();
    GrafikPTempT->Edit();
    const Finally leaveNoEdit([this] { GrafikPTempT->Cancel(); });
    GrafikPTempT[u"X_I_HCP"].SetAsInteger(shift);
    GrafikPTempT->Post();
}
