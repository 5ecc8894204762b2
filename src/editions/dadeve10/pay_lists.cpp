#include "editions/dadeve10/shell.h"
#include "interface/r_api_pay_lists.h"

void PreparePozList(int32_t Mode) { shell(RApi::PreparePozList, Mode); }

void CreatePozListPola() { shell(RApi::CreatePozListPola); }

double GetPozList(int32_t Mode, int32_t Nr, dadeve_char *Value) {
    return shell(RApi::GetPozList, Mode, Nr, Value);
}

void SetPozList(int32_t Nr, float Value, float Amount, int32_t Flag) {
    shell(RApi::SetPozList, Nr, Value, Amount, Flag);
}

void SetPozListSkladnik(int32_t ISkl, double Nom, double Wz, double Ww, double Wsp) {
    shell(RApi::SetPozListSkladnik, ISkl, Nom, Wz, Ww, Wsp);
}

void CountEmployee() { shell(RApi::CountEmployee); }

void PrzeliczPozListy(int32_t Ide) { shell(RApi::PrzeliczPozListy, Ide); }

void PrzeliczKoszty(int32_t Ide) { shell(RApi::PrzeliczKoszty, Ide); }

void InsertNewZatr(int32_t Mode, int32_t Button, dadeve_flag CheckBox4Checked) {
    shell(RApi::InsertNewZatr, Mode, Button, CheckBox4Checked);
}

int32_t WstawPracownikaNaListe(dadeve_flag CheckBox4Checked) {
    return shell(RApi::WstawPracownikaNaListe, CheckBox4Checked);
}

void HighlightEmployee(int32_t Mode) { shell(RApi::HighlightEmployee, Mode); }

void HighlightPayList(int32_t Mode) { shell(RApi::HighlightPayList, Mode); }
