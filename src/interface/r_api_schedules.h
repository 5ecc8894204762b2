#pragma once

#include <QString>

// The grids of the work schedule and of the leave plan. The public header lists the codes.
namespace RApi {

int GetGrafik(int Year, int Month, int X_IOddzial, int X_IDzial, int X_IZespol, int X_IJednostka);
double GetGrafikHarm(int Mode, int Nr, QString &Value);
double GetSzczegHarm(int Mode, int Row, int Col, int Index);
double GetGrafikPrac(int Mode, int Prac, int Day, int Rodz, QString &Value);
void SetGrafikPrac(int Mode, int Prac, int Day, int Rodz, double Value);
void SetGrafik();

void GetGrafikPlanUrlopowy(int Year, int Month, int X_IOddzial, int X_IDzial, int X_IZespol,
                           int X_IJednostka);
double GetGrafikPracPlanUrlopowy(int Mode, int Prac, int Day, int Rodz, QString &Value);
bool UstawHarmonogramPlanUrlopowy(int Prac, int Day, int Rodzaj, bool Test, bool Plan);
bool ZapiszGrafikPlanUrlopowy();

} // namespace RApi
