#include "editions/dadeve10/shell.h"
#include "interface/r_api_seniority.h"

void StazNaDzien(int32_t IZatrudnienie, int32_t mode, dadeve_date OdDnia, dadeve_date NaDzien,
                 dadeve_periods *Staze) {
    shell(RApi::StazNaDzien, IZatrudnienie, mode, OdDnia, NaDzien, Staze);
}

void GetStaz(int32_t Staz, int32_t Mode, dadeve_date ADate, dadeve_period *P) {
    shell(RApi::GetStaz, Staz, Mode, ADate, P);
}

dadeve_date WhenStaz(int32_t Staz, const dadeve_period *P) { return shell(RApi::WhenStaz, Staz, P); }

dadeve_date WhenStazBegins(int32_t Staz, dadeve_date ADate) {
    return shell(RApi::WhenStazBegins, Staz, ADate);
}

dadeve_flag DostepnaData(const dadeve_char *Nazwa, dadeve_date Data, dadeve_flag Silent,
                         dadeve_flag Blokada) {
    return shell(RApi::DostepnaData, Nazwa, Data, Silent, Blokada);
}
