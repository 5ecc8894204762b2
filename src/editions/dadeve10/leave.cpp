#include "editions/dadeve10/shell.h"
#include "interface/r_api_leave.h"

int32_t GetDniUrlChor(int32_t YearP) { return shell(RApi::GetDniUrlChor, YearP); }

int32_t GetGodzUrlPozostalo(int32_t Rodzaj, int32_t Year, int32_t Mon, int32_t Day, dadeve_char *Godz8Days) {
    return shell(RApi::GetGodzUrlPozostalo, Rodzaj, Year, Mon, Day, Godz8Days);
}
