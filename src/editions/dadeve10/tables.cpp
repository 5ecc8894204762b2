#include "editions/dadeve10/shell.h"
#include "interface/r_api_tables.h"

int32_t OpenTable(const dadeve_char *TableName, dadeve_flag DisableAfterOpen) {
    return shell(RApi::OpenTable, TableName, DisableAfterOpen);
}
int32_t OpenTableEx(const dadeve_char *TableName, dadeve_flag DisableAfterOpen, const dadeve_char *Filter) {
    return shell(RApi::OpenTableEx, TableName, DisableAfterOpen, Filter);
}
int32_t OpenMemTable(const dadeve_char *TableName) { return shell(RApi::OpenMemTable, TableName); }
int32_t OpenIntTable(const dadeve_char *Name, dadeve_flag DisableAfterOpen) {
    return shell(RApi::OpenIntTable, Name, DisableAfterOpen);
}
int32_t OpenQuery(const dadeve_char *SQL, dadeve_flag Bin) { return shell(RApi::OpenQuery, SQL, Bin); }
dadeve_flag ZmienneSpecjalne(const dadeve_char *Source, dadeve_char *Dest) {
    return shell(RApi::ZmienneSpecjalne, Source, Dest);
}
void QueryClose(int32_t Handle) { shell(RApi::QueryClose, Handle); }
void SetTableLFormHandle(int32_t Handle, int32_t LFormHandle) {
    shell(RApi::SetTableLFormHandle, Handle, LFormHandle);
}
void GetTableSQL(int32_t Handle, dadeve_char *Value) { shell(RApi::GetTableSQL, Handle, Value); }
dadeve_flag GetTableName(int32_t Handle, dadeve_char *Value) {
    return shell(RApi::GetTableName, Handle, Value);
}
dadeve_flag GetTableDBName(int32_t Handle, dadeve_char *Value) {
    return shell(RApi::GetTableDBName, Handle, Value);
}
void *GetTableStruct(int32_t Handle) { return shell(RApi::GetTableStruct, Handle); }
void *GetTableFields(int32_t Handle) { return shell(RApi::GetTableFields, Handle); }
void *GetTableField(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableField, Handle, Name);
}
void *GetTableDataSet(int32_t Handle) { return shell(RApi::GetTableDataSet, Handle); }
