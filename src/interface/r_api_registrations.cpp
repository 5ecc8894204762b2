#include "interface/r_api_registrations.h"

#include "hr/administration_module.h"
#include "hr/plans/schedule_records.h"
#include "interface/card_access.h"

using namespace Qt::StringLiterals;

namespace RApi {

namespace {

TWynikOLG normOfPlannedEmployee(int index, bool check, bool oneMonth) {
    workTime();
    if (index < 0 || index >= std::ssize(BDM->Pracownik))
        throw Exception(u"Brak pracownika w grafiku"_s);
    if (check)
        BDM->Check(index, oneMonth);
    return BDM->Pracownik[size_t(index)].Wynik;
}

} // namespace

void GetECP(int Day) {
    guarded(InExport{u"GetECP", Day}, [&] { workTimeOfEmployment().GetECP(Day); });
}

void GetHCPKal(int Day) {
    guarded(InExport{u"GetHCPKal", Day}, [&] { workTimeOfEmployment()._GetHCPKal(Day); });
}

void AnalyzeECP(int Day) {
    guarded(InExport{u"AnalyzeECP", Day}, [&] { workTimeOfEmployment().AnalizujDzien(Day, false); });
}

void LiczNadgodziny() {
    guarded(InExport{u"LiczNadgodziny"}, [] { workTimeOfEmployment().LiczFaktyczneNadgodziny(); });
}

bool AnalyzeECPLN(int Day) {
    MainVar::mainLastError.clear();
    return guarded(false, InExport{u"AnalyzeECPLN", Day}, [&] {
        workTimeOfEmployment().AnalizujDzien(Day, true);
        return true;
    });
}

void GetGodzKP(int Year, int Month, int IdePozListy, bool Force, double *G50, double *G100) {
    guarded(InExport{u"GetGodzKP"}, [&] {
        CardMonth::checked(Year, Month);
        TdtmTabele &module = workTimeOfEmployment();
        if (IdePozListy < 0)
            return module.GetKPToBufor(Year, Month, Force);
        double unasked = 0;
        module.GetGodzKP(Year, Month, IdePozListy, G50 ? *G50 : unasked, G100 ? *G100 : unasked, Force);
    });
}

std::optional<TWynikOLG> OblLimituGodz(bool check, int GrafikIdx, bool AOdprac, bool OneMonth) {
    constexpr int currentEmployment = -1;
    return guarded(std::optional<TWynikOLG>(), InExport{u"OblLimituGodz"}, [&] {
        return GrafikIdx == currentEmployment ? workTimeOfEmployment().OblLimituGodz(AOdprac, OneMonth)
                                              : normOfPlannedEmployee(GrafikIdx, check, OneMonth);
    });
}

void FillGlobalECP(int Year, int Month, int Od, int Do, int X_IKalendarz) {
    guarded(InExport{u"FillGlobalECP"},
            [&] { workTimeOfEmployment().AnalyzeForGlobalECP(Year, Month, Od, Do, X_IKalendarz); });
}

void FillKartaPracy(int Rok, int Mc) {
    guarded(InExport{u"FillKartaPracy"}, [&] { workTimeOfEmployment().FillKp(Rok, Mc); });
}

void FillFromPlan(int Rok, int Mc) {
    guarded(InExport{u"FillFromPlan"}, [&] { workTimeOfEmployment().FillFromPlan(Rok, Mc); });
}

} // namespace RApi
