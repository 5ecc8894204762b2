#include "editions/dadeve10/shell.h"
#include "interface/r_api_calculator.h"

dadeve_flag CreatePolaSys() { return shell(RApi::CreatePolaSys); }

int32_t GetObiekty_Tab(int32_t Index, int32_t Kind) { return shell(RApi::GetObiekty_Tab, Index, Kind); }

const dadeve_char *GetKosztyUzyskaniaVal(int32_t Index) { return shell(RApi::GetKosztyUzyskaniaVal, Index); }

const dadeve_char *GetUlgaPodatkowaVal(int32_t Index) { return shell(RApi::GetUlgaPodatkowaVal, Index); }

void KalkulatorPlacowyCreate() { shell(RApi::KalkulatorPlacowyCreate); }

void KalkulatorPlacowyClose() { shell(RApi::KalkulatorPlacowyClose); }

void KalkulatorPlacowySetDane(int32_t Index, dadeve_money Value) {
    shell(RApi::KalkulatorPlacowySetDane, Index, Value);
}

dadeve_money KalkulatorPlacowyGetDane(int32_t Index) {
    return shell(RApi::KalkulatorPlacowyGetDane, Index).tenThousandths();
}

void KalkulatorPlacowyUstawParametr(int32_t Klucz, dadeve_flag Wartosc) {
    shell(RApi::KalkulatorPlacowyUstawParametr, Klucz, Wartosc);
}

void KalkulatorPlacowy_Ulga_Koszty_PPKPrac_PPKZakl(int32_t Ulga, int32_t Koszty, dadeve_money PPKPrac,
                                                   dadeve_money PPKZakl) {
    shell(RApi::KalkulatorPlacowy_Ulga_Koszty_PPKPrac_PPKZakl, Ulga, Koszty, PPKPrac, PPKZakl);
}

void KalkulatorPlacowy_ObliczUPNetto() { shell(RApi::KalkulatorPlacowy_ObliczUPNetto); }

void KalkulatorPlacowy_ObliczUZNetto() { shell(RApi::KalkulatorPlacowy_ObliczUZNetto); }

void KalkulatorPlacowy_ObliczUPBrutto(dadeve_money WartNetto) {
    shell(RApi::KalkulatorPlacowy_ObliczUPBrutto, WartNetto);
}

void KalkulatorPlacowy_ObliczUZBrutto(dadeve_money WartNetto) {
    shell(RApi::KalkulatorPlacowy_ObliczUZBrutto, WartNetto);
}

void KalkulatorPlacowy_ObliczUPKoszt(dadeve_money WartKoszt) {
    shell(RApi::KalkulatorPlacowy_ObliczUPKoszt, WartKoszt);
}

void KalkulatorPlacowy_ObliczUZKoszt(dadeve_money WartKoszt) {
    shell(RApi::KalkulatorPlacowy_ObliczUZKoszt, WartKoszt);
}

const dadeve_char *KalkulatorPlacowy_Labels(int32_t Index) {
    return shell(RApi::KalkulatorPlacowy_Labels, Index);
}

dadeve_money KalkulatorPlacowy_SkladkaWypadkowa() {
    return shell(RApi::KalkulatorPlacowy_SkladkaWypadkowa).tenThousandths();
}
