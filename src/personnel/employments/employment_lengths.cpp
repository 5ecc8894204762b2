#include "personnel/employments/employment_lengths.h"

#include "foundation/rounding.h"
#include "personnel/personnel_module.h"

namespace {

TOkres usualSeniority(TDateTime day, int employment, stazOps kind) {
    TOkresArray all;
    return PDM->StazNaDzien(employment, kind, 0, day, all, usualActivities, false);
}

} // namespace

int lengthInUnits(TOkres length, int What) {
    const int months = length.Year * 12 + length.Month;
    switch (What) {
    case 0:
        return length.Year;
    case 1:
        return months;
    case 2:
        return IDod(months * _SredniaIloscDniWMiesiacu + length.Day);
    default:
        return 0;
    }
}

int EmploymentLengths::GetAktZatr(int What, TDateTime Data) const {
    return lengthInUnits(usualSeniority(Data, ZatrT[u"X_I"].AsInteger(), stazStaz), What);
}

int EmploymentLengths::GetHistZatr(stazOps Staz, int What, TDateTime Data) const {
    return lengthInUnits(usualSeniority(Data, allEmployments, Staz), What);
}
