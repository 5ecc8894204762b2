#include "editions/dadeve10/shell.h"
#include "interface/r_api_trips.h"

void GetListaWalut(dadeve_char *Value) { shell(RApi::GetListaWalut, Value); }
