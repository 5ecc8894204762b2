#pragma once

#include "platform/system/money.h"

// The system fields, and the host's one calculator. Without a calculator its functions do nothing and give 0.
namespace RApi {

bool CreatePolaSys();
int GetObiekty_Tab(int Index, quint8 Kind);

const char16_t *GetKosztyUzyskaniaVal(int Index);
const char16_t *GetUlgaPodatkowaVal(int Index);

void KalkulatorPlacowyCreate();
void KalkulatorPlacowyClose();
void giveCalculatorRatesOfFirm(); // after a change of firm: its accident rate, and whether it pays the FGSP
void KalkulatorPlacowySetDane(quint8 Index, Money Value);
Money KalkulatorPlacowyGetDane(quint8 Index);
void KalkulatorPlacowyUstawParametr(quint8 Klucz, bool Wartosc);
void KalkulatorPlacowy_Ulga_Koszty_PPKPrac_PPKZakl(quint8 Ulga, quint8 Koszty, Money PPKPrac, Money PPKZakl);
void KalkulatorPlacowy_ObliczUPNetto();
void KalkulatorPlacowy_ObliczUZNetto();
void KalkulatorPlacowy_ObliczUPBrutto(Money WartNetto);
void KalkulatorPlacowy_ObliczUZBrutto(Money WartNetto);
void KalkulatorPlacowy_ObliczUPKoszt(Money WartKoszt);
void KalkulatorPlacowy_ObliczUZKoszt(Money WartKoszt);
const char16_t *KalkulatorPlacowy_Labels(quint8 Index);
Money KalkulatorPlacowy_SkladkaWypadkowa();

} // namespace RApi
