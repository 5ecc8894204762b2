#include "editions/dadeve10/shell.h"
#include "interface/r_api_field_info.h"

#include <cstring>

static_assert(sizeof(TFieldStruct) == 2056);

namespace {

// A slot of a packed record may lie at any address.
void fillSlot(void *slot, const QString &text) {
    constexpr qsizetype longest = sizeof(TFieldStruct::Name) / sizeof(dadeve_char) - 1;
    const QString cut = text.left(longest);
    std::memcpy(slot, cut.utf16(), size_t(cut.size() + 1) * sizeof(dadeve_char));
}

void fillRecord(TFieldStruct &record, const RApi::FieldDescription &field) {
    fillSlot(record.Name, field.Name);
    fillSlot(record.FieldName, field.FieldName);
    fillSlot(record.DisplayLabel, field.DisplayLabel);
    fillSlot(record.Origin, field.Origin);
    record.Size = field.Size;
    record.DataType = field.DataType;
    record.FieldKind = field.FieldKind;
    fillSlot(record.KeyField, field.KeyField);
    fillSlot(record.LookupTableName, field.LookupTableName);
    fillSlot(record.LookupKeyField, field.LookupKeyField);
    fillSlot(record.LookupResultField, field.LookupResultField);
    record.Required = field.Required;
    record.ReadOnly = field.ReadOnly;
}

} // namespace

template <>
struct HostArgument<std::vector<RApi::FieldDescription> &> {
    std::vector<RApi::FieldDescription> value;
    TFieldStruct *records;

    explicit HostArgument(TFieldStruct *records) : records(records) {}
    ~HostArgument() {
        for (size_t i = 0; records && i < value.size(); ++i)
            fillRecord(records[i], value[i]);
    }
};

int32_t GetTableFieldCount(int32_t Handle) { return shell(RApi::GetTableFieldCount, Handle); }
int32_t GetTableFieldDefs(int32_t Handle, TFieldStruct *Struct) {
    return shell(RApi::GetTableFieldDefs, Handle, Struct);
}
dadeve_flag GetTableFieldName(int32_t Handle, const dadeve_char *DisplName, dadeve_char *Value) {
    return shell(RApi::GetTableFieldName, Handle, DisplName, Value);
}
dadeve_flag GetTableFieldNameFromNr(int32_t Handle, int32_t Nr, dadeve_char *Value) {
    return shell(RApi::GetTableFieldNameFromNr, Handle, Nr, Value);
}
dadeve_flag GetTableFieldDispName(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldDispName, Handle, Name, Value);
}
int32_t GetTableFieldType(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldType, Handle, Name);
}
int32_t GetTableFieldSize(int32_t Handle, const dadeve_char *Name) {
    return shell(RApi::GetTableFieldSize, Handle, Name);
}
dadeve_flag GetTableFieldStrings(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldStrings, Handle, Name, Value);
}
dadeve_flag GetTableFieldValues(int32_t Handle, const dadeve_char *Name, dadeve_char *Value) {
    return shell(RApi::GetTableFieldValues, Handle, Name, Value);
}
dadeve_flag SetTableFieldStrings(int32_t Handle, const dadeve_char *Name, const dadeve_char *Value) {
    return shell(RApi::SetTableFieldStrings, Handle, Name, Value);
}
void GetSQLDateFormat(dadeve_char *Value) { shell(RApi::GetSQLDateFormat, Value); }
void GetEncryptedField(const dadeve_char *Baza, const dadeve_char *FieldName, const dadeve_char *DisplayName,
                       int32_t DisplayWidth, dadeve_char *Value) {
    shell(RApi::GetEncryptedField, Baza, FieldName, DisplayName, DisplayWidth, Value);
}
