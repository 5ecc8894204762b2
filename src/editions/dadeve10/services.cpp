#include "editions/dadeve10/shell.h"
#include "interface/r_api_services.h"

dadeve_flag OpenDllMessage() { return shell(RApi::OpenDllMessage); }

void WriteDllMessage(const dadeve_char *Text) { shell(RApi::WriteDllMessage, Text); }

void CloseDllMessage() { shell(RApi::CloseDllMessage); }

void GetControlLangStrings(const dadeve_char *FormName, const dadeve_char *ControlName, int32_t LangIde,
                           dadeve_char *Value) {
    shell(RApi::GetControlLangStrings, FormName, ControlName, LangIde, Value);
}

void GetControlLangOrigins(const dadeve_char *FormName, const dadeve_char *ControlName, int32_t LangIde,
                           dadeve_char *Value) {
    shell(RApi::GetControlLangOrigins, FormName, ControlName, LangIde, Value);
}

void GetLangMessage(const dadeve_char *Msg, int32_t Mode, int32_t LangIde, dadeve_char *Value) {
    shell(RApi::GetLangMessage, Msg, Mode, LangIde, Value);
}

dadeve_flag GetLabelCaption(const dadeve_char *FormName, const dadeve_char *ControlName, dadeve_char *Value) {
    return shell(RApi::GetLabelCaption, FormName, ControlName, Value);
}

dadeve_flag SendMail(const dadeve_char *To, const dadeve_char *Cc, const dadeve_char *Subject,
                     const dadeve_char *Body, const dadeve_char *Attachment, int32_t UserIde) {
    return shell(RApi::SendMail, To, Cc, Subject, Body, Attachment, UserIde);
}

void PobierzNazweDokumentu(int32_t Doc, dadeve_flag NoPl, dadeve_char *Value) {
    shell(RApi::PobierzNazweDokumentu, Doc, NoPl, Value);
}

void GetDllVersion(int32_t *VerMajor, int32_t *VerMinor, int32_t *VerCompile, dadeve_date *VerDate) {
    shell(RApi::GetDllVersion, VerMajor, VerMinor, VerCompile, VerDate);
}

void CheckSpeed(double *ReadSpeed, double *WriteSpeed, int32_t *Delay, int32_t *Flow) {
    shell(RApi::CheckSpeed, ReadSpeed, WriteSpeed, Delay, Flow);
}
