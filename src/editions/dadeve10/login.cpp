#include "editions/dadeve10/shell.h"
#include "interface/r_api_login.h"

int32_t LoginUser(const dadeve_char *UserName, const dadeve_char *UserPassword) {
    return shell(RApi::LoginUser, UserName, UserPassword);
}

int32_t LoginUserAsProgram() { return shell(RApi::LoginUserAsProgram); }

dadeve_flag LogoffUser(const dadeve_char *UserName) { return shell(RApi::LogoffUser, UserName); }

dadeve_flag CheckLDAP(const dadeve_char *UserName, const dadeve_char *UserPassword,
                      const dadeve_char *Domain) {
    return shell(RApi::CheckLDAP, UserName, UserPassword, Domain);
}

void SetFreeWWWUser(dadeve_flag FreeWWWUser, int32_t UserWWWIde, int32_t PozUserActionIde) {
    shell(RApi::SetFreeWWWUser, FreeWWWUser, UserWWWIde, PozUserActionIde);
}

dadeve_flag CheckPracFilter(const dadeve_char *UserName, dadeve_flag ShowAll) {
    return shell(RApi::CheckPracFilter, UserName, ShowAll);
}
