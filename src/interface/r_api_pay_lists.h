#pragma once

#include "platform/system/money.h"

#include <QString>

// The current pay list, and the columns of its current position.
namespace RApi {

void PreparePozList(int Mode);
void CreatePozListPola();
double GetPozList(int Mode, int Nr, QString &Value);
void SetPozList(int Nr, float Value, float Amount, quint8 Flag);
void SetPozListSkladnik(int ISkl, double Nom, double Wz, double Ww, double Wsp);

void CountEmployee();
void PrzeliczPozListy(int Ide);
void PrzeliczKoszty(int Ide);

void InsertNewZatr(int Mode, int Button, bool CheckBox4Checked);
int WstawPracownikaNaListe(bool CheckBox4Checked);

void HighlightEmployee(quint8 Mode);
void HighlightPayList(quint8 Mode);

} // namespace RApi
