#include "editions/dadeve10/shell.h"
#include "interface/r_api_jobs.h"

dadeve_flag CheckServer() { return shell(RApi::CheckServer); }

int32_t CreateJob(int32_t Ide, const dadeve_char *Params) { return shell(RApi::CreateJob, Ide, Params); }

int32_t CreatePrintJob(int32_t Doc, const dadeve_char *Rml, const dadeve_char *TN1, const dadeve_char *TN2,
                       const dadeve_char *TN3, const dadeve_char *TN4, int32_t Id1, int32_t Id2, int32_t Id3,
                       int32_t Id4, const dadeve_char *Params) {
    return shell(RApi::CreatePrintJob, Doc, Rml, TN1, TN2, TN3, TN4, Id1, Id2, Id3, Id4, Params);
}

dadeve_flag WaitForJob(int32_t Handle, int32_t TimeOut) { return shell(RApi::WaitForJob, Handle, TimeOut); }

dadeve_flag SavePrintJobToFile(int32_t Handle, const dadeve_char *FileName) {
    return shell(RApi::SavePrintJobToFile, Handle, FileName);
}

dadeve_flag ReleaseJob(int32_t Handle) { return shell(RApi::ReleaseJob, Handle); }
