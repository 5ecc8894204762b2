#include "editions/dadeve10/shell.h"
#include "interface/r_api_registrations.h"

#include <cstring>

static_assert(sizeof(TWynikOLGapi) == 3073 && offsetof(TWynikOLGapi, LDW) == 2796);

namespace {

// Gives the highest index. By bytes, as the record is packed.
template <typename Entry, typename Value = std::identity>
int32_t flattenList(void *place, const std::vector<Entry> &list, Value value = {}) {
    const size_t count = std::min<size_t>(list.size(), sizeof(TWynikOLGapi::LDW) / sizeof(double));
    for (size_t i = 0; i < count; ++i) {
        const auto entry = std::invoke(value, list[i]);
        std::memcpy(static_cast<char *>(place) + i * sizeof entry, &entry, sizeof entry);
    }
    return int32_t(count) - 1;
}

int32_t flattenDays(void *dates, void *minutes, const std::vector<TOLGDay> &days) {
    flattenList(dates, days, &TOLGDay::ADate);
    return flattenList(minutes, days, &TOLGDay::G);
}

void flattenNorm(TWynikOLGapi &flat, const TWynikOLG &norm) {
    flat.LGodz = norm.LGodz;
    flat.LDni = norm.LDni;
    flat.SLGodz = norm.SLGodz;
    flat.LNGodz = norm.LNGodz;
    flat.SLNGodz = norm.SLNGodz;
    flat.NormaCzPracy = norm.NormaCzPracy;
    flat.NCzPDni = norm.NCzPDni;
    flat.lenDniPDN = flattenList(flat.DniPDN, norm.DniPDN);
    flat.lenNiedzP = flattenList(flat.NiedzP, norm.NiedzP);
    flat.lenLNOddN = flattenDays(flat.LNOddNd, flat.LNOddNg, norm.LNOddN);
    flat.lenLNOddS = flattenDays(flat.LNOddSd, flat.LNOddSg, norm.LNOddS);
    flat.lenLNOddW = flattenDays(flat.LNOddWd, flat.LNOddWg, norm.LNOddW);
    flat.lenPrzDob = flattenDays(flat.PrzDobd, flat.PrzDobg, norm.PrzDob);
    flat.lenPrzTyg = flattenDays(flat.PrzTygd, flat.PrzTygg, norm.PrzTyg);
    flat.lenDobaPrac = flattenDays(flat.DobaPracd, flat.DobaPracg, norm.DobaPrac);
    flat.lenLDW = flattenList(flat.LDW, norm.LDW);
    flat.DataOd = norm.DataOd;
    flat.DataDo = norm.DataDo;
    flat.Nadgodz150 = norm.Nadgodz150;
    flat.LowPrzTyg = norm.LowPrzTyg;
    flat.KodBledu = norm.KodBledu;
    flat.KoniecOkresu = norm.KoniecOkresu;
}

} // namespace

void GetECP(int32_t Day) { shell(RApi::GetECP, Day); }
void GetHCPKal(int32_t Day) { shell(RApi::GetHCPKal, Day); }
void AnalyzeECP(int32_t Day) { shell(RApi::AnalyzeECP, Day); }
void LiczNadgodziny(void) { shell(RApi::LiczNadgodziny); }
dadeve_flag AnalyzeECPLN(int32_t Day) { return shell(RApi::AnalyzeECPLN, Day); }

void GetGodzKP(int32_t Year, int32_t Month, int32_t IdePozListy, dadeve_flag Force, double *G50,
               double *G100) {
    shell(RApi::GetGodzKP, Year, Month, IdePozListy, Force, G50, G100);
}

void OblLimituGodz(dadeve_flag check, int32_t GrafikIdx, dadeve_flag AOdprac, dadeve_flag OneMonth,
                   TWynikOLGapi *wynikOLGP) {
    if (const auto norm = shell(RApi::OblLimituGodz, check, GrafikIdx, AOdprac, OneMonth); norm && wynikOLGP)
        flattenNorm(*wynikOLGP, *norm);
}

void FillGlobalECP(int32_t, int32_t Year, int32_t Month, int32_t Od, int32_t Do, int32_t, int32_t, int32_t,
                   int32_t, int32_t, int32_t, int32_t X_IKalendarz) {
    shell(RApi::FillGlobalECP, Year, Month, Od, Do, X_IKalendarz);
}

void FillKartaPracy(int32_t Rok, int32_t Mc, int32_t, int32_t, int32_t, int32_t, int32_t, int32_t, int32_t) {
    shell(RApi::FillKartaPracy, Rok, Mc);
}

void FillFromPlan(int32_t Rok, int32_t Mc, int32_t, int32_t) { shell(RApi::FillFromPlan, Rok, Mc); }
