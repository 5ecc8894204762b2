#include "editions/dadeve10/shell.h"
#include "interface/r_api_connect.h"

dadeve_flag ConnectBin(const dadeve_char *IniPath) { return shell(RApi::ConnectBin, IniPath); }

dadeve_flag LConnectBin(int32_t DatabaseKind, const dadeve_char *SQLDatabase, const dadeve_char *SQLServer,
                        const dadeve_char *SQLPassword, const dadeve_char *SQLUser, dadeve_flag SQLNTLog) {
    return shell(RApi::LConnectBin, DatabaseKind, SQLDatabase, SQLServer, SQLPassword, SQLUser, SQLNTLog);
}

dadeve_flag ConnectDaneX(int32_t FirmIde) { return shell(RApi::ConnectDaneX, FirmIde); }

void SetMainPcdIde(int32_t Ide, dadeve_flag OnlyStore) { shell(RApi::SetMainPcdIde, Ide, OnlyStore); }

void GetBinConnectionString(dadeve_char *Value) { shell(RApi::GetBinConnectionString, Value); }

void GetDaneXConnectionString(dadeve_char *Value) { shell(RApi::GetDaneXConnectionString, Value); }
