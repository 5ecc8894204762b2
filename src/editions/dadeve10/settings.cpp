#include "editions/dadeve10/shell.h"
#include "interface/r_api_settings.h"

// --- The logged-in user's

void GetUserIniString(const dadeve_char *Section, const dadeve_char *Ident, const dadeve_char *DefaultValue,
                      dadeve_char *Value) {
    shell(RApi::GetUserIniString, Section, Ident, DefaultValue, Value);
}

int32_t GetUserIniInt(const dadeve_char *Section, const dadeve_char *Ident, int32_t DefaultValue) {
    return shell(RApi::GetUserIniInt, Section, Ident, DefaultValue);
}

dadeve_flag GetUserIniBool(const dadeve_char *Section, const dadeve_char *Ident, dadeve_flag DefaultValue) {
    return shell(RApi::GetUserIniBool, Section, Ident, DefaultValue);
}

dadeve_date GetUserIniDate(const dadeve_char *Section, const dadeve_char *Ident, dadeve_date DefaultValue) {
    return shell(RApi::GetUserIniDate, Section, Ident, DefaultValue);
}

void WriteUserIniString(const dadeve_char *Section, const dadeve_char *Ident, const dadeve_char *Value) {
    shell(RApi::WriteUserIniString, Section, Ident, Value);
}

void WriteUserIniInt(const dadeve_char *Section, const dadeve_char *Ident, int32_t Value) {
    shell(RApi::WriteUserIniInt, Section, Ident, Value);
}

void WriteUserIniBool(const dadeve_char *Section, const dadeve_char *Ident, dadeve_flag Value) {
    shell(RApi::WriteUserIniBool, Section, Ident, Value);
}

void WriteUserIniDate(const dadeve_char *Section, const dadeve_char *Ident, dadeve_date Value) {
    shell(RApi::WriteUserIniDate, Section, Ident, Value);
}

// --- The whole program's

void GetProgramIniString(const dadeve_char *Section, const dadeve_char *Ident,
                         const dadeve_char *DefaultValue, dadeve_char *Value) {
    shell(RApi::GetProgramIniString, Section, Ident, DefaultValue, Value);
}

int32_t GetProgramIniInt(const dadeve_char *Section, const dadeve_char *Ident, int32_t DefaultValue) {
    return shell(RApi::GetProgramIniInt, Section, Ident, DefaultValue);
}

dadeve_flag GetProgramIniBool(const dadeve_char *Section, const dadeve_char *Ident,
                              dadeve_flag DefaultValue) {
    return shell(RApi::GetProgramIniBool, Section, Ident, DefaultValue);
}

dadeve_date GetProgramIniDate(const dadeve_char *Section, const dadeve_char *Ident,
                              dadeve_date DefaultValue) {
    return shell(RApi::GetProgramIniDate, Section, Ident, DefaultValue);
}

void WriteProgramIniString(const dadeve_char *Section, const dadeve_char *Ident, const dadeve_char *Value) {
    shell(RApi::WriteProgramIniString, Section, Ident, Value);
}

void WriteProgramIniInt(const dadeve_char *Section, const dadeve_char *Ident, int32_t Value) {
    shell(RApi::WriteProgramIniInt, Section, Ident, Value);
}

void WriteProgramIniBool(const dadeve_char *Section, const dadeve_char *Ident, dadeve_flag Value) {
    shell(RApi::WriteProgramIniBool, Section, Ident, Value);
}

void WriteProgramIniDate(const dadeve_char *Section, const dadeve_char *Ident, dadeve_date Value) {
    shell(RApi::WriteProgramIniDate, Section, Ident, Value);
}

// --- The program's, unless the firm keeps its own

void GetLocalDefProgramIniString(const dadeve_char *Section, const dadeve_char *Ident,
                                 const dadeve_char *DefaultValue, dadeve_char *Value) {
    shell(RApi::GetLocalDefProgramIniString, Section, Ident, DefaultValue, Value);
}

int32_t GetLocalDefProgramIniInt(const dadeve_char *Section, const dadeve_char *Ident, int32_t DefaultValue) {
    return shell(RApi::GetLocalDefProgramIniInt, Section, Ident, DefaultValue);
}

dadeve_flag GetLocalDefProgramIniBool(const dadeve_char *Section, const dadeve_char *Ident,
                                      dadeve_flag DefaultValue) {
    return shell(RApi::GetLocalDefProgramIniBool, Section, Ident, DefaultValue);
}
