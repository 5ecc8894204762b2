#pragma once

#include <QString>

// Opening tables and queries, and what a handle stands for.
namespace RApi {

int OpenTable(const QString &TableName, bool DisableAfterOpen);
int OpenTableEx(const QString &TableName, bool DisableAfterOpen, const QString &Filter);
int OpenMemTable(const QString &TableName);
int OpenIntTable(const QString &Name, bool DisableAfterOpen);

int OpenQuery(const QString &SQL, bool Bin);
bool ZmienneSpecjalne(const QString &Source, QString &Dest);
void QueryClose(int Handle);

void SetTableLFormHandle(int Handle, int LFormHandle);
void GetTableSQL(int Handle, QString &Value);
bool GetTableName(int Handle, QString &Value);
bool GetTableDBName(int Handle, QString &Value);

// The library's own objects, for hosts that are built with its classes.
void *GetTableStruct(int Handle);
void *GetTableFields(int Handle);
void *GetTableField(int Handle, const QString &Name);
void *GetTableDataSet(int Handle);

} // namespace RApi
