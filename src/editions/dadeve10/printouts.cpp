#include "editions/dadeve10/shell.h"
#include "interface/r_api_printouts.h"

void GetGrafikDruk(const dadeve_char *FileName, dadeve_flag drukKolorowy, dadeve_flag DontUseImages,
                   dadeve_flag cbNieobecnosci) {
    shell(RApi::GetGrafikDruk, FileName, drukKolorowy, DontUseImages, cbNieobecnosci);
}
void GetEwPrzebiegu(const dadeve_char *FileName, int32_t Mc, int32_t Rok, int32_t Podzial,
                    dadeve_flag Sluzbowy, dadeve_flag Prywatny, dadeve_flag Publiczny) {
    shell(RApi::GetEwPrzebiegu, FileName, Mc, Rok, Podzial, Sluzbowy, Prywatny, Publiczny);
}
void GetKartaECP(const dadeve_char *FileName) { shell(RApi::GetKartaECP, FileName); }
void GetZ15a(const dadeve_char *FileName, int32_t Page) { shell(RApi::GetZ15a, FileName, Page); }
void GetZ15b(const dadeve_char *FileName, int32_t Page) { shell(RApi::GetZ15b, FileName, Page); }
