#include "payroll/interpreter/correction_groups.h"

#include "payroll/system_fields/field_lists.h"

#include <algorithm>

OnCorrection onCorrection(int field) {
    using namespace SysField;
    static constexpr int leaveTime[] = {
        TDnUrlWyp,         TDnUrlOkol,         TDnUrlOpDziec,    TDnUrlNieobPlat,
        TDnUrlDod,         TDnEkwiwUrl,        TDnUrlSzkol,      TDnEkwiwUrlDod,
        T_DnUrlWyp,        T_DnUrlOkol,        T_DnUrlOpDziec,   T_DnUrlNieobPlat,
        TDnUrlNieobPPracy, T_DnUrlNieobPPracy, TDnUrlNieobEkwiw, T_DnUrlNieobEkwiw};
    // Computed for the whole month again.
    static constexpr int amountsOfMonth[] = {
        TWynagUrlWyp,        TWynagUrlOkol,      TWynagUrlOpDziec, TWynagUrlNieobPlat,
        TWynagUrlDod,        TWynagUrlSzkol,     TWynagUrlRehabil, TWynagUrlNieobPPracy,
        TWynagUrlNieobEkwiw, TEkwiwUrl,          TEkwiwUrlDod,     TWynagCzasChor,
        TWynagCzasChorZUS,   TWynagCzasChorZakl, TSwiadczUrlop,    TWynagrUczniow,
        TWynagrPraktAbs,     TRyczaltSamoch,     TFilar3};
    static constexpr int paidOnce[] = {TDodWyr,     TDoplPodatUbRok, TNadplPodatUbRok, TIloscZasRodz,
                                       TNaMalzonka, TZasRodz,        TIloscZasPiel,    TZasPiel,
                                       TZasWych,    TZasPorod,       TZasPogrz,        TDRUrodz,
                                       TDRSamWych,  TDRKsztNiep,     TDRRozpSzk,       TDRSzkPozaMsc};
    static constexpr int benefitDays[] = {
        TDnZas,      TDnWynagChorZakl, TDnWynagChorZaklWyp, TDnZasChorZUS, TDnZasChorZUSWyp,
        TDnSwiadReh, TDnSwiadRehWyp,   TDnZasOpDziec,       TDnZasOpInne,  TDnZasMac};

    const auto isIn = [field](const auto &group) { return std::ranges::count(group, field) > 0; };
    if (isIn(leaveTime))
        return OnCorrection::whole;
    if (isIn(amountsOfMonth))
        return OnCorrection::difference;
    if (isIn(paidOnce) || isIn(fieldLists::flatSums) || isIn(fieldLists::deductionsByKind) ||
        isIn(fieldLists::savingsByKind))
        return OnCorrection::nothing;
    return isIn(benefitDays) ? OnCorrection::sum : OnCorrection::asUsual;
}
