#include "editions/dadeve10/host_variant.h"
#include "interface/r_api_cursor.h"
#include "interface/r_api_editing.h"

void TableFirst(int32_t Handle) { shell(RApi::TableFirst, Handle); }
void TableLast(int32_t Handle) { shell(RApi::TableLast, Handle); }
void TableNext(int32_t Handle) { shell(RApi::TableNext, Handle); }
void TablePrior(int32_t Handle) { shell(RApi::TablePrior, Handle); }
dadeve_flag TableBOF(int32_t Handle) { return shell(RApi::TableBOF, Handle); }
dadeve_flag TableEOF(int32_t Handle) { return shell(RApi::TableEOF, Handle); }
int32_t TableRecordCount(int32_t Handle) { return shell(RApi::TableRecordCount, Handle); }
int32_t TableRecNo(int32_t Handle) { return shell(RApi::TableRecNo, Handle); }
int32_t TableState(int32_t Handle) { return shell(RApi::TableState, Handle); }
void TableClose(int32_t Handle) { shell(RApi::TableClose, Handle); }
dadeve_flag TableLocate(int32_t Handle, const dadeve_char *KeyFields, dadeve_variant KeyValues,
                        dadeve_flag Ref) {
    return shell(RApi::TableLocate, Handle, KeyFields, KeyValues, Ref);
}
dadeve_flag TableOrder(int32_t Handle, const dadeve_char *IndexFieldNames) {
    return shell(RApi::TableOrder, Handle, IndexFieldNames);
}
void TableFilter(int32_t Handle, const dadeve_char *SFilter, const dadeve_char *CFilter) {
    shell(RApi::TableFilter, Handle, SFilter, CFilter);
}
void TableParseUserObject(int32_t Handle, const dadeve_char *Value, dadeve_char *NewValue) {
    shell(RApi::TableParseUserObject, Handle, Value, NewValue);
}
void TableSetParam(int32_t Handle, int32_t Param, dadeve_variant Value) {
    shell(RApi::TableSetParam, Handle, Param, Value);
}
void SetTableParam(int32_t Handle, const dadeve_char *Param, dadeve_variant Value) {
    shell(RApi::SetTableParam, Handle, Param, Value);
}
dadeve_flag TableCheckRef(int32_t Handle) { return shell(RApi::TableCheckRef, Handle); }
void TableRequery(int32_t Handle) { shell(RApi::TableRequery, Handle); }
void TableRefresh(int32_t Handle, dadeve_flag Lookups, dadeve_flag Force) {
    shell(RApi::TableRefresh, Handle, Lookups, Force);
}
dadeve_flag TableSelectedRecord(int32_t Handle) { return shell(RApi::TableSelectedRecord, Handle); }
void TableSelectRecord(int32_t Handle) { shell(RApi::TableSelectRecord, Handle); }
void TableUnselectRecord(int32_t Handle) { shell(RApi::TableUnselectRecord, Handle); }

dadeve_flag TableCanInsert(int32_t Handle) { return shell(RApi::TableCanInsert, Handle); }
dadeve_flag TableCanEdit(int32_t Handle) { return shell(RApi::TableCanEdit, Handle); }
dadeve_flag TableCanDelete(int32_t Handle) { return shell(RApi::TableCanDelete, Handle); }
dadeve_flag TableInsert(int32_t Handle) { return shell(RApi::TableInsert, Handle); }
dadeve_flag TableEdit(int32_t Handle) { return shell(RApi::TableEdit, Handle); }
dadeve_flag TablePost(int32_t Handle) { return shell(RApi::TablePost, Handle); }
dadeve_flag TableCancel(int32_t Handle) { return shell(RApi::TableCancel, Handle); }
dadeve_flag TableDelete(int32_t Handle) { return shell(RApi::TableDelete, Handle); }
void TableSaveRecord(int32_t Handle) { shell(RApi::TableSaveRecord, Handle); }
void TableSetFromBufInsert(int32_t Handle) { shell(RApi::TableSetFromBufInsert, Handle); }
dadeve_flag TableDisableEvents(int32_t Handle, dadeve_flag Value) {
    return shell(RApi::TableDisableEvents, Handle, Value);
}
dadeve_flag TableDisableUserActions(int32_t Handle, dadeve_flag Value) {
    return shell(RApi::TableDisableUserActions, Handle, Value);
}
dadeve_flag TableDisableMasterDetail(int32_t Handle, dadeve_flag Value) {
    return shell(RApi::TableDisableMasterDetail, Handle, Value);
}
void TableDoUserActions(int32_t Handle) { shell(RApi::TableDoUserActions, Handle); }
int32_t CheckTableUserActions(int32_t Handle, int32_t Ide) {
    return shell(RApi::CheckTableUserActions, Handle, Ide);
}
