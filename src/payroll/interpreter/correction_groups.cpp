#include "payroll/interpreter/correction_groups.h"

#include "payroll/system_fields/field_ids.h"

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
    static constexpr int paidOnce[] = {
        TDodWyr,        TDoplPodatUbRok, TNadplPodatUbRok, TKZPRata,      TPozMieszk,    TKomornik,
        TInnePoz,       TIloscZasRodz,   TNaMalzonka,      TZasRodz,      TIloscZasPiel, TZasPiel,
        TZasWych,       TZasPorod,       TZasPogrz,        TPotracenie1,  TPotracenie2,  TPotracenie3,
        TPotracenie4,   TPotracenie5,    TPotracenie6,     TPotracenie7,  TPotracenie8,  TPotracenie9,
        TPotracenie10,  TPotracenie11,   TPotracenie12,    TPotracenie13, TPotracenie14, TPotracenie15,
        TEkwiwZaOdziez, TEkwiwZaPranie,  TRyczalt1,        TRyczalt2,     TRyczalt3,     TRyczalt4,
        TRyczalt5,      TDRUrodz,        TDRSamWych,       TDRKsztNiep,   TDRRozpSzk,    TDRSzkPozaMsc,
        TKZPWklad,      TMieszkWklad,    TInneWklad};
    static constexpr int benefitDays[] = {
        TDnZas,      TDnWynagChorZakl, TDnWynagChorZaklWyp, TDnZasChorZUS, TDnZasChorZUSWyp,
        TDnSwiadReh, TDnSwiadRehWyp,   TDnZasOpDziec,       TDnZasOpInne,  TDnZasMac};

    const auto isIn = [field](const auto &group) { return std::ranges::count(group, field) > 0; };
    if (isIn(leaveTime))
        return OnCorrection::whole;
    if (isIn(amountsOfMonth))
        return OnCorrection::difference;
    if (isIn(paidOnce))
        return OnCorrection::nothing;
    return isIn(benefitDays) ? OnCorrection::sum : OnCorrection::asUsual;
}
