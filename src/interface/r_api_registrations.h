#pragma once

#include "worktime/registrations/period_norm.h"

#include <optional>

// Registrations, overtime and the settlement period of the current employment's card month.
namespace RApi {

void GetECP(int Day);
void GetHCPKal(int Day);
void AnalyzeECP(int Day);
void LiczNadgodziny();
bool AnalyzeECPLN(int Day);

void GetGodzKP(int Year, int Month, int IdePozListy, bool Force, double *G50, double *G100);
std::optional<TWynikOLG> OblLimituGodz(bool check, int GrafikIdx, bool AOdprac, bool OneMonth);

void FillGlobalECP(int Year, int Month, int Od, int Do, int X_IKalendarz);
void FillKartaPracy(int Rok, int Mc);
void FillFromPlan(int Rok, int Mc);

} // namespace RApi
