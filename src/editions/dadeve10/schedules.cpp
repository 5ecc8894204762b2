#include "editions/dadeve10/shell.h"
#include "interface/r_api_schedules.h"

int32_t GetGrafik(int32_t Year, int32_t Month, int32_t X_IOddzial, int32_t X_IDzial, int32_t X_IZespol,
                  int32_t X_IJednostka) {
    return shell(RApi::GetGrafik, Year, Month, X_IOddzial, X_IDzial, X_IZespol, X_IJednostka);
}

double GetGrafikHarm(int32_t Mode, int32_t Nr, dadeve_char *Value) {
    return shell(RApi::GetGrafikHarm, Mode, Nr, Value);
}

double GetSzczegHarm(int32_t Mode, int32_t Row, int32_t Col, int32_t Index) {
    return shell(RApi::GetSzczegHarm, Mode, Row, Col, Index);
}

double GetGrafikPrac(int32_t Mode, int32_t Prac, int32_t Day, int32_t Rodz, dadeve_char *Value) {
    return shell(RApi::GetGrafikPrac, Mode, Prac, Day, Rodz, Value);
}

void SetGrafikPrac(int32_t Mode, int32_t Prac, int32_t Day, int32_t Rodz, double Value) {
    shell(RApi::SetGrafikPrac, Mode, Prac, Day, Rodz, Value);
}

void SetGrafik() { shell(RApi::SetGrafik); }

void GetGrafikPlanUrlopowy(int32_t Year, int32_t Month, int32_t X_IOddzial, int32_t X_IDzial,
                           int32_t X_IZespol, int32_t X_IJednostka) {
    shell(RApi::GetGrafikPlanUrlopowy, Year, Month, X_IOddzial, X_IDzial, X_IZespol, X_IJednostka);
}

double GetGrafikPracPlanUrlopowy(int32_t Mode, int32_t Prac, int32_t Day, int32_t Rodz, dadeve_char *Value) {
    return shell(RApi::GetGrafikPracPlanUrlopowy, Mode, Prac, Day, Rodz, Value);
}

dadeve_flag UstawHarmonogramPlanUrlopowy(int32_t Prac, int32_t Day, int32_t Rodzaj, dadeve_flag Test,
                                         dadeve_flag Plan) {
    return shell(RApi::UstawHarmonogramPlanUrlopowy, Prac, Day, Rodzaj, Test, Plan);
}

dadeve_flag ZapiszGrafikPlanUrlopowy() { return shell(RApi::ZapiszGrafikPlanUrlopowy); }
