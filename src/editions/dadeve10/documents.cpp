#include "editions/dadeve10/shell.h"
#include "interface/r_api_documents.h"

dadeve_flag CreateMakiety() { return shell(RApi::CreateMakiety); }

dadeve_flag PreviewMakieta(int32_t Ide, const dadeve_char *KoncowkaNazwyPliku, const dadeve_char *FilePrefix,
                           dadeve_char *Value) {
    return shell(RApi::PreviewMakieta, Ide, KoncowkaNazwyPliku, FilePrefix, Value);
}

const dadeve_char *KwotaSlownie(dadeve_money Kwota, int32_t Flags) {
    return shell(RApi::KwotaSlownie, Kwota, Flags);
}
