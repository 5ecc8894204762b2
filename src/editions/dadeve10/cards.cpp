#include "editions/dadeve10/shell.h"
#include "interface/r_api_cards.h"

void GetKartaPracy(int32_t Year, int32_t Month, int32_t **P) { shell(RApi::GetKartaPracy, Year, Month, P); }

void GetKartaPracyOnlyMies(int32_t Year, int32_t Month, int32_t **P) {
    shell(RApi::GetKartaPracyOnlyMies, Year, Month, P);
}

void SetKartaPracy(int32_t *const *P) { shell(RApi::SetKartaPracy, P); }

void GetCalendarForKartaPracy(const dadeve_char *Name, int32_t Year, int32_t Month) {
    shell(RApi::GetCalendarForKartaPracy, Name, Year, Month);
}

int32_t GetKartaPracyParams(int32_t Par) { return shell(RApi::GetKartaPracyParams, Par); }

int32_t GetKPDay(int32_t Mode, int32_t Day, int32_t What) { return shell(RApi::GetKPDay, Mode, Day, What); }

void SetKPDay(int32_t Mode, int32_t Day, int32_t What, int32_t Value) {
    shell(RApi::SetKPDay, Mode, Day, What, Value);
}

int32_t GetWolne(int32_t Rok, int32_t Mc, int32_t Dzien, dadeve_flag Mode) {
    return shell(RApi::GetWolne, Rok, Mc, Dzien, Mode);
}

int32_t GetOdprac50(int32_t IZatr, int32_t Year, int32_t Month) {
    return shell(RApi::GetOdprac50, IZatr, Year, Month);
}

int32_t GetOdprac100(int32_t IZatr, int32_t Year, int32_t Month) {
    return shell(RApi::GetOdprac100, IZatr, Year, Month);
}

int32_t GetDaysOdDo(dadeve_date DateOd, dadeve_date DateDo, int32_t What, int32_t Mode, dadeve_flag Url,
                    dadeve_flag NoCheckZatrDate) {
    return shell(RApi::GetDaysOdDo, DateOd, DateDo, What, Mode, Url, NoCheckZatrDate);
}

double GetHoursOdDo(dadeve_date DateOd, dadeve_date DateDo, int32_t What, int32_t Mode, dadeve_flag Url) {
    return shell(RApi::GetHoursOdDo, DateOd, DateDo, What, Mode, Url);
}

int32_t GetMinTo8DaysEx(int32_t N, dadeve_date Data, dadeve_flag Long, dadeve_flag NoDays,
                        dadeve_char *Value) {
    return shell(RApi::GetMinTo8DaysEx, N, Data, Long, NoDays, Value);
}
