#include "editions/dadeve10/shell.h"
#include "interface/r_api_fields.h"

dadeve_flag GetTableFieldAsString(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldAsString, Handle, Name, Value);
}
dadeve_flag GetTableFieldAsMemo(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldAsString, Handle, Name, Value);
}
dadeve_flag GetTableFieldAsDecodedString(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldAsDecodedString, Handle, Name, Value);
}
int32_t GetTableFieldAsInteger(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldAsInteger, Handle, Name);
}
dadeve_flag GetTableFieldAsBoolean(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldAsBoolean, Handle, Name);
}
dadeve_flag GetTableFieldIsNull(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldIsNull, Handle, Name);
}
dadeve_date GetTableFieldAsDate(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldAsDate, Handle, Name);
}
double GetTableFieldAsFloat(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldAsFloat, Handle, Name);
}
dadeve_flag GetTableFieldAsBytes(int32_t Handle, const dadeve_char *Name, void *Buffer) {
    return shell(RApi::GetTableFieldAsBytes, Handle, Name, Buffer);
}
dadeve_flag GetTableFieldAsBlob(int32_t Handle, const dadeve_char *Name, void *Buffer, int32_t Length) {
    return shell(RApi::GetTableFieldAsBlob, Handle, Name, Buffer, Length);
}
dadeve_flag GetTableFieldToFile(int32_t Handle, const dadeve_char *Name, const dadeve_char *FileName) {
    return shell(RApi::GetTableFieldToFile, Handle, Name, FileName);
}
dadeve_flag SetTableFieldAsString(int32_t Handle, const dadeve_char *Name, const dadeve_char *Value) {
    return shell(RApi::SetTableFieldAsString, Handle, Name, Value);
}
dadeve_flag SetTableFieldAsCodedString(int32_t Handle, const dadeve_char *Name, const dadeve_char *Value) {
    return shell(RApi::SetTableFieldAsCodedString, Handle, Name, Value);
}
dadeve_flag SetTableFieldAsInteger(int32_t Handle, const dadeve_char *Name, int32_t Value) {
    return shell(RApi::SetTableFieldAsInteger, Handle, Name, Value);
}
dadeve_flag SetTableFieldAsBoolean(int32_t Handle, const dadeve_char *Name, dadeve_flag Value) {
    return shell(RApi::SetTableFieldAsBoolean, Handle, Name, Value);
}
dadeve_flag SetTableFieldClear(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::SetTableFieldClear, Handle, Name);
}
dadeve_flag SetTableFieldAsDate(int32_t Handle, const dadeve_char *Name, dadeve_date Value) {
    return shell(RApi::SetTableFieldAsDate, Handle, Name, Value);
}
dadeve_flag SetTableFieldAsFloat(int32_t Handle, const dadeve_char *Name, double Value) {
    return shell(RApi::SetTableFieldAsFloat, Handle, Name, Value);
}
dadeve_flag SetTableFieldAsBytes(int32_t Handle, const dadeve_char *Name, const void *Buffer) {
    return shell(RApi::SetTableFieldAsBytes, Handle, Name, Buffer);
}
dadeve_flag SetTableFieldAsBlob(int32_t Handle, const dadeve_char *Name, const void *Buffer,
                                int32_t BufferSize) {
    return shell(RApi::SetTableFieldAsBlob, Handle, Name, Buffer, BufferSize);
}
dadeve_flag SetTableFieldFromFile(int32_t Handle, const dadeve_char *Name, const dadeve_char *FileName) {
    return shell(RApi::SetTableFieldFromFile, Handle, Name, FileName);
}
