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
    static constexpr int leaveAndSickPay[] = {TWynagUrlWyp,       TWynagUrlOkol,     TWynagUrlOpDziec,
                                              TWynagUrlNieobPlat, TWynagUrlDod,      TEkwiwUrl,
                                              TWynagCzasChor,     TWynagCzasChorZUS, TWynagCzasChorZakl,
                                              TWynagUrlSzkol,     TEkwiwUrlDod,      TSwiadczUrlop};
    static constexpr int paidOnce[] = {
        TDodWyr,       TDoplPodatUbRok, TNadplPodatUbRok, TKZPRata,       TPozMieszk,    TKomornik,
        TInnePoz,      TIloscZasRodz,   TNaMalzonka,      TZasRodz,       TIloscZasPiel, TZasPiel,
        TZasWych,      TZasPorod,       TZasPogrz,        TPotracenie1,   TPotracenie2,  TPotracenie3,
        TPotracenie4,  TPotracenie5,    TEkwiwZaOdziez,   TEkwiwZaPranie, TRyczalt1,     TRyczalt2,
        TRyczalt3,     TRyczalt4,       TRyczalt5,        TDRUrodz,       TDRSamWych,    TDRKsztNiep,
        TDRRozpSzk,    TDRSzkPozaMsc,   TPotracenie6,     TPotracenie7,   TPotracenie8,  TPotracenie9,
        TPotracenie10, TKZPWklad,       TMieszkWklad,     TInneWklad};
    static constexpr int benefitDays[] = {
        TDnZas,      TDnWynagChorZakl, TDnWynagChorZaklWyp, TDnZasChorZUS, TDnZasChorZUSWyp,
        TDnSwiadReh, TDnSwiadRehWyp,   TDnZasOpDziec,       TDnZasOpInne,  TDnZasMac};

    const auto isIn = [field](const auto &group) { return std::ranges::count(group, field) > 0; };
    if (isIn(leaveTime))
        return OnCorrection::whole;
    if (isIn(leaveAndSickPay))
        return OnCorrection::difference;
    if (isIn(paidOnce))
        return OnCorrection::nothing;
    return isIn(benefitDays) ? OnCorrection::sum : OnCorrection::asUsual;
}
