#pragma once

#include <QString>

#include <vector>

// What the fields of an opened table are: names, types, the texts of codes, and their form in a host's SQL.
namespace RApi {

// Each edition copies it into its own record TFieldStruct.
struct FieldDescription {
    QString Name, FieldName, DisplayLabel, Origin;
    int Size;
    quint8 DataType, FieldKind;
    QString KeyField, LookupTableName, LookupKeyField, LookupResultField;
    bool Required, ReadOnly;
};

int GetTableFieldCount(int Handle);
int GetTableFieldDefs(int Handle,
                      std::vector<FieldDescription> &Struct); // the count of all, described or not
bool GetTableFieldName(int Handle, const QString &DisplName, QString &Value);
bool GetTableFieldNameFromNr(int Handle, int Nr, QString &Value);
bool GetTableFieldDispName(int Handle, const QString &Name, QString &Value);
int GetTableFieldType(int Handle, const QString &Name);
int GetTableFieldSize(int Handle, const QString &Name);

// The answer tells where the list comes from: true from KODY, false from the field itself.
bool GetTableFieldStrings(int Handle, const QString &Name, QString &Value);
bool GetTableFieldValues(int Handle, const QString &Name, QString &Value);
bool SetTableFieldStrings(int Handle, const QString &Name, const QString &Value); // always false

void GetSQLDateFormat(QString &Value);
void GetEncryptedField(const QString &Baza, const QString &FieldName, const QString &DisplayName,
                       int DisplayWidth, QString &Value);

} // namespace RApi
