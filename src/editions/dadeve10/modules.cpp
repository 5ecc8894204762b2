#include "editions/dadeve10/shell.h"
#include "interface/r_api_modules.h"

dadeve_flag CreateDataModule(const dadeve_char *Name) { return shell(RApi::CreateDataModule, Name); }

void CreateAllDataModules() { shell(RApi::CreateAllDataModules); }

dadeve_flag FreeDataModule(const dadeve_char *Name) { return shell(RApi::FreeDataModule, Name); }

void FreeAllDataModules() { shell(RApi::FreeAllDataModules); }

void CloseAllTables() { shell(RApi::CloseAllTables); }

void CloseBinTables() { shell(RApi::CloseBinTables); }

void CloseDaneXTables() { shell(RApi::CloseDaneXTables); }
