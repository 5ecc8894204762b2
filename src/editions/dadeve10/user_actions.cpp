#include "editions/dadeve10/shell.h"
#include "interface/r_api_user_actions.h"

dadeve_flag TableAkcjeClick(int32_t Handle, const dadeve_char *Name, dadeve_flag Check) {
    return shell(RApi::TableAkcjeClick, Handle, Name, Check);
}
dadeve_flag DoPozUserAction(int32_t PozUserActionIde, int32_t Ide) {
    return shell(RApi::DoPozUserAction, PozUserActionIde, Ide);
}
