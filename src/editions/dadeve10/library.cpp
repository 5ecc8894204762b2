#include "editions/dadeve10/shell.h"
#include "interface/r_api.h"

dadeve_flag GetLastError(dadeve_char *Value) { return shell(RApi::GetLastError, Value); }

dadeve_flag GetLastInfo(dadeve_char *Value) { return shell(RApi::GetLastInfo, Value); }

void ApiInitialize() { shell(RApi::ApiInitialize); }

void ApiFinalize() { shell(RApi::ApiFinalize); }

dadeve_flag FreePolaSys() { return shell(RApi::FreePolaSys); }

void SetDebug() { shell(RApi::SetDebug); }
