#include "editions/dadeve10/shell.h"
#include "interface/r_api_recruitment.h"

void PrepareRekrutDetails(dadeve_flag prepare) { shell(RApi::PrepareRekrutDetails, prepare); }
